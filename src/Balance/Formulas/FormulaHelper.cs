namespace Tyrmoria.Balance;

/// <summary>Prices and amounts that the client shows and the server books: both call these, so that they never differ.</summary>
public static partial class FormulaHelper
{
    /// <summary>Gold for a hero's next level, in steps of five. Where numbers end, nobody can pay it.</summary>
    public static int CalculateGoldForUnitLevelUp(int currentLevel, int rank)
    {
        double price = 300 * Math.Pow(1.02, currentLevel + 1) * Math.Pow(1.2, rank);
        return (int)Math.Min(Math.Floor(price - price % 5 + 0.5), int.MaxValue);
    }

    /// <summary>Dust that goes with that gold.</summary>
    public static int CalculateUnitLevelingDustAmount(int gold) => (int)MathF.Floor(gold * 0.05f);

    /// <summary>A mission's gold while the player has the crown.</summary>
    public static int WithGoldBonus(int gold, GlobalData global) => (int)MathF.Ceiling(global.BonusGoldMultiplier * gold);
}
