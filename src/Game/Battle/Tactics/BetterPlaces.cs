using System.Collections;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>
/// Which change of places makes the same squad win clearly more: that costs nothing. Two take each other's, or one makes a step to a free one. More at once
/// nobody would follow, and whoever has followed hears the next one.
/// </summary>
/// <param name="squads">in the order of their places</param>
sealed class BetterPlaces(IMissionConfig mission, PlayerSquadInfo[] squads, int stepsEachFrame)
{
    /// <summary>Changes that are considered, the fights that are looked at for each, and the best ones that are tried out in earnest.</summary>
    const int Considered = 12, Looks = 4, Tried = 2;

    /// <summary>Of the enemies: whoever beats fewer is too weak wherever he stands.</summary>
    const double Close = 0.4;

    /// <summary>Places in a column. The front one has the first three.</summary>
    const int Rows = 3;

    readonly QuickLook m_Look = new(mission, stepsEachFrame);

    /// <summary>None as long as it isn't known.</summary>
    public PlaceChange? Found { get; private set; }

    /// <summary>One step for each frame.</summary>
    /// <param name="first">who mostly falls first</param>
    /// <param name="isClose">it is known that not much is missing, however few enemies the squad has beaten as it stands</param>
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

    /// <summary>Whoever falls first goes behind, and whoever bears most comes to the front; the rest follows.</summary>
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

/// <summary>One of the squad stands elsewhere.</summary>
/// <param name="Other">who takes his place; none: he makes one step to a free one</param>
/// <param name="Cell">where he stands then</param>
/// <param name="IsBack">he is further from the enemies there</param>
readonly record struct PlaceChange(UnitInfo Hero, UnitInfo? Other, int Cell, bool IsBack)
{
    public override string ToString() => Other is null
        ? Localization.Format(IsBack ? "outlook_step_back" : "outlook_step_forward", Hero.GetName()) : $"{Hero.GetName()} ↔ {Other.GetName()}";

    /// <returns>in the order of their places</returns>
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
