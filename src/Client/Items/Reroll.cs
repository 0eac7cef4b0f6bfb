namespace Tyrmoria.Client;

/// <summary>An item with an attribute that was drawn anew. The player decides whether it stays; what it cost is gone.</summary>
/// <param name="before">the item as it was</param>
/// <param name="attribute">its place in the item's list</param>
public sealed class Reroll(EquipmentPlayerItem before, EquipmentPlayerItem item, int attribute, string priceKind)
{
    /// <summary>The player has kept the old attribute or taken the new one.</summary>
    public static event Action<Reroll>? OnDecided;

    public EquipmentPlayerItem Before => before;
    public EquipmentPlayerItem Item => item;
    public string PriceKind => priceKind;

    /// <summary>What the attribute was.</summary>
    public AttributeType? OldType { get; } = before.Attributes.ElementAtOrDefault(attribute)?.Type;

    /// <summary>What it has become, also when it was taken back.</summary>
    public AttributeType? NewType { get; } = item.Attributes.ElementAtOrDefault(attribute)?.Type;

    /// <summary>None while he is thinking.</summary>
    public bool? IsKept { get; private set; }

    /// <summary>The server would ask again at the next start. One that can't remember anything of it needn't hear.</summary>
    public void Keep()
    {
        if (IsKept is null) GameRequest.KeepRerolledAttribute(item.m_Id!, static error => error is ServerError);
        Decide(isKept: true);
    }

    public void TakeBack(Action? done = null) => GameRequest.RerollEquipmentAttributeBack(item.m_Id!, reply =>
    {
        item.UpdateAttributesState(reply);
        Decide(isKept: false);
        done?.Invoke();
    });

    void Decide(bool isKept)
    {
        if (IsKept is not null) return;
        IsKept = isKept;
        PlayerProfile.Instance.Inventory.Undecided = null;
        OnDecided.RaiseSafely(this);
    }
}
