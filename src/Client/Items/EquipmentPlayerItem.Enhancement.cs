namespace Tyrmoria.Client;

/// <summary>Items are enhanced with other items and dust.</summary>
public sealed partial class EquipmentPlayerItem
{
    static GlobalData Rules => GameData.Instance.Global;

    public bool IsMaxLevel() => Level == Rules.MaxEnhanceLevel;
    public bool CanEnhance() => !IsMaxLevel();

    /// <summary>
    /// The item was sent to be enhanced, and the reply isn't there yet. Until then nobody knows how much experience it would give another item.
    /// </summary>
    public bool IsAtSmithy { get; internal set; }

    public void IncreaseLevel(int levels)
    {
        if (CanEnhance()) Level = Math.Min(Level + levels, Rules.MaxEnhanceLevel);
    }

    /// <summary>The item as it would be at a higher level.</summary>
    public EquipmentPlayerItem GrownTo(int level)
    {
        EquipmentPlayerItem grown = new(this) { Level = Math.Min(level, Rules.MaxEnhanceLevel) };
        foreach (EquipmentAttribute attribute in grown.Attributes) attribute.Grow(IsMaxLevel(), (grown.Level, grown.IsMaxLevel()));
        return grown;
    }

    /// <summary>Takes over the reply of the smithy.</summary>
    public void UpdateEquipmentLevelState(JsonObject json)
    {
        Level = json.GetInt("level", 0);
        CurrentExp = json.GetInt("enhance_xp", 0);
        UpdateAttributesState(json);
    }

    /// <summary>The experience from this level to the next one.</summary>
    public int GetTotalExpRequiredForLevelCalculated(int level) => FormulaHelper.CalculateEnhanceExp(Data, level, Rules);
    public int GetTotalExpRequiredForMaxLevel() => FormulaHelper.CalculateEnhanceExpToMaxLevel(Data, Level, CurrentExp, Rules);
    public int GetEnhanceExpValue() => FormulaHelper.CalculateEnhanceFeedExp(Data, Level, CurrentExp, Rules);
}
