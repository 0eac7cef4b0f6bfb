using System.Globalization;
using System.Text.Json.Nodes;
using Tyrmoria.Battle;
using Tyrmoria.LocalServer;
using Tyrmoria.Sources;

namespace Tyrmoria.DevTools;

/// <summary>
/// Measures whether power tells the truth. arena: what each hero is worth to a squad, compared with his power.
/// arena --player FOLDER [--repeat 20]: how fights of the player whom "live --keep" has left there would end against each neighbour, with the usual squad and
/// with heroes chosen for the fight, and which opponents are offered.
/// arena --enemies FOLDER,FOLDER… [--repeat 10]: what enemies are worth, compared with their power, in fights with the squads of such players.
/// </summary>
static class ArenaCommand
{
    const int Level = 40, HighestLevel = 90, HeroFights = 40, Lists = 4;
    const float FrameSeconds = 1f / 30;

    /// <summary>Ratios of the squad's power to its opponents': beyond these, other heroes would change nothing.</summary>
    const double Hopeless = 0.5, Certain = 2;

    /// <summary>A tank, a warrior, a supporter and two archers, and opponents against whom none of their races has an advantage.</summary>
    static readonly string[] s_Squad = ["osric", "saril", "adela", "wil", "tolk"], s_Others = ["wall", "edge", "bell", "spark", "hour"];

    public static int Run(string[] words)
    {
        Log.Least = LogLevel.Warning;
        CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        if (PlayCommand.Option(words, "--player") is { } kept) return WithPlayer(kept, ClientCommand.Option(words, "--repeat", 20));
        if (PlayCommand.Option(words, "--enemies") is { } players) return TellEnemies(players.Split(','), ClientCommand.Option(words, "--repeat", 10));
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

    /// <summary>The power of opponents who are an even match, as a share of the squad's own.</summary>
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

    static int TellEnemies(string[] players, int repeat)
    {
        EnemyWorth worth = new();
        Console.WriteLine("who is as strong shows so much of the squad's power, give or take");
        foreach (string player in players)
        {
            (int fights, double shown, double spread) = worth.Fight(player, repeat);
            Console.WriteLine($"{Path.GetFileName(player),-12} {shown:0.00}  {spread:0.00}  in {fights} missions");
        }
        Console.WriteLine("\nenemy         worth beside his power");
        foreach ((string unit, double factor, int fights) in worth.Judge()) Console.WriteLine($"{unit,-12} {factor:0.00}  in {fights} missions");
        return 0;
    }

    static int WithPlayer(string kept, int repeat)
    {
        using KeptPlayer player = new(kept);
        List<PlayerSquadInfo> squad = PlayerProfile.Instance.GetArmy(PlayerArmyType.Default)!.m_Squads;
        Substitutes substitutes = new(new Random(1));
        Dictionary<string, double> usual = [], chosen = [];
        Console.WriteLine($"rating {PlayerProfile.Instance.PvpRank}, power {squad.Power():0}\nneighbour      rating   power  times    won  chosen");
        foreach ((string id, _) in ServerSource.Read("neighbours").Part("players"))
        {
            PvpOpponentInfo neighbour = null!;
            Session.Current.Wait(done => GameRequest.RequestPlayerInfo(id, reply =>
            {
                neighbour = new PvpOpponentInfo(reply);
                done();
            }, static _ => false));
            Foresee(neighbour);
            Console.WriteLine($"{neighbour.Name,-14} {neighbour.GetRankValue(),6} {neighbour.GetPowerValue(),7:0} "
                + $"{squad.Power() / neighbour.GetPowerValue(),6:0.00} {usual[id],4:0} % {chosen[id],4:0} %");
        }
        Console.WriteLine("\noffered, a list in each line: rating, how likely to be beaten, and by chosen heroes");
        for (int list = 0; list < Lists; list++)
            Session.Current.Wait(done =>
            {
                if (list == 0) GameRequest.PvpGetOpponents(Read, static _ => false);
                else GameRequest.PvpRefreshOpponents(Read, static _ => false);

                void Read(JsonObject told)
                {
                    Console.WriteLine(string.Join("   ", told["opponents"]!.AsArray().Select(static one => new PvpOpponentInfo(one!.AsObject()))
                        .Select(one => $"{one.Name,-12} {one.GetRankValue(),4} {usual[one.OpponentID!],3:0} % {chosen[one.OpponentID!],3:0} %")));
                    done();
                }
            });
        return 0;

        void Foresee(PvpOpponentInfo one)
        {
            double won = Won(squad, one.m_Squads, repeat);
            (usual[one.OpponentID!], chosen[one.OpponentID!]) = (won, won);
            if (squad.Power() / one.GetPowerValue() is < Hopeless or > Certain) return;
            List<PlayerSquadInfo> others =
                [.. substitutes.Choose(SampleSquads.Fight(one.m_Squads), out _).Select(static place => new PlayerSquadInfo(place.Hero, place.Cell))];
            chosen[one.OpponentID!] = Math.Max(won, Won(others, one.m_Squads, repeat));
        }
    }
}
