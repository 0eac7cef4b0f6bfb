namespace Tyrmoria.Battle;

/// <summary>
/// Which free cells suit a hero best: behind for whoever strikes from afar or heals, in front for everybody else, and with room around him,
/// so that the player sees all of him and grabs nobody else.
/// </summary>
public static class CellChoice
{
    const int Rows = 3, Rearmost = 2, MiddleRow = 1;

    /// <summary>The price of each column further from the own one. Only where nothing else is left, a healer stands in front.</summary>
    static readonly int[] s_Away = [0, 2, 8];

    const int Touching = 2, BetweenTwo = 1;

    /// <summary>Whether one suits the place where the other fights.</summary>
    public static bool AreAlike(UnitData? hero, UnitData? other) => StandsBehind(hero) == StandsBehind(other);

    static bool StandsBehind(UnitData? hero) => hero is not null && (hero.IsRanged() || hero.BattleRole == BattleRole.Support);

    /// <summary>Leaves only those that are equally good.</summary>
    internal static void KeepBest(List<int> free, UnitData? hero)
    {
        bool standsBehind = StandsBehind(hero);
        Span<bool> isFree = stackalloc bool[Rows * (Rearmost + 1)];
        foreach (int cell in free) isFree[cell] = true;
        int least = int.MaxValue;
        foreach (int cell in free) least = Math.Min(least, Price(cell, standsBehind, isFree));
        for (int i = free.Count - 1; i >= 0; i--)
            if (Price(free[i], standsBehind, isFree) > least) free.RemoveAt(i);
    }

    static int Price(int cell, bool standsBehind, ReadOnlySpan<bool> isFree)
    {
        (int column, int row) = Math.DivRem(cell, Rows);
        int price = s_Away[standsBehind ? Rearmost - column : column];
        if (row > 0 && !isFree[cell - 1]) price += Touching;
        if (row < Rows - 1 && !isFree[cell + 1]) price += Touching;
        // Both of its neighbours would touch somebody later.
        return row == MiddleRow ? price + BetweenTwo : price;
    }
}
