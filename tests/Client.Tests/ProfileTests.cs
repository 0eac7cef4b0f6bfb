using System.Text.Json.Nodes;
using Tyrmoria.Balance;

namespace Tyrmoria.Client.Tests;

public class ProfileTests : PlayerTest
{
    static JsonArray List(JsonObject told, string key) => told[key]!.AsArray();

    [Fact]
    public void The_profile_holds_what_the_server_tells()
    {
        Assert.Equal(("Linnet", 27, 128480, 1640, GuildRole.Officer), (Player.PlayerName, Player.Level, Player.Gold, Player.Gems, Player.GuildRole));
        Assert.Equal((35, 5, 5),
            (Player.PlayerHeroes.Count, Player.GetArmy(PlayerArmyType.Default)!.CountUnits(), Player.GetArmy(PlayerArmyType.Defense)!.CountUnits()));
        Assert.Equal((24, 7, null), (Last(MissionDifficulty.Normal), Last(MissionDifficulty.Hard), Last(MissionDifficulty.VeryHard)));
        Assert.DoesNotContain(Logged, line => line.Contains("left out") || line.Contains("nknown"));

        Player.Reset();
        Assert.Equal((false, null, false), (Player.IsInited, Player.GetHero("hero-maren"), Player.IsInGuild()));

        static int? Last(MissionDifficulty difficulty) => Player.GetLastCompletedMission(difficulty)?.m_Data!.GetMissionNumber();
    }

    /// <summary>Each of these comes again with every start: none may keep the player out.</summary>
    [Fact]
    public void Faulty_entries_are_left_out_and_told_of()
    {
        Enter(told =>
        {
            List(told, "units").Add(List(told, "units")[0]!.DeepClone());
            List(told, "units").Add((JsonNode)new JsonObject { ["id"] = "stranger", ["reference_id"] = "nobody" });
            List(told, "units").Add((JsonNode)new JsonObject { ["id"] = "half", ["reference_id"] = "tam", ["abilities"] = new JsonArray(new JsonObject()) });
            List(told, "missions").Add(List(told, "missions")[0]!.DeepClone());
            List(told, "missions").Add((JsonNode)new JsonObject { ["id"] = "mission_25", ["rewarded"] = new JsonObject { ["first"] = true } });
            List(told, "deals").Add((JsonNode)new JsonObject { ["id"] = "deal of the year" });
            List(told, "armies")[1]!["armyId"] = 7;
            told["created_at"] = "some day";
        });
        Assert.True(Player.IsInited);
        Assert.Equal((35, 24), (Player.PlayerHeroes.Count, Player.GetLastCompletedMission(MissionDifficulty.Normal)!.m_Data!.GetMissionNumber()));
        Assert.Null(Player.GetArmy(PlayerArmyType.Defense));
        foreach (string told in (string[])["came twice", "nobody", "'units' was left out",
            "'missions' was left out", "deal of the year", "no army 7", "some day"])
            Assert.Contains(Logged, line => line.Contains(told));
    }

    [Fact]
    public void An_army_alone_keeps_its_place()
    {
        Enter(told => List(told, "armies").RemoveAt(0));
        Assert.Equal((null, 5), (Player.GetArmy(PlayerArmyType.Default), Player.GetArmy(PlayerArmyType.Defense)!.CountUnits()));
    }

    [Fact]
    public void A_defence_takes_over_the_squad_as_it_stands()
    {
        (PlayerArmyInfo attack, PlayerArmyInfo defence) = (Player.GetArmy(PlayerArmyType.Default)!, Player.GetArmy(PlayerArmyType.Defense)!);
        defence.FillLike(attack);
        defence.MarkAsSaved();
        defence.FillLike(attack);
        Assert.False(defence.IsChanged);
        attack.RemoveFromArmy(attack.m_Squads[0].m_Hero.m_DbId!);
        defence.FillLike(attack);
        Assert.Equal(attack.m_Squads.Select(static squad => (squad.m_Hero, squad.m_SquadIndex)),
            defence.m_Squads.Select(static squad => (squad.m_Hero, squad.m_SquadIndex)));
        Assert.True(defence.IsChanged);
    }

