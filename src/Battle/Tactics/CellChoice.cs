namespace Tyrmoria.Battle;

/// <summary>
/// Which free cells suit a hero best: at the back for ranged heroes and healers, in front for all others, and with room around him, so that the player sees all
/// of him and doesn't grab another hero by mistake.
/// </summary>
public static class CellChoice
{
    const int Rows = 3, Rearmost = 2, MiddleRow = 1;

    /// <summary>The price of each column farther from the preferred one. It is so high that a healer stands in front only if nothing else is free.</summary>
    static readonly int[] s_Away = [0, 2, 8];

    const int Touching = 2, BetweenTwo = 1;

    /// <summary>Whether both heroes fight in the same way, so that one can take the place of the other.</summary>
    public static bool AreAlike(UnitData? hero, UnitData? other) => StandsBehind(hero) == StandsBehind(other);

    static bool StandsBehind(UnitData? hero) => hero is not null && (hero.IsRanged() || hero.BattleRole == BattleRole.Support);

    /// <summary>Keeps only the best cells, which are equally good.</summary>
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
        // A hero in the middle row would touch later neighbours on both sides.
        return row == MiddleRow ? price + BetweenTwo : price;
    }
}
