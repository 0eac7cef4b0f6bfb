namespace Tyrmoria.Client;

/// <summary>The account's level, and bonuses that run for a while.</summary>
public sealed partial class PlayerProfile
{
    public static event Action? OnAccountLevelUp;

    /// <summary>With the experience that was added.</summary>
    public static event Action<int>? OnAccountExpChanged;

    /// <summary>Each level that is reached, for the quests that wait for it.</summary>
    public static event Action<int>? OnAccountLevelReached;

    DateTime m_CrownBonusEnd, m_XPBonusEnd;

    public int Level { get; private set; }

    /// <summary>Gathered within this level.</summary>
    public int Experience { get; private set; }

    /// <summary>A new level waits to be shown; who shows it takes this back.</summary>
    public bool WasLevelUpped { get; set; }

    public bool IsMaxLevel() => Level >= GameData.Instance.Global.MaxAccountLevel;
    public int GetNextLevelExperienceAmount() => FormulaHelper.CalculateAccountExp(Level, GameData.Instance.Global);

    public void AddExp(int expReward)
    {
        if (IsMaxLevel()) return;
        Experience += expReward;
        int before = Level;
        while (Experience >= GetNextLevelExperienceAmount())
        {
            Experience -= GetNextLevelExperienceAmount();
            Level++;
            WasLevelUpped = true;
            OnAccountLevelReached.RaiseSafely(Level);
        }
        if (Level > before) OnAccountLevelUp.RaiseSafely();
        OnAccountExpChanged.RaiseSafely(expReward);
    }

    public bool HasCrownBonus(DateTime time) => m_CrownBonusEnd > time;
    public bool HasAccountExpBonus(DateTime time) => m_XPBonusEnd > time;
    public DateTime GetCrownBonusEndTime() => m_CrownBonusEnd > ServerTime.UtcNow ? m_CrownBonusEnd : ServerTime.UtcNow;
    public DateTime GetXPBonusEndTime() => m_XPBonusEnd > ServerTime.UtcNow ? m_XPBonusEnd : ServerTime.UtcNow;

    public void UpdateBonusTimer(JsonObject json)
    {
        m_CrownBonusEnd = json.GetTime("bonus_gold_end", m_CrownBonusEnd);
        m_XPBonusEnd = json.GetTime("bonus_xp_end", m_XPBonusEnd);
    }
}