    /// <summary>In a fight the keys 1 to 5 follow this order.</summary>
    [Fact]
    public void Whoever_comes_for_somebody_else_takes_his_place_in_the_order()
    {
        EngineGameService lineUp = new();
        UnitInfo[] usual = Order(), others = [.. Player.PlayerHeroes.Values.Except(usual).Take(2)];
        foreach (int place in (ReadOnlySpan<int>)[1, 4]) lineUp.RemoveUnitFromArmy(usual[place].m_DbId!, PlayerArmyType.Default);
        foreach (UnitInfo other in others) lineUp.AddUnitToArmy(other.m_DbId!, 0, PlayerArmyType.Default);
        Assert.Equal([usual[0], others[1], usual[2], usual[3], others[0]], Order());

        UnitInfo[] Order() => [.. Player.GetArmyUnitsList(PlayerArmyType.Default)];
    }

    [Fact]
    public void Levels_are_told_when_they_are_reached_and_only_then()
    {
        Enter(told => (told["level"], told["xp"]) = (3, 250));
        int levels = 0;
        List<int> gained = [];
        Action hearLevel = () => levels++;
        PlayerProfile.OnAccountLevelUp += hearLevel;
        PlayerProfile.OnAccountExpChanged += gained.Add;
        Player.AddExp(400);
        Player.AddExp(10);
        PlayerProfile.OnAccountLevelUp -= hearLevel;
        PlayerProfile.OnAccountExpChanged -= gained.Add;
        Assert.Equal((4, 360, 1, true), (Player.Level, Player.Experience, levels, Player.WasLevelUpped));
        Assert.Equal([400, 10], gained);
    }

    [Fact]
    public void Gold_is_spent_when_it_suffices_and_the_way_to_more_is_shown_when_not()
    {
        Assert.True(Player.TrySpendGold(Player.Gold));
        Assert.False(Player.TrySpendGold(1));
        Assert.False(Player.EnoughGems(-5));
        Player.AddGold(int.MaxValue);
        Player.AddGold(5);
        Assert.Equal(int.MaxValue, Player.Gold);
    }

    [Fact]
    public void Arena_tickets_come_back_and_keep_the_time_that_ran()
    {
        // Three of five at 17:05, one every two hours: at 22:20 two have come back, and an hour and a quarter runs on.
        Clock.Advance(TimeSpan.FromHours(2));
        Assert.Equal(4, Player.GetPvpTicketsAmount());
        Player.SpendPvpTicket();
        Assert.Equal((3, new DateTime(2026, 5, 14, 19, 5, 0)), (Player.GetPvpTicketsAmount(), Player.PvpTicketLastRefreshTime));
        Clock.Advance(TimeSpan.FromDays(1));
        Assert.True(Player.IsMaxPvpTicketsAmount());
    }

    [Fact]
    public void Enemies_grow_careless_each_evening_and_a_victory_takes_one_evening_back()
    {
        MissionData next = Player.GetFirstUncompletedMissionData(MissionDifficulty.Normal)!;
        Clock.Advance(TimeSpan.FromHours(12));
        int sameDay = Careless(next);
        // It is foretold to the minute: by the next morning it isn't tomorrow's any more.
        TimeSpan wait = Player.UntilMoreCareless(MissionDifficulty.Normal);
        Assert.Equal((0, 2), (CarelessIn(wait - TimeSpan.FromMinutes(1)), CarelessIn(wait)));
        // The player comes an hour earlier than yesterday.
        Clock.Advance(TimeSpan.FromHours(11));
        Assert.Equal((0, 2), (sameDay, Careless(next)));
        Assert.Equal(0, Careless(MissionWays.FirstMission()!));
        ISquad enemy = Player.FightIn(next, MissionDifficulty.Normal).GetEnemies(1)![0];
        Assert.Equal(next.GetSquadsForDifficulty(MissionDifficulty.Normal)[0]![0].HeroLevel - 2, enemy.GetUnitLevel());
        // A victory wakes nobody on another difficulty: whoever won had found all the others harder than before.
        Player.AddCompletedMission(next.Id, MissionDifficulty.Hard);
        Assert.Equal(2, Careless(next));
        Player.AddCompletedMission(next.Id, MissionDifficulty.Normal);
        next = next.GetNextMissionData()!;
        Assert.Equal(0, Careless(next));
        // After an absence, however long, the first victory leaves some of it to the next ones.
        Clock.Advance(TimeSpan.FromDays(30));
        List<bool> found = [];
        for (int i = 0; i < 5; i++)
        {
            found.Add(Careless(next) > 0);
            Player.AddCompletedMission(next.Id, MissionDifficulty.Normal);
            next = next.GetNextMissionData()!;
        }
        Assert.Equal([true, true, true, true, false], found);

        static int Careless(MissionData mission) => Player.FightIn(mission, MissionDifficulty.Normal).Careless;
        int CarelessIn(TimeSpan later) => Player.FightIn(next, MissionDifficulty.Normal, later).Careless;
    }

