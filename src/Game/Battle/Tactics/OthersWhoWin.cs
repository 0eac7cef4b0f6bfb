using System.Collections;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>
/// Searches for other heroes with whom the player could win a fight that the squad mostly loses. Each replaces a hero who
/// fights in the same way. So the player gets the same squad in the same places, in whichever order the heroes are exchanged.
/// </summary>
/// <param name="squads">the present squad, in the order of the places</param>
sealed class OthersWhoWin(IMissionConfig mission, PlayerSquadInfo[] squads, int stepsEachFrame)
{
    /// <summary>The most exchanges in all, how many are considered for each, and how many fights are simulated for one of these.</summary>
    const int Most = 3, Considered = 20, Looks = 4;

    /// <summary>
    /// Share of the enemies that a squad beats. Below the first value it is too weak for
    /// other heroes to help. Only from the second one on is it tested with all fights.
    /// </summary>
    const double Close = 0.4, Promising = 0.8;

    /// <summary>
    /// Share of the leaving hero's power that the new one must have. A weaker hero may suit a fight by chance, but no player would believe it.
    /// </summary>
    const double Grown = 0.5;

    readonly Reserve m_Reserve = new(mission);
    readonly QuickLook m_Look = new(mission, stepsEachFrame);

    /// <summary>The exchanges that help. Empty during the search, and if no squad would win at least every second fight.</summary>
    public Swap[] Found { get; private set; } = [];

    /// <summary>If the player has followed only a part of the last advice, finds the rest of it.</summary>
    public IEnumerable Finish()
    {
        if (FightMemory.Instance.WinnersOf(mission) is not { } winners || Become(winners) is not { } half) yield break;
        foreach (object? frame in Prove(half)) yield return frame;
    }

    /// <summary>Searches for exchanges, one iteration per frame.</summary>
    public IEnumerable Search()
    {
        (UnitInfo Hero, int Cell)[] squad = [.. squads.Select(static one => (one.m_Hero, one.m_SquadIndex))];
        foreach (object? frame in m_Look.At(Army(squad), 0, Looks)) yield return frame;
        double best = m_Look.Far;
        for (int i = 0; i < Most && best >= Close; i++)
        {
            (UnitInfo Hero, int Cell)[]? next = null;
            foreach ((int goes, UnitInfo comes) in m_Reserve.Exchanges(squad).Where(one => IsSensible(squad, one.Goes, one.Comes)).Take(Considered).ToArray())
            {
                (UnitInfo Hero, int Cell)[] changed = [.. squad];
                changed[goes].Hero = comes;
                foreach (object? frame in m_Look.At(Army(changed), best, Looks)) yield return frame;
                if (m_Look.Far > best) (next, best) = (changed, m_Look.Far);
            }
            if (next is null) yield break;
            squad = next;
            if (best < Promising) continue;
            foreach (object? frame in Prove(squad)) yield return frame;
            if (Found.Length > 0) yield break;
        }
    }

    bool IsSensible((UnitInfo Hero, int Cell)[] squad, int goes, UnitInfo comes)
    {
        UnitInfo leaving = squad[goes].Hero;
        return CellChoice.AreAlike(comes.GetData(), leaving.GetData()) && comes.GetPower() > Grown * leaving.GetPower()
            && !Array.Exists(squads, usual => usual.m_Hero == comes)
            && (mission is not TowerMissionConfig tower
                || tower.Data.LetsIn([.. squad.Select((one, i) => (i == goes ? comes : one.Hero).GetData()).OfType<UnitData>()]));
    }

    /// <summary>Changes the present squad to these heroes. Null if that takes too many exchanges, or if one of them suits no place.</summary>
    (UnitInfo Hero, int Cell)[]? Become(UnitInfo[] heroes)
    {
        List<UnitInfo> missing = [.. heroes.Where(hero => !Array.Exists(squads, one => one.m_Hero == hero))];
        if (missing.Count is 0 or > Most || heroes.Length != squads.Length) return null;
        (UnitInfo Hero, int Cell)[] squad = [.. squads.Select(static one => (one.m_Hero, one.m_SquadIndex))];
        for (int i = 0; i < squad.Length; i++)
        {
            if (heroes.Contains(squad[i].Hero)) continue;
            if (missing.Find(hero => IsSensible(squad, i, hero)) is not { } comes) return null;
            missing.Remove(comes);
            squad[i].Hero = comes;
        }
        return squad;
    }

    /// <summary>Tests a squad in the same fights that the line-up will show for it.</summary>
    IEnumerable Prove((UnitInfo Hero, int Cell)[] squad)
    {
        PlayerSquadInfo[] army = Army(squad);
        foreach (bool? isBetter in FightForecast.Compare(mission, squads, army, stepsEachFrame))
            if (isBetter is null) yield return null;
            else if (isBetter == false) yield break;
        // The squad must win at least every second fight, by the figure that the player will read.
        if (FightMemory.Instance.TrialOf(mission, army).Outlook.ShownWon < FightForecast.Fights / 2) yield break;
        Found = [.. squads.Zip(squad).Where(static one => one.First.m_Hero != one.Second.Hero)
            .Select(static one => new Swap(one.First.m_Hero, one.Second.Hero))];
        FightMemory.Instance.KeepWinners(mission, [.. squad.Select(static one => one.Hero)]);
    }

    static PlayerSquadInfo[] Army((UnitInfo Hero, int Cell)[] squad) => [.. squad.Select(static one => new PlayerSquadInfo(one.Hero, one.Cell))];
}

/// <summary>A hero who leaves the squad, and the one who takes his place.</summary>
readonly record struct Swap(UnitInfo Goes, UnitInfo Comes)
{
    public override string ToString() => $"{Goes.GetName()} → {Comes.GetName()}";
}
