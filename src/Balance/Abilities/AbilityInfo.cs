namespace Tyrmoria.Balance;

/// <summary>An ability that a unit brings into a battle.</summary>
public interface IAbilityInfo
{
    string DataId();
    int Level();

    /// <summary>Seconds until the ability is ready for the first time; below 0 if its record decides.</summary>
    float CooldownPreset();
}

/// <summary>An ability named by its id, as enemies have them.</summary>
public sealed class UnitAbilityInfo(string dataId, int level) : IAbilityInfo
{
    public string DataId() => dataId;
    public int Level() => level;
    public float CooldownPreset() => -1;
}

/// <summary>An ability at the level that a hero has reached with it.</summary>
public sealed class AbilityInfo(AbilityData data, int level = 1) : IAbilityInfo
{
    public readonly AbilityData m_Data = data;
    public int m_Level = level;

    /// <summary>The cap for the rank and rarity of the hero that has it.</summary>
    public int MaxLevel { get; set; }

    public bool IsMaxLevel() => m_Level == MaxLevel;

    public string DataId() => m_Data.Id;
    public int Level() => m_Level;
    public float CooldownPreset() => -1;
}