    [Fact]
    public void Harder_campaigns_open_with_the_normal_one()
    {
        Assert.Equal((true, true, false), (Open(MissionDifficulty.Normal), Open(MissionDifficulty.Hard), Open(MissionDifficulty.VeryHard)));
        Assert.Equal((25, 8, 1), (Next(MissionDifficulty.Normal), Next(MissionDifficulty.Hard), Next(MissionDifficulty.VeryHard)));
        // They had opened earlier once, and whoever has begun one goes on with it.
        MissionData first = MissionWays.FirstMission()!;
        Player.AddCompletedMission(first.Id, MissionDifficulty.VeryHard);
        Assert.True(Player.IsMissionAvailable(first.GetNextMissionData(), MissionDifficulty.VeryHard));
        Enter();
        for (int number = 25; number <= 40; number++)
            Player.AddCompletedMission(Player.GetFirstUncompletedMissionData(MissionDifficulty.Normal)!.Id, MissionDifficulty.Normal);
        Assert.True(Player.IsMissionAvailable(MissionWays.FirstMission(), MissionDifficulty.VeryHard));
        Assert.False(Player.IsMissionAvailable(MissionWays.FirstMission(), MissionDifficulty.Normal));

        static bool Open(MissionDifficulty difficulty) => Player.IsCampaignDifficultyOpened(difficulty);
        static int Next(MissionDifficulty difficulty) => Player.GetFirstUncompletedMissionData(difficulty)!.GetMissionNumber();
    }

    [Theory]
    [InlineData(false, MissionDifficulty.Hard)]
    [InlineData(true, MissionDifficulty.Normal)]
    public void Whoever_begins_anew_begins_with_the_normal_campaign(bool isNew, MissionDifficulty chosen)
    {
        LocalGameState.UpdateChosenCampaignDifficulty(MissionDifficulty.Hard);
        Enter(told => { if (isNew) told["missions"] = new JsonArray(); });
        MissionDifficulty found = LocalGameState.ChosenCampaignDifficulty;
        LocalGameState.UpdateChosenCampaignDifficulty(MissionDifficulty.Normal);
        Assert.Equal(chosen, found);
    }

    [Fact]
    public void A_building_that_waits_for_repair_is_told_when_all_rewards_are_taken_and_it_opens_something()
    {
        Assert.True(Player.HasUnclaimedGameProgressReward());
        foreach (GameProgressData step in GameProgressDataStorage.Instance.Records)
            for (MissionDifficulty difficulty = 0; difficulty < MissionDifficulty.Count; difficulty++)
                if (Player.IsMissionCompleted(step.MissionData?.Id, difficulty)) Player.GetMissionInfo(step.MissionData!.Id).SetRewarded(difficulty);
        Assert.False(Player.HasUnclaimedGameProgressReward());
        Enter(told =>
        {
            told["base"]!["mine"] = false;
            foreach (JsonNode? mission in List(told, "missions"))
                mission!["rewarded"]!.AsObject().Where(pair => pair.Value is not null).ToList().ForEach(pair => mission["rewarded"]![pair.Key] = true);
        });
        Assert.False(Player.HasUnclaimedGameProgressReward());
        Navigator.Current = new OnlyTheMine();
        Assert.True(Player.HasUnclaimedGameProgressReward());
        Navigator.Current = null!;
    }

    sealed class OnlyTheMine : INavigator
    {
        public void Toast(string text, Action? hidden) { }
        public void TellShortOf(string materialId, string notice) { }
        public bool CanOpen(string screen) => screen == "Mine";
        public void Open(string screen, object? what) { }
        public void AddGoldAnimated(long amount) { }
        public void AddGemsAnimated(long amount) { }
    }

    [Fact]
    public void The_heroes_power_is_posted_at_most_every_ten_minutes()
    {
        Answer();
        int Posts() => Line.Sent.Count(action => action == "HEROES.POWER.POST");
        int first = Posts();
        Assert.True(first > 0);
        foreach ((int minutes, int more) in ((int, int)[])[(6, 0), (5, 1), (11, 1)])
        {
            if (more > 0 && minutes < 10) Player.PlayerHeroes.Remove("hero-maren");
            Clock.Advance(TimeSpan.FromMinutes(minutes));
            Player.TryPostHeroesPower();
            Answer();
            Assert.Equal(first + more, Posts());
        }
    }
}
