using System.Collections;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>
/// Searches for a change of places with which the same squad wins clearly more often, because that costs the player nothing. Either two heroes
/// change places, or one makes a step to a free place. Players wouldn't follow several changes at once; after one of them they are told the next.
/// </summary>
/// <param name="squads">the present squad, in the order of the places</param>
sealed class BetterPlaces(IMissionConfig mission, PlayerSquadInfo[] squads, int stepsEachFrame)
{
    /// <summary>How many changes are considered, how many fights are simulated for each, and how many of the best ones are tested with all fights.</summary>
    const int Considered = 12, Looks = 4, Tried = 2;

    /// <summary>Share of the enemies that the squad must beat. If it beats fewer, it is too weak, wherever its heroes stand.</summary>
    const double Close = 0.4;

    /// <summary>Places in a column. The first three places are the front column.</summary>
    const int Rows = 3;

    readonly QuickLook m_Look = new(mission, stepsEachFrame);

    /// <summary>Null until a better change is found.</summary>
    public PlaceChange? Found { get; private set; }

    /// <summary>Searches for a better change, one iteration per frame.</summary>
    /// <param name="first">the hero who falls first in most fights</param>
    /// <param name="isClose">true to search even if the squad beats few enemies now, because it is known that not much is missing</param>
    public IEnumerable Search(UnitData? first, bool isClose = false)
    {
        foreach (object? frame in m_Look.At(squads, 0, Looks)) yield return frame;
        double usual = m_Look.Far, best = usual;
        if (usual < Close && !isClose) yield break;
        List<(PlaceChange Change, double Far)> better = [];
        foreach (PlaceChange change in Changes(first).Take(Considered).ToArray())
        {
            foreach (object? frame in m_Look.At(change.Follow(squads), best, Looks)) yield return frame;
            if (m_Look.Far <= usual) continue;
            better.Add((change, m_Look.Far));
            best = Math.Max(best, m_Look.Far);
        }
        foreach ((PlaceChange change, _) in better.OrderByDescending(static one => one.Far).Take(Tried))
        {
            foreach (object? frame in Prove(change)) yield return frame;
            if (Found is not null) yield break;
        }
    }

    IEnumerable Prove(PlaceChange change)
    {
        foreach (bool? isBetter in FightForecast.Compare(mission, squads, change.Follow(squads), stepsEachFrame))
            if (isBetter is null) yield return null;
            else if (isBetter == true) Found = change;
    }

    /// <summary>
    /// All possible changes, the most promising ones first: the hero who falls first moves back, or a hero with much health moves to the front.
    /// </summary>
    IEnumerable<PlaceChange> Changes(UnitData? first) =>
        from one in squads
        from cell in Enumerable.Range(0, Rows * Rows)
        let other = Array.Find(squads, squad => squad.m_SquadIndex == cell)
        let back = cell / Rows - one.m_SquadIndex / Rows
        where other is null ? Math.Abs(back) == 1 && cell % Rows == one.m_SquadIndex % Rows : one.m_SquadIndex < cell
        orderby back > 0 && one.m_Hero.GetData() == first descending,
            back * ((other?.m_Hero.CalculateHp() ?? 0) - one.m_Hero.CalculateHp()) descending
        select new PlaceChange(one.m_Hero, other?.m_Hero, cell, back > 0);
}

/// <summary>A hero of the squad moves to another place.</summary>
/// <param name="Other">the hero who takes his old place; null if he makes one step to a free place</param>
/// <param name="Cell">his new place</param>
/// <param name="IsBack">whether the new place is farther from the enemies</param>
readonly record struct PlaceChange(UnitInfo Hero, UnitInfo? Other, int Cell, bool IsBack)
{
    public override string ToString() => Other is null
        ? Localization.Format(IsBack ? "outlook_step_back" : "outlook_step_forward", Hero.GetName()) : $"{Hero.GetName()} ↔ {Other.GetName()}";

    /// <returns>the changed squad, in the order of the places</returns>
    public PlayerSquadInfo[] Follow(PlayerSquadInfo[] squads)
    {
        (UnitInfo hero, UnitInfo? other, int cell, _) = this;
        int before = Array.Find(squads, squad => squad.m_Hero == hero)!.m_SquadIndex;
        return
        [
            .. squads.Select(one => new PlayerSquadInfo(one.m_Hero, one.m_Hero == hero ? cell : one.m_Hero == other ? before : one.m_SquadIndex))
                .OrderBy(static one => one.m_SquadIndex)
        ];
    }
}
