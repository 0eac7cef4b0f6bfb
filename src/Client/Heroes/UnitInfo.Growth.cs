namespace Tyrmoria.Client;

/// <summary>Levels, ranks and the base attack. They only grow; the caller takes the price.</summary>
public sealed partial class UnitInfo
{
    public static event Action<UnitInfo>? OnLevelChanged;
    public static event Action<UnitInfo>? OnRankChanged;
    public static event Action? OnBaseAttackLevelUp;

    static GlobalData Rules => GameData.Instance.Global;

    public bool IsMaxRank() => Rank == Rules.MaxUnitRank;

    /// <summary>Always false at a rank for which the balance has no cap.</summary>
    public bool IsMaxLevel() => Level == Rules.GetUnitMaxLevel(Rank);

    public bool CanRankUp() => m_IsAvalable && Rules.CanRankUp(Level, Rank);

    public bool CanLevelUp() => HeroTraining.WhyNot(this, GetLevelUpPrice()) is null;

    public (int Gold, int Dust) GetLevelUpPrice()
    {
        int gold = FormulaHelper.CalculateGoldForUnitLevelUp(Level, Rank);
        return (gold, FormulaHelper.CalculateUnitLevelingDustAmount(gold));
    }

    public void SetLevel(int level) => Level = level;

    public void UpLevel()
    {
        if (IsMaxLevel()) return;
        Level++;
        if (CanRankUp()) UINotificationsManager.Instance.NotifyNewHeroCanRankUp();
        OnLevelChanged.RaiseSafely(this);
    }

    public void UpRank()
    {
        if (IsMaxRank()) return;
        Rank++;
        foreach (AbilityInfo ability in m_Abilities) ability.UpdateMaxLevel(this);
        // Quests count the hero's full sets anew at each rank; this event tells them.
        m_EquippedSetQualitiesForQuest.Clear();
        OnRankChanged.RaiseSafely(this);
    }

    public void UpBaseAttackLevel()
    {
        AttackLevel++;
        OnBaseAttackLevelUp.RaiseSafely();
    }

    public int GetMinimalAbilityLevel()
    {
        int least = AttackLevel;
        foreach (AbilityInfo ability in m_Abilities) least = Math.Min(least, ability.m_Level);
        return least;
    }

    /// <summary>The highest level that the hero's rank allows for the abilities and the base attack.</summary>
    public int AbilityCap => Rules.GetUnitAbilityMaxLevel(Rank, Data.Rarity);

    public bool CanUpgradeAbilities() => m_Abilities.Exists(ability => ability.CanUpgrade(this))
        || AttackLevel != AbilityCap && AbilityUpgrades.HasResourceFor(this, AttackLevel);

    /// <summary>The player has already improved the hero.</summary>
    public bool HasGrown => Level > m_StartingLevel || Rank > Data.DefaultRank || AttackLevel > 1
        || m_Abilities.Exists(static ability => ability.m_Level > 1) || m_Equipment.Count > 0;
}
