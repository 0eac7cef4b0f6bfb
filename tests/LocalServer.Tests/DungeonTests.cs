/*
 * Plays dungeon missions against a running local server and checks which doors are open on which
 * day, how attempts are spent and renewed, and what a won, lost or abandoned fight pays. Start
 * asks for a mission, and its answer holds the token that End must hand back to close that same
 * fight. A refusal shows as a "code" in the answer, so a missing code means the request was
 * accepted. Each test starts its own server and moves that server's clock forward to reach another
 * day.
 */
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer.Tests;

/// <summary>The server's first day is a Monday: the Cold Cellar is open.</summary>
public class DungeonTests
{
    /// <summary>
    /// Depth counts from one and Levels from zero, so depth 1 reads Levels[0]. An unknown dungeon
    /// or a depth out of range throws here, before the server is asked.
    /// </summary>
    static DungeonMissionData Level(string dungeon, int depth) => DungeonsDataStorage.Instance.GetById(dungeon)!.Levels[depth - 1];

    static Task<JsonObject> Start(TestClient client, string dungeon, int depth) =>
        client.Act("DUNGEONS.MISSION.START",
            new JsonObject { ["dungeon_id"] = dungeon, ["mission_id"] = Level(dungeon, depth).Id, ["units_check"] = new JsonObject() });

    /// <summary>
    /// The token is read from Start's answer, so the same fight can be ended twice to see how a
    /// repeat is met.
    /// </summary>
    static Task<JsonObject> End(TestClient client, JsonObject begun, int stage, bool isDone, bool isGivenUp = false) =>
        client.Act("DUNGEONS.MISSION.END",
            new JsonObject { ["stage"] = stage, ["token"] = (string)begun["token"]!, ["no_reward"] = isGivenUp, ["floor_done"] = isDone });

    [Fact]
    public async Task Each_finished_stage_pays_and_a_finished_depth_opens_the_next()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        Assert.Equal(2, (int)(await client.Act("DUNGEONS.LIST"))["attempts"]!);
        // Neither of these refusals uses up an attempt: the two starts below still succeed on the
        // day's two.
        Assert.Equal(ErrorCode.DungeonLevelClosed, (int)(await Start(client, "cold_cellar", 2))["code"]!);
        Assert.Equal(ErrorCode.DungeonClosed, (int)(await Start(client, "root_maze", 1))["code"]!);

        DungeonReward stage = Level("cold_cellar", 1).GetRewardForStage(0)!;
        // The stage sent is the number of stages finished, so a fight lost after two still pays
        // twice the first stage's reward.
        JsonObject lost = (await End(client, await Start(client, "cold_cellar", 1), stage: 2, isDone: false))["reward"]!.AsObject();
        Assert.Equal((2 * stage.m_Gold, 2 * stage.m_MaterialAmount), ((int)lost["gold"]!, (int)lost["materials"]![0]!["amount"]!));
        JsonObject begun = await Start(client, "cold_cellar", 1), won = (await End(client, begun, stage: 6, isDone: true))["reward"]!.AsObject();
        // Only a lower bound: six stages' gold and at least 1000 more for finishing the depth.
        Assert.True((int)won["gold"]! >= 6 * stage.m_Gold + 1000);
        // A token pays once; ending the same fight again is refused.
        Assert.Equal(ServerErrorCode.SeqDesync, (int)(await End(client, begun, stage: 6, isDone: true))["code"]!);

