/*
 * Compares the JSON that GameRequest sends with the exact text expected by the server. A local
 * FakeServer takes the place of the real address, a call is made, and frames are run until it is
 * finished, because requests need the frame loop to get on. The first test goes through a table of
 * single actions; the second checks a tutorial stage that carries other actions inside it.
 */
using System.Text.Json.Nodes;
using Tyrmoria.Battle;

namespace Tyrmoria.Client.Tests;

public class ActionsTests : TestGame
{
    /// <summary>
    /// The replies do not matter in the table, so its rows share these two callbacks just to fill
    /// the parameters.
    /// </summary>
    static readonly NetworkRequest.CallbackResponseJson s_Done = _ => { };
    static readonly NetworkRequest.ErrorHandler s_Failed = _ => true;

    /// <summary>
    /// A row holds the call, the action's name and its payload as literal text, so the order of
    /// fields counts, and so does a null that is written against a field that is left out. A mail
    /// sequence of -1 is omitted, while 1L &lt;&lt; 40 must arrive as 1099511627776, beyond 32
    /// bits. Difficulties travel as numbers, buildings and notification types as names. In the
    /// renamed player quotes are escaped, but Cyrillic letters and angle brackets are not.
    /// </summary>
    public static TheoryData<Action, string, string?> Payloads => new()
    {
        { () => GameRequest.MissionStart("m", MissionDifficulty.Hard, null, s_Done), "MAP.MISSION.START", """{"mission_id":"m","difficulty":1}""" },
        {
            () => GameRequest.MissionLose("m", 2, MissionDifficulty.Normal, s_Done),
            "MAP.MISSION.END", """{"mission_id":"m","result":"defeat","difficulty":0,"stage":2}"""
        },
        { () => GameRequest.TowerMissionStart("t", null, s_Done, s_Failed), "THE_TOWER.MISSION.START", """{"tower_stage_id":"t","units_check":null}""" },
        { () => GameRequest.MarketBuyLot(3, false, s_Done), "MARKET.BUY", """{"slot":3}""" },
        { () => GameRequest.MarketBuyLot(3, true, s_Done), "MARKET.BUY", """{"slot":3,"iWatchedAd":"swear"}""" },
        { () => GameRequest.GetMail(MailType.System, -1, false, s_Done), "MAIL.LIST", """{"type":0,"check":false}""" },
        { () => GameRequest.GetMail(MailType.User, 1L << 40, true, s_Done), "MAIL.LIST", """{"type":2,"check":true,"seq":1099511627776}""" },
        { () => GameRequest.RepairBaseBuilding(BaseBuildingType.mage_tower), "BASE.REPAIR", """{"building":"mage_tower"}""" },
        { () => GameRequest.NotificationsCreate(["a", "b"], UINotificationType.NewHeroes), "NOTIFICATIONS.CREATE", """{"ids":["a","b"],"type":"NewHeroes"}""" },
        {
            () => GameRequest.EventsPerformAct("e", GameEventType.Alchemy, "mix", [], s_Done, s_Failed),
            "EVENTS.ACT", """{"ref_id":"e","type":1,"kind":"mix","args":{}}"""
        },
        {
            () => GameRequest.StartPvpBattle(PvpBattleType.Revenge, "b", new JsonObject { ["h"] = "12.3" }, s_Done, s_Failed),
            "PVP.BATTLE.REVENGE", """{"battle_id":"b","units_check":{"h":"12.3"}}"""
        },
        {
            () => GameRequest.UpdateArmy(PlayerArmyType.Defense, [("h", 4)]), "ARMY.UPDATE",
            """{"armies":[{"army_id":1,"army":[{"hero_id":"h","squad_index":4}]}]}"""
        },
        {
            () => GameRequest.SmithyEnhance("i", ["e"], [("m", 2)], s_Done), "SMITHY.ENHANCE",
            """{"feed_equipment_ids":["e"],"material_ids":[{"id":"m","amount":2}],"equipment_id":"i"}"""
        },
        { () => GameRequest.ChangePlayerName("Мира \"<b>\"", s_Done, s_Failed), "PROFILE.RENAME", """{"player_name":"Мира \"<b>\""}""" },
        { () => GameRequest.PostHeroesPower(1234.5), "HEROES.POWER.POST", """{"power":1234.5}""" },
        { () => GameRequest.MineUpgrade(s_Done), "MINE.UPGRADE", null },
    };

    [Theory, MemberData(nameof(Payloads))]
    public void An_action_says_what_the_server_reads(Action act, string name, string? payload)
    {
        using FakeServer server = new();
        server.Answers("/action", (200, "{}"));
        GameConfig.Instance = GameConfig.Instance with { m_DefaultApiPath = server.Address };
        // Set so that it can be found again in the body's meta; the tutorial test sets none and
        // expects null there.
        RequestsManager.Instance.Token = "t";
        act();
        Assert.True(FrameLoop.RunUntil(() => !RequestsManager.Instance.HasAnyOrderedRequests(), TimeSpan.FromSeconds(10)));
        // Without a payload the field is missing together with its comma, so the last row ends
        // right after "MINE.UPGRADE".
        string expected = payload is null ? "" : $",\"payload\":{payload}";
        // Single also proves that the action went out once.
        Assert.Equal($$"""{"meta":{"token":"t"},"type":"{{name}}"{{expected}}}""", server.Calls.Single().Body);
    }

    [Fact]
    public void The_tutorial_hands_in_its_actions_with_the_stage()
    {
        using FakeServer server = new();
        server.Answers("/tutorial", (200, "{}"));
        GameConfig.Instance = GameConfig.Instance with { m_DefaultApiPath = server.Address };
        // Builds the body of an action without sending it. It brings its own meta, which is why
        // the token appears twice in the expected text.
        JsonArray actions = [GameRequest.CreateEquipUnitPostBody("h", "e")];
        bool isDone = false;
        GameRequest.TutorialCompleteStage(TutorialGroupType.start_n, actions, _ => isDone = true);
        Assert.True(FrameLoop.RunUntil(() => isDone, TimeSpan.FromSeconds(10)));
        Assert.Equal("""{"meta":{"token":null},"type":"TUTORIAL.STAGE","payload":{"group":"start_n","actions":[{"meta":"""
            + """{"token":null},"type":"EQUIP.SET","payload":{"unit_id":"h","equip_id":"e"}}]}}""", server.Calls.Single().Body);
        // The inner action makes no call of its own, and the one request bears the number 0.
        Assert.Equal("0", server.Calls.Single().Seq);
    }
}
