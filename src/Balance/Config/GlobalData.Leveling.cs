using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>The highest levels of accounts, heroes and abilities.</summary>
public sealed partial class GlobalData
{
    public int MaxAccountLevel { get; private set; }

    /// <summary>Experience for the next account level = current level times this.</summary>
    public int LevelingAccountMultiplier { get; private set; }

    /// <summary>The highest rank that has a level cap.</summary>
    public int MaxUnitRank { get; private set; }

    public (int Rank, int MaxLevel)[] m_UnitLevelingCaps { get; private set; } = [];

    /// <summary>Here rarities count from 1.</summary>
    public (int Rarity, int MaxLevel)[] m_UnitAbilityCapsByRarity { get; private set; } = [];

    public (int Rank, int MaxLevel)[] m_UnitAbilityCapsByRank { get; private set; } = [];

    public int GetUnitMaxLevel(int unitRank) => Find(m_UnitLevelingCaps, unitRank, 0);

    /// <summary>A hero can rise to the next rank when he has the highest level of his present one.</summary>
    public bool CanRankUp(int unitLevel, int unitRank) => unitRank < MaxUnitRank && unitLevel == GetUnitMaxLevel(unitRank);

    /// <summary>The rank that a unit of this level needs.</summary>
    public int GetUnitMaxRank(int unitLevel)
    {
        int rank = 0;
        foreach ((int capRank, int maxLevel) in m_UnitLevelingCaps)
            if (maxLevel < unitLevel) rank = Math.Max(rank, capRank);
        return Math.Min(rank + 1, MaxUnitRank);
    }

    public int GetUnitAbilityMaxLevelByRank(int unitRank) => Find(m_UnitAbilityCapsByRank, unitRank, 1);

    public int GetUnitAbilityMaxLevel(int unitRank, Rarity unitRarity) =>
        Math.Min(GetUnitAbilityMaxLevelByRank(unitRank), Find(m_UnitAbilityCapsByRarity, (int)unitRarity + 1, 0));

    static int Find((int Key, int Value)[] pairs, int key, int missing)
    {
        foreach ((int pairKey, int value) in pairs)
            if (pairKey == key) return value;
        return missing;
    }

    static (int, int)[] Caps(JsonElement json, string list, string key) =>
        json.Objects(list, element => (element.GetInt(key), element.GetInt("max_level")));

    void ReadLeveling(JsonElement json)
    {
        MaxAccountLevel = json.GetInt("max_account_level", 120);
        LevelingAccountMultiplier = json.GetInt("new_leveling_account_xp");
        m_UnitLevelingCaps = Caps(json, "new_leveling_unit_stars_levels", "stars");
        foreach ((int rank, _) in m_UnitLevelingCaps) MaxUnitRank = Math.Max(MaxUnitRank, rank);

        JsonElement abilities = json.Object("new_ability_system");
        m_UnitAbilityCapsByRarity = Caps(abilities, "max_level_by_rareness", "rarity");
        m_UnitAbilityCapsByRank = Caps(abilities, "max_level_by_rank", "rank");
    }
}