        // The reason is now the lack of attempts and no longer DungeonLevelClosed, which shows
        // that winning depth 1 has opened depth 2.
        Assert.Equal(ErrorCode.NoDungeonAttempt, (int)(await Start(client, "cold_cellar", 2))["code"]!);
        // Monday and three days make Thursday, when the cellar is open, attempts are back and the
        // opened depth is still remembered.
        server.Clock.Advance(TimeSpan.FromDays(3));
        using TestClient back = await TestClient.LogIn(server, client.Identity);
        Assert.Null((await Start(back, "cold_cellar", 2))["code"]);
    }

    [Fact]
    public async Task A_fight_that_was_broken_off_is_offered_until_it_ends_and_giving_it_up_is_never_refused()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        Assert.Empty((await client.Profile())["resolutions"]!.AsObject());
        JsonObject begun = await Start(client, "cold_cellar", 1);
        JsonObject offered = (await client.Profile())["resolutions"]!["dungeon"]!.AsObject();
        Assert.Equal(((string)begun["token"]!, Level("cold_cellar", 1).Id), ((string)offered["token"]!, (string)offered["missionId"]!));

        // An empty answer has neither reward nor code. Giving up may be repeated with the same
        // token, unlike an ending that pays.
        Assert.Empty(await End(client, begun, stage: 3, isDone: false, isGivenUp: true));
        Assert.Empty(await End(client, begun, stage: 3, isDone: false, isGivenUp: true));
        Assert.Empty((await client.Profile())["resolutions"]!.AsObject());
    }

    /// <summary>With the door come tries, and their price doesn't climb.</summary>
    [Fact]
    public async Task An_open_dungeon_is_not_opened_again_unless_it_has_only_just_opened()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        // Plenty of crystals, so that no refusal below can come from the price.
        client.Ask(static context => { context.Player.Purse.AddCrystals(100_000); return 0; });
        async Task<int?> Unlock(string dungeon) =>
            (int?)(await client.Act("DUNGEONS.UNLOCK", new JsonObject { ["dungeon_id"] = DungeonsDataStorage.Instance.GetById(dungeon)!.Id }))["code"];
        Assert.Equal(ServerErrorCode.SeqDesync, await Unlock("cold_cellar"));
        Assert.Null(await Unlock("root_maze"));
        Assert.Equal(ServerErrorCode.SeqDesync, await Unlock("root_maze"));

        // The button was pressed a moment before midnight, and the game has paid.
        DungeonData next = DungeonsDataStorage.Instance.GetById("silent_larder")!;
        // This lands twenty seconds past midnight: the larder has just opened by itself, yet the
        // unlock is still accepted.
        server.Clock.Advance(TimeSpan.FromHours(12) + TimeSpan.FromSeconds(20));
        Assert.Null(await Unlock(next.Id));
        // The heroes have lined up before the door of the one that has closed.
        Assert.Null((await Start(client, "cold_cellar", 1))["code"]);
        // An hour later the leniency is over in both directions: the open door can't be bought,
        // and the closed one lets nobody in.
        server.Clock.Advance(TimeSpan.FromHours(1));
        Assert.Equal(ServerErrorCode.SeqDesync, await Unlock(next.Id));
        Assert.Equal(ErrorCode.DungeonClosed, (int)(await Start(client, "cold_cellar", 1))["code"]!);
    }

    [Fact]
    public async Task Crystals_buy_attempts_and_open_doors_for_a_day()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        GameWorld world = server.Server.World;
        world.Transact(() => { world.Player(client.PlayerId).Purse.AddCrystals(1000); return 0; });
        // The answer isn't looked at here; a failed purchase would show in the sum of attempts
        // below.
        await client.Act("DUNGEONS.BUY.ATTEMPT");
        await client.Act("DUNGEONS.UNLOCK", new JsonObject { ["dungeon_id"] = "root_maze" });
        JsonObject list = await client.Act("DUNGEONS.LIST");
        // Two attempts of the day, one bought and two that came with the door make five. The one
        // purchase has raised the price from 20 to 30.
        Assert.Equal((2 + 1 + 2, 30), ((int)list["attempts"]!, (int)list["buy_attempts_price"]!));
        Assert.Null((await Start(client, "root_maze", 1))["code"]);
        server.Clock.Advance(TimeSpan.FromDays(2));
        using TestClient back = await TestClient.LogIn(server, client.Identity);
        Assert.Equal(ErrorCode.DungeonClosed, (int)(await Start(back, "root_maze", 1))["code"]!);
        // Four attempts were left after the start above, but they aren't carried over: the new day
        // has its own two, at the first price.
        list = await back.Act("DUNGEONS.LIST");
        Assert.Equal((2, 20), ((int)list["attempts"]!, (int)list["buy_attempts_price"]!));
    }
}
