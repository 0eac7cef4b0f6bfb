namespace Tyrmoria.Client;

/// <summary>Levels, ranks and the base attack. They only grow; the price is paid by whoever raises them.</summary>
public sealed partial class UnitInfo
{
    public static event Action<UnitInfo>? OnLevelChanged;
    public static event Action<UnitInfo>? OnRankChanged;
    public static event Action? OnBaseAttackLevelUp;

    static GlobalData Rules => GameData.Instance.Global;

    public bool IsMaxRank() => Rank == Rules.MaxUnitRank;

    /// <summary>Never at a rank that the balance gives no cap.</summary>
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
        // Quests count the hero's full sets anew at each rank, and hear of it by this event.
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

    /// <summary>How high the hero's rank lets the abilities and the base attack grow.</summary>
    public int AbilityCap => Rules.GetUnitAbilityMaxLevel(Rank, Data.Rarity);

    public bool CanUpgradeAbilities() => m_Abilities.Exists(ability => ability.CanUpgrade(this))
        || AttackLevel != AbilityCap && AbilityUpgrades.HasResourceFor(this, AttackLevel);

    /// <summary>The player has done something for the hero, who isn't as he came.</summary>
    public bool HasGrown => Level > m_StartingLevel || Rank > Data.DefaultRank || AttackLevel > 1
        || m_Abilities.Exists(static ability => ability.m_Level > 1) || m_Equipment.Count > 0;
}
