using System.Globalization;
using Tyrmoria.Battle;
using Tyrmoria.LocalServer;
using Tyrmoria.Sources;

namespace Tyrmoria.DevTools;

/// <summary>
/// Whether power tells the truth. arena: what each hero is worth to a squad, beside what his power promises.
/// arena --player FOLDER [--repeat 20]: how fights of the player whom "live --keep" has left there would end, against each neighbour.
/// </summary>
static class ArenaCommand
{
    const int Level = 40, HighestLevel = 90, HeroFights = 40;
    const float FrameSeconds = 1f / 30;

    /// <summary>A tank, a warrior, a supporter and two archers, and others against whom no race of theirs has an advantage.</summary>
    static readonly string[] s_Squad = ["osric", "saril", "adela", "wil", "tolk"], s_Others = ["wall", "edge", "bell", "spark", "hour"];

    public static int Run(string[] words)
    {
        Log.Least = LogLevel.Warning;
        CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        if (PlayCommand.Option(words, "--player") is { } kept) return WithPlayer(kept, ClientCommand.Option(words, "--repeat", 20));
        BalanceLoader.Load(BalanceSource.Expand());
        Console.WriteLine($"usual squad {Worth(s_Squad):0.00}; with another hero in the place of one of his role:");
        foreach (UnitData unit in UnitsDataStorage.Instance.Records.Where(static unit => unit.IsHeroByDefault()))
        {
            string[] squad = [.. s_Squad];
            squad[Array.FindIndex(squad, name => SampleSquads.Find(name).BattleRole == unit.BattleRole)] = unit.Id;
            Console.WriteLine($"{unit.Name,-12} {unit.Race,-6} {unit.BattleRole,-8} {unit.Rarity,-10} {Worth(squad):0.00}");
        }
        return 0;
    }

    /// <summary>The power of others who are an even match, as a share of the squad's own.</summary>
    static double Worth(string[] names)
    {
        List<PlayerSquadInfo> squad = SampleSquads.Of(names, Level);
        int beaten = 1, strongest = HighestLevel;
        while (strongest - beaten > 1)
        {
            int level = (beaten + strongest) / 2;
            if (Won(squad, SampleSquads.Of(s_Others, level), HeroFights) > 50) beaten = level;
            else strongest = level;
        }
        return SampleSquads.Of(s_Others, beaten).Power() / squad.Power();
    }

    static double Won(List<PlayerSquadInfo> squad, List<PlayerSquadInfo> others, int repeat) =>
        Rehearsal.Of(SampleSquads.Fight(others), squad, UltimateHabit.AtOnce, repeat, frameSeconds: FrameSeconds).Won;

    static int WithPlayer(string kept, int repeat)
    {
        using KeptPlayer player = new(kept);
        List<PlayerSquadInfo> squad = PlayerProfile.Instance.GetArmy(PlayerArmyType.Default)!.m_Squads;
        Console.WriteLine($"rating {PlayerProfile.Instance.PvpRank}, power {squad.Power():0}\nneighbour      rating   power  times    won");
        foreach ((string id, _) in ServerSource.Read("neighbours").Part("players"))
        {
            PvpOpponentInfo neighbour = null!;
            Session.Current.Wait(done => GameRequest.RequestPlayerInfo(id, reply =>
            {
                neighbour = new PvpOpponentInfo(reply);
                done();
            }, static _ => false));
            Console.WriteLine($"{neighbour.Name,-14} {neighbour.GetRankValue(),6} {neighbour.GetPowerValue(),7:0} "
                + $"{squad.Power() / neighbour.GetPowerValue(),6:0.00} {Won(squad, neighbour.m_Squads, repeat),4:0} %");
        }
        return 0;
    }
}
