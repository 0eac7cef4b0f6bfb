/*
 * Checks two separate reports: the text lines that AppAnalytics writes for developers, and the
 * facts that ServerAnalytics sends to the game's server. For the first, a test gives
 * AppAnalytics.Init a list to write to, plays some actions or battles, calls Answer and reads the
 * lines. For the second, the scripted reply collects what arrives in s_Told and accepts or refuses
 * it as s_IsRefused says. Both the receiver of the lines and these two fields are static, so tests
 * put a receiver that does nothing back at their end.
 */
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Battle;

namespace Tyrmoria.Client.Tests;

/// <summary>What developers read about a player, and what the server is told beside the game.</summary>
public sealed class AnalyticsTests() : PlayerTest(
    ("MINE.REWARD", static _ => new JsonObject { ["crystals"] = 30, ["produce_ts"] = "2026-05-14T18:20:00Z" }), ("GUILDS.LEAVE", static _ => []),
    ("IDLE_GRIND.COLLECT", static _ => new JsonObject { ["reward"] = new JsonObject() }),
    ("/utils/pushInteresting", static told =>
    {
        // Noted before the answer is chosen, so that refused facts are counted too.
        s_Told.Add(told);
        return s_IsRefused ? new JsonObject { ["code"] = 1 } : [];
    }))
{
    static readonly List<JsonObject> s_Told = [];
    // Read when a request arrives, so it can change between two rounds of the same test.
    static bool s_IsRefused;

    [Fact]
    public void Money_is_told_with_the_action_that_brought_or_took_it()
    {
        List<string> lines = [];
        AppAnalytics.Init(lines.Add);
        AppAnalytics.InitProfile(false, null);
        // Nobody asked for this: it has no origin.
        Player.AddGold(5);
        Answer();
        // The first word is the event's name; the rest of a line varies with the player.
        Assert.Equal(["Login"], lines.Select(static line => line.Split(' ')[0]));

        // The crystals are added inside the reply's callback, which is how the gain gets the place
        // mine_reward. The amount of 30 comes from the scripted reply.
        GameRequest.MineGetReward(reply => Player.AddGems(reply.GetInt("crystals")));
        Answer();
        FrameLoop.Tick(0.1);
        Assert.StartsWith("ResourceAccrual resource=Crystals amount=30 accrual=Earned place=mine_reward sp_level=", lines[^1], StringComparison.Ordinal);

        // Spent before the request is made, and still told as the price of the action that
        // follows.
        Player.TrySpendGold(7);
        GameRequest.GuildLeave(static _ => { }, static _ => false);
        Answer();
        Assert.Contains("InGamePurchase id=guilds_leave Gold=7", lines);
        Assert.StartsWith("GuildLeave sp_level", lines[^1], StringComparison.Ordinal);

        // 3.2 collecting frames ago makes three full ticks. The odd fifth keeps the count away
        // from a border, where a little elapsed time or rounding could change it.
        Player.IdleGrindInfo.UpdateInfo(new()
        {
            ["recent_collect_timestamp"] = ServerTime.UtcNow.AddSeconds(-3.2 * GameData.Instance.IdleGrind.CollectingFrameSeconds).ToString("O")
        });
        IdleGrind.Collect(static _ => { }, static () => { });
        Answer();
        Assert.Contains(lines, static line => line.StartsWith("IdleGrindCollect ticks=3 ", StringComparison.Ordinal));

        // A level's price is its own, whatever was sent before it or with it.
        GameRequest.NotificationsDelete(["seen"]);
        Answer();
        // The price is read before the raise, while the hero still has the level that is being
        // paid for.
        UnitInfo hero = Player.PlayerHeroes.Values.First(static hero => hero.CanLevelUp());
        (int gold, int dust) = hero.GetLevelUpPrice();
        HeroTraining.TryRaise(hero);
        GameRequest.NotificationsDelete(["seen"]);
        Answer();
        Assert.Contains($"InGamePurchase id=unit_award_level of={hero.m_DbId} Gold={gold} UnitLevelingDust={dust}", lines);
        // Gold that goes without an action adds no purchase: the two lines are those of the guild
        // and of the level.
        Player.TrySpendGold(1);
        Answer();
        Assert.Equal(2, lines.Count(static line => line.StartsWith("InGamePurchase", StringComparison.Ordinal)));

        int before = lines.Count;
        // In this mode nothing may be written, though the same request gave lines above. The
        // switch is static and has to be turned back.
        LocalGameState.IsQaModeActive = true;
        GameRequest.GuildLeave(static _ => { }, static _ => false);
        Answer();
        LocalGameState.IsQaModeActive = false;
        Assert.Equal(before, lines.Count);
        // Later code would otherwise go on writing into this test's list.
        AppAnalytics.Init(static _ => { });
    }

    [Fact]
    public void Fights_are_told_by_themselves_whatever_the_server_hears_of_them()
    {
        List<string> lines = [];
        AppAnalytics.Init(lines.Add);
        MissionData first = EpisodesDataStorage.Instance.Records.First().GetEpisodeMissionsList()[0];
        DungeonMissionData depth = DungeonMissionsDataStorage.Instance.Records.First();
        IReadOnlyList<ISquad> army = Player.GetArmy(PlayerArmyType.Default)!.m_Squads;
        // One battle of each kind with the same army, because the names of the events are built
        // from the kind of mission and, for the campaign, from its difficulty.
        foreach (IMissionConfig mission in (IMissionConfig[])[new CampaignMissionConfig(first, MissionDifficulty.VeryHard), new DungeonMissionConfig(depth, 1)])
        {
            using HeadlessBattle battle = new(mission, army, seed: 1, game: new Forgetful());
            battle.Run();
        }
        AppAnalytics.Init(static _ => { });

        string[] heroes = [.. army.Select(static _ => "Hero")];
        // The campaign gives a start, an end and a line for each squad; the dungeon gives no
        // start. With five squads that makes 2 + 5 + 1 + 5 = 13 lines.
        Assert.Equal(["ProgressionStart", "CampaignVeryHardMissionEnd", .. heroes.Select(static hero => "CampaignVeryHardMission" + hero),
            "DungeonMissionEnd", .. heroes.Select(static hero => "DungeonMission" + hero)],
            lines.Select(static line => line.Split(' ')[0]));
        Assert.Equal("ProgressionStart name=Mission_1 difficulty=2", lines[0]);
        Assert.Contains(" victory=", lines[1], StringComparison.Ordinal);
        // The dungeon's end comes after two campaign lines and one for each squad, so with five
        // squads it is at index 7.
        Assert.Contains($"DungeonMissionEnd dungeon={depth.DungeonId} level={depth.LevelNumber} victory=", lines[2 + army.Count], StringComparison.Ordinal);
    }

    // Saves nothing, so that these battles do not leave a state behind for a later game to find.
    sealed class Forgetful : EngineGameService
    {
        public override void SaveGameState(Contexts contexts) { }
    }

    /// <summary>Only then is it known whether it was worth its price.</summary>
    [Theory]
    [InlineData(true, "save=1")]
    [InlineData(false, "save=0")]
    public void A_new_attribute_is_told_when_the_player_has_decided(bool isKept, string saved)
    {
        List<string> lines = [];
        AppAnalytics.Init(lines.Add);
        // The second attribute is the one to be changed, so the item must have at least two.
        EquipmentPlayerItem item = Player.Inventory.GetEquipmentItems(sort: true, includeEquipped: true)
            .First(static one => one.CanReroll() && one.Attributes.Length > 1);
        // The new type must differ from the old, or keeping and taking back would look the same at
        // the end.
        AttributeType before = item.Attributes[1].Type, after = item.GetPossibleAttributeTypesAfterReroll(1)!.First(type => type != before);
        // These replies depend on the chosen item and so cannot be given to the constructor. The
        // reroll answers with the new type, the rollback with the old one, and keeping needs no
        // data.
        ScriptedLine.Use(("SMITHY.REROLL", _ => Attributes(after)), ("SMITHY.REROLL.ROLLBACK", _ => Attributes(before)),
            ("SMITHY.REROLL.KEEP", static _ => []));
        Reroll? reroll = null;
        Player.SetGold(1_000_000);
        // An option with a price in gold is picked because the line has to say price_type=gold.
        Assert.True(Smithy.TryReroll(item, 1,
            EquipmentRerollConfig.Instance.m_EquipmentRerollDatas.First(static option => option.m_PriceGold > 0), done => reroll = done));
        Answer();
        // The server has already replied, but the player has not decided, so there is no line yet.
        Assert.DoesNotContain(lines, IsReroll);
        if (isKept) reroll!.Keep();
        else reroll!.TakeBack();
        Answer();
        Assert.Equal(isKept ? after : before, item.Attributes[1].Type);
        Assert.Contains($" price_type=gold attr={before} result=-2 {saved} ", Assert.Single(lines, IsReroll));
        AppAnalytics.Init(static _ => { });

        static bool IsReroll(string line) => line.StartsWith("EquipmentReroll ", StringComparison.Ordinal);

        // Gives the item's whole list back as the server would, with another type at index 1 and
        // the values and indexes unchanged.
        JsonObject Attributes(AttributeType second) => new()
        {
            ["attributes"] = new JsonArray([.. item.Attributes
                .Select(one => new JsonObject { ["head"] = AttributeNames.Of(one.Index == 1 ? second : one.Type), ["val"] = one.Value, ["ix"] = one.Index })]),
        };
    }

    /// <summary>What was not taken is told again.</summary>
    [Fact]
    public void A_server_is_told_what_it_took_only_once()
    {
        LocalGameState.CurrentGameServerInfo = new GameServerInfo("told", new JsonObject { ["direct"] = "http://localhost", ["proxy"] = "http://localhost" });
        // The server "old" is known from this list but "at_home" is not, so of the two identities
        // stored below just "old" is sent.
        LocalGameState.UpdateServerConfig(
            Helper.ParseJson("""{"api": {"central": {}, "servers": {"old": {"direct": "http://localhost", "proxy": "http://localhost"}}}}"""));
        // What opens an account on somebody else's server is none of this one's business.
        LocalPlayerPrefs.SetGlobalString(GlobalPlayerPrefKey.old_identities, """{"old":"guest","at_home":"me"}""");
        Authenticator.Instance.Country = "NZ";
        // Runs from left to right. The refused round must be repeated in full by the second, and
        // the third shows what is told in spite of an earlier success.
        int[] told = [Tell(isRefused: true), Tell(isRefused: false), Tell(isRefused: false)];
        Authenticator.Instance.Country = null;
        LocalGameState.CurrentGameServerInfo = null;

        // The machine, the identities from before, and the country; then only the machine.
        Assert.Equal([3, 3, 1], told);
        Assert.All(s_Told, static one => Assert.Equal(Player.ProfileId, (string?)one["user_id"]));
        // The key must be there with a null value. Reading it alone would not tell that from a
        // missing key, so both are checked.
        Assert.True(s_Told[0].ContainsKey("idfa"));
        Assert.Null(s_Told[0]["idfa"]);
        Assert.False(s_Told[0]["device"]!.AsObject().ContainsKey("id"));
        Assert.Equal("""{"old":"guest"}""", (string?)s_Told.Last(static one => one.ContainsKey("old_identities"))["old_identities"]);
        // Leaving an identity out of the report must not delete it from the settings.
        Assert.Equal("""{"old":"guest","at_home":"me"}""", LocalPlayerPrefs.GetGlobalString(GlobalPlayerPrefKey.old_identities));
    }

    // Makes one round and returns how many facts arrived in it. The list grows over the rounds, so
    // the count from before is subtracted; the five frames give requests and replies time to get
    // through.
    static int Tell(bool isRefused)
    {
        (int before, s_IsRefused) = (s_Told.Count, isRefused);
        ServerAnalytics.Tell();
        for (int i = 0; i < 5; i++) FrameLoop.Tick(0.05);
        return s_Told.Count - before;
    }
}
