namespace Tyrmoria.Client;

/// <summary>The account's level, and bonuses that run for a while.</summary>
public sealed partial class PlayerProfile
{
    public static event Action? OnAccountLevelUp;

    /// <summary>Raised with the experience that was added.</summary>
    public static event Action<int>? OnAccountExpChanged;

    /// <summary>Raised for each level that is reached, for the quests that wait for it.</summary>
    public static event Action<int>? OnAccountLevelReached;

    DateTime m_CrownBonusEnd;

    public int Level { get; private set; }

    /// <summary>Gathered within this level.</summary>
    public int Experience { get; private set; }

    /// <summary>A new level still has to be shown. The code that shows it resets this.</summary>
    public bool WasLevelUpped { get; set; }

    public bool IsMaxLevel() => Level >= GameData.Instance.Global.MaxAccountLevel;
    public int GetNextLevelExperienceAmount() => FormulaHelper.CalculateAccountExp(Level, GameData.Instance.Global);

    public void AddExp(int expReward)
    {
        if (IsMaxLevel()) return;
        Experience += expReward;
        int before = Level;
        foreach ((int, int) reached in FormulaHelper.CalculateAccountLevels(Level, Experience, GameData.Instance.Global))
        {
            (Level, Experience) = reached;
            WasLevelUpped = true;
            OnAccountLevelReached.RaiseSafely(Level);
        }
        if (Level > before) OnAccountLevelUp.RaiseSafely();
        OnAccountExpChanged.RaiseSafely(expReward);
    }

    public bool HasCrownBonus(DateTime time) => m_CrownBonusEnd > time;
}
