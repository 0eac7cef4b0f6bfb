using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Battle;

namespace Tyrmoria.Client.Tests;

public sealed class ScoutTests : PlayerTest
{
    static readonly List<JsonObject> s_Told = [];

    static ScoutManager Scouts => ScoutManager.Instance;
    static JsonObject Missions() => new() { ["missions"] = new JsonArray([.. s_Told.Select(static find => find.DeepClone())]) };

    public ScoutTests() : base(("SCOUT.LIST", static _ => s_Told.Count > 0 ? Missions() : new JsonObject { ["code"] = ErrorCode.NoGuildForScouts }),
        ("SCOUT.SHARED.LIST", static _ => Missions()),
        ("SCOUT.MISSION.START", static _ => new JsonObject { ["token"] = "t", ["squads"] = Hurt(0.5f) }))
    {
        Scouts.Reset();
        s_Told.Clear();
    }

    public override void Dispose()
    {
        Scouts.Reset();
        base.Dispose();
    }

    static JsonObject Hurt(float share)
    {
        MissionHp enemies = new();
        enemies.Init(ScoutMissionsDataStorage.Instance.GetById("wet_letters")!);
        enemies.Wound(enemies.CalculateTotalMaxHp() * share);
        return enemies.ToJson();
    }

    void Tell(string id, double hours, JsonNode? squads = null, double damage = 0, string reference = "wet_letters") => s_Told.Add(new JsonObject
    {
        ["id"] = id, ["reference_id"] = reference, ["spawn_id"] = "spawn_20",
        ["mission_timeout"] = Clock.GetUtcNow().AddHours(hours).ToString("O"), ["damage"] = damage, ["squads"] = squads, ["rating"] = 900,
    });

    [Fact]
    public void Finds_are_asked_for_anew_when_the_first_of_them_leaves_and_nobody_waits_for_ever()
    {
        Tell("long", 20);
        Tell("short", 2);
        Tell("longer", 22);
        int done = 0;
        void Update()
        {
            Scouts.TryUpdateMissions(() => done++, static reason => Assert.Fail(reason.Message));
            Answer();
        }
        Update();
        Update();
        Assert.Equal((2, 1), (done, Line.Sent.Count(static action => action == "SCOUT.LIST")));
        Clock.Advance(TimeSpan.FromHours(2));
        // The server says that the player has no guild any more.
        s_Told.Clear();
        Update();
        Assert.Equal((3, false, 0), (done, Player.IsInGuild(), Scouts.ScoutMissions.Count));
    }

    [Fact]
    public void Two_who_ask_for_the_guilds_finds_at_a_time_get_them_once()
    {
        Tell("one", 5);
        Tell("of tomorrow's game", 5, reference: "unknown");
        int done = 0;
        Line.IsSilent = true;
        Scouts.UpdateSharedMissionsList(() => done++);
        Scouts.UpdateSharedMissionsList(() => done++);
        Line.IsSilent = false;
        Answer();
        Scouts.UpdateSharedMissionsList(() => done++);
        Assert.Equal((3, 1, 1), (done, Scouts.ScoutSharedMissions.Count, Line.Sent.Count(static action => action == "SCOUT.SHARED.LIST")));
        Assert.True(Scouts.IsScoutHelpAvailable());
        Assert.Equal(5, Scouts.GetHelpExpiredTimer().TotalHours, 0.1);
    }

    /// <summary>Nothing, something else, and enemies that nobody knows.</summary>
    [Theory, InlineData(null), InlineData("\"soup\""), InlineData("{\"stage\":0}")]
    public void Enemies_that_cannot_be_read_stand_there_unhurt_and_the_next_start_tells_how_they_are(string? squads)
    {
        Tell("find", 5, squads is null ? null : JsonNode.Parse(squads));
        Scouts.Init(Missions());
        ScoutMissionInfo find = Scouts.GetScoutMission("find")!;
        Assert.Null(find.SquadsHash);
        Assert.Equal(find.MissionHp.CalculateTotalMaxHp(), find.MissionHp.CalculateTotalCurrentHp());

        int free = find.GetScoutFreeAttemptsLeft();
        ScoutKind.Begin(find, ScoutMissionMode.Mission, 0, [], static () => { }, static _ => false);
        Answer();
        Assert.Equal(50, find.Damage, 0.1f);
        Assert.NotNull(find.SquadsHash);
        Assert.Equal(free - 1, find.GetScoutFreeAttemptsLeft());
    }

    /// <summary>The game had taken crystals that the server didn't.</summary>
    [Theory, InlineData(0, 1), InlineData(24, 0)]
    public void Whoever_pays_for_a_fight_that_the_server_hears_of_after_midnight_fights_for_nothing(int hours, int times)
    {
        Tell("find", 40);
        Scouts.Init(Missions());
        ScoutMissionInfo find = Scouts.GetScoutMission("find")!;
        while (Player.GetScoutHelpAttemptsLeft() > 0) Player.IncrementScoutHelpAttempts();
        int crystals = Player.Gems, price = find.PriceAs(ScoutMissionMode.SharedMission);
        ScoutKind.Begin(find, ScoutMissionMode.SharedMission, price, [], static () => { }, static _ => false);
        Clock.Advance(TimeSpan.FromHours(hours));
        Answer();
        Assert.Equal(price * times, crystals - Player.Gems);
    }
}
