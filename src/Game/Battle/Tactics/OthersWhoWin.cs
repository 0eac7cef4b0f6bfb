using System.Collections;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>
/// Which others of the player's heroes could win a fight that his squad rather loses. Each takes the place of somebody who fights as he does: so whoever
/// swaps them in himself has the same squad in the same places, whatever he begins with.
/// </summary>
/// <param name="squads">in the order of their places</param>
sealed class OthersWhoWin(IMissionConfig mission, PlayerSquadInfo[] squads, int stepsEachFrame)
{
    /// <summary>Exchanges in all, those that are considered for each, and the fights that are looked at for one.</summary>
    const int Most = 3, Considered = 20, Looks = 4;

    /// <summary>Of the enemies: whoever beats fewer is too weak, and no others will help. Only with the second one it is tried out in earnest.</summary>
    const double Close = 0.4, Promising = 0.8;

    /// <summary>Of the power of whoever goes. A beginner may suit a fight by chance, but nobody would believe it.</summary>
    const double Grown = 0.5;

    readonly Reserve m_Reserve = new(mission);
    readonly QuickLook m_Look = new(mission, stepsEachFrame);

    /// <summary>Nobody when none of them would win at least every second fight, or as long as it isn't known.</summary>
    public Swap[] Found { get; private set; } = [];

    /// <summary>Who has followed half of an advice hears the other half.</summary>
    public IEnumerable Finish()
    {
        if (FightMemory.Instance.WinnersOf(mission) is not { } winners || Become(winners) is not { } half) yield break;
        foreach (object? frame in Prove(half)) yield return frame;
    }

    /// <summary>One step for each frame.</summary>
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

    /// <summary>The present squad with these heroes in it; none when that takes too many exchanges, or not everybody finds his place.</summary>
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

    /// <summary>The very fights that the player will be told of when he has them in his line-up.</summary>
    IEnumerable Prove((UnitInfo Hero, int Cell)[] squad)
    {
        PlayerSquadInfo[] army = Army(squad);
        foreach (bool? isBetter in FightForecast.Compare(mission, squads, army, stepsEachFrame))
            if (isBetter is null) yield return null;
            else if (isBetter == false) yield break;
        // As he will read it: every second fight.
        if (FightMemory.Instance.TrialOf(mission, army).Outlook.ShownWon < FightForecast.Fights / 2) yield break;
        Found = [.. squads.Zip(squad).Where(static one => one.First.m_Hero != one.Second.Hero)
            .Select(static one => new Swap(one.First.m_Hero, one.Second.Hero))];
        FightMemory.Instance.KeepWinners(mission, [.. squad.Select(static one => one.Hero)]);
    }

    static PlayerSquadInfo[] Army((UnitInfo Hero, int Cell)[] squad) => [.. squad.Select(static one => new PlayerSquadInfo(one.Hero, one.Cell))];
}

/// <summary>One who goes, and one who takes his place.</summary>
readonly record struct Swap(UnitInfo Goes, UnitInfo Comes)
{
    public override string ToString() => $"{Goes.GetName()} → {Comes.GetName()}";
}
