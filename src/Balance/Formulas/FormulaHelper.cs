namespace Tyrmoria.Balance;

/// <summary>Prices and amounts that the client shows and the server books. Both call these methods, so that the results never differ.</summary>
public static partial class FormulaHelper
{
    /// <summary>Gold for a hero's next level, in steps of five. A price too large for an int is clamped, and nobody can pay it.</summary>
    public static int CalculateGoldForUnitLevelUp(int currentLevel, int rank)
    {
        double price = 300 * Math.Pow(1.02, currentLevel + 1) * Math.Pow(1.2, rank);
        return (int)Math.Min(Math.Floor(price - price % 5 + 0.5), int.MaxValue);
    }

    /// <summary>The dust that a level costs in addition to this gold.</summary>
    public static int CalculateUnitLevelingDustAmount(int gold) => (int)MathF.Floor(gold * 0.05f);

    /// <summary>Experience that the account needs for its next level; at the highest one no amount is enough.</summary>
    public static int CalculateAccountExp(int level, GlobalData global) =>
        level >= global.MaxAccountLevel ? int.MaxValue : level * global.LevelingAccountMultiplier;

    /// <summary>Each level that the account reaches with its experience, and the experience that remains there.</summary>
    public static IEnumerable<(int Level, int Experience)> CalculateAccountLevels(int level, int experience, GlobalData global)
    {
        for (int next; experience >= (next = CalculateAccountExp(level, global));) yield return (++level, experience -= next);
    }

    /// <summary>Adds two amounts and clamps the sum, so that it can't overflow.</summary>
    public static int Sum(int owned, int more) => (int)Math.Clamp((long)owned + more, int.MinValue, int.MaxValue);

    /// <summary>A mission's gold while the player has the crown.</summary>
    public static int WithGoldBonus(int gold, GlobalData global) => (int)MathF.Ceiling(global.BonusGoldMultiplier * gold);
}
