/*
 * Plays the tower through the server's actions: floors and their gifts, energy, the rules for
 * squads and the change of season. Each test starts its own server and uses Enter to put a player
 * on the wanted floor without fighting. It then sends start, end, lost or claim actions and checks
 * the replies. A start hands out a token, and the end or loss of that fight has to bring it back.
 * Expected amounts are worked out from the game's tables rather than written down.
 */
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer.Tests;

public class TowerTests
{
    static TowerData Rules => GameData.Instance.Tower;

    /// <summary>
    /// Floors count from 1 but Order from 0, so floor 5 has Order 4. A fight and a gift can share
    /// an Order, and isGift chooses between them.
    /// </summary>
    static TowerStageData Stage(int floor, bool isGift = false) =>
        TowerStagesDataStorage.Instance.Records.First(stage => stage.Order == floor - 1 && stage.IsBonusStage() == isGift);

    /// <summary>A player who may enter, so many floors above the ground.</summary>
    static async Task<TestClient> Enter(TestServer server, int floors = 0)
    {
        TestClient client = await TestClient.LogIn(server);
        // Completes the floors straight in the player's books, which leaves the energy full. With
        // floors: 4, floors 1 to 4 are done and 5 is the next to fight.
        client.Ask(context =>
        {
            context.Player.Account.Level = Rules.AvailableFromLevel;
            for (int floor = 1; floor <= floors; floor++) context.Player.Tower.Complete(Stage(floor));
            return 0;
        });
        return client;
    }

    static Task<JsonObject> Start(TestClient client, TowerStageData stage, JsonObject? units = null) =>
        client.Act("THE_TOWER.MISSION.START", new JsonObject { ["tower_stage_id"] = stage.Id, ["units_check"] = units ?? [] });

    static Task<JsonObject> TakeGift(TestClient client, TowerStageData stage) =>
        client.Act("THE_TOWER.CLAIM.REWARD", new JsonObject { ["tower_stage_id"] = stage.Id });

    static async Task<JsonObject> Win(TestClient client, TowerStageData stage) =>
        await client.Act("THE_TOWER.MISSION.END", new JsonObject { ["token"] = (string)(await Start(client, stage))["token"]! });

    /// <summary>
    /// The cast throws when there is no "code", so this also proves that the action was refused.
    /// </summary>
    static int Code(JsonObject reply) => (int)reply["code"]!;

    [Fact]
    public async Task Each_floor_opens_the_next_and_a_gift_is_taken_once()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await Enter(server, floors: 4);
        // Floor 5 is still to be won, so 6 is one too far. The code is the same as for a floor
        // lost to a new season.
        Assert.Equal(ErrorCode.FightOfPastSeason, Code(await Start(client, Stage(6))));
        Assert.NotNull((await Win(client, Stage(5)))["reward"]!["gold"]);
        // The other door of the floor has opened with it.
        Assert.Equal([Stage(5, isGift: true).Id], client.Ask(static context => context.Player.Tower.Open));
        JsonObject taken = await TakeGift(client, Stage(5, isGift: true));
        Assert.True((int)taken["reward"]!["gold"]! >= Stage(5, isGift: true).PermanentLootbox!.GoldMin);
        // Both the fight and the gift cost energy. The clock stands still, so none comes back in
        // between.
        Assert.Equal(Rules.MaxEnergy - Stage(5).EnergyCost - Stage(5, isGift: true).EnergyCost, (int)taken["the_tower"]!["tower_energy"]!);
        // This code isn't kept for wrong numbers: a gift already taken and, below, an unknown
        // token get it too.
        Assert.Equal(ServerErrorCode.SeqDesync, Code(await TakeGift(client, Stage(5, isGift: true))));
        // Refused at the top of this test, floor 6 opens through the victory on 5.
        Assert.Null((await Win(client, Stage(6)))["code"]);
        Assert.Equal(ServerErrorCode.SeqDesync, Code(await client.Act("THE_TOWER.MISSION.END", new JsonObject { ["token"] = "guessed" })));
    }

    /// <summary>Lost, or the window was closed in the middle of it. Somebody who has bought energy has more than there is room for.</summary>
    [Theory, InlineData(false, 0), InlineData(true, 0), InlineData(true, 30)]
    public async Task Only_a_victory_costs_energy(bool isLost, int bought)
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await Enter(server, floors: 4);
        client.Ask(context =>
        {
            // Goes past the maximum without being cut: 30 bought on a full store gives MaxEnergy +
            // 30.
            context.Player.Tower.ChangeEnergy(bought, context.Now);
            return 0;
        });
        JsonObject begun = await Start(client, Stage(5));
        // The start takes the cost at once; a fight that isn't won has to give it back.
        Assert.Equal(Rules.MaxEnergy + bought - Stage(5).EnergyCost, (int)begun["the_tower"]!["tower_energy"]!);
        // The loss is told twice with the same token, and the second telling must not pay the
        // energy back again. When isLost is false the loop is skipped, and the next Profile has to
        // return the cost.
        for (int told = 0; isLost && told < 2; told++)
        {
            JsonObject lost = await client.Act("THE_TOWER.MISSION.LOST", new JsonObject { ["token"] = (string)begun["token"]! });
            Assert.Equal(Rules.MaxEnergy + bought, (int)lost["the_tower"]!["tower_energy"]!);
        }
        // Each Profile is a new start of the game. The second shows that the cost comes back once,
        // not at every login.
        for (int start = 0; start < 2; start++)
            Assert.Equal(Rules.MaxEnergy + bought, (int)(await client.Profile())["the_tower"]!["tower_energy"]!);
        // The fight was closed by the loss or by the new login, so its token can't win any more.
        Assert.Equal(ServerErrorCode.SeqDesync, Code(await client.Act("THE_TOWER.MISSION.END", new JsonObject { ["token"] = (string)begun["token"]! })));
    }

    [Fact]
    public async Task Energy_comes_when_the_clock_strikes_and_can_be_bought_while_there_is_room()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await Enter(server);
        Assert.Equal(ErrorCode.TowerEnergyFull, Code(await client.Act("THE_TOWER.BUY_ENERGY")));
        server.Clock.Advance(TimeSpan.FromMinutes(59));
        // At 12:59 the last update is still 12:00: energy goes by the full hour.
        Assert.Equal("2026-01-05T12:00:00.000Z", (string)(await Start(client, Stage(1)))["the_tower"]!["tower_update_energy_ts"]!);
        server.Clock.Advance(TimeSpan.FromMinutes(1));
        // Whatever the start at 12:59 took is back at 13:00, one minute later, so the wait isn't
        // counted from the spending.
        Assert.Equal(Rules.MaxEnergy, client.Ask(static context => context.Player.Tower.EnergyAt(new DateTime(2026, 1, 5, 13, 0, 0, DateTimeKind.Utc))));

        client.Ask(static context =>
        {
            // Leaves exactly 1 energy, and the next line exactly the price of one purchase. The
            // purse must therefore end at 0.
            context.Player.Tower.ChangeEnergy(1 - Rules.MaxEnergy, new DateTime(2026, 1, 5, 13, 0, 0, DateTimeKind.Utc));
            context.Player.Purse.Crystals = Rules.BuyEnergyCost;
            return 0;
        });
        JsonObject refused = await Start(client, Stage(1));
        // A refusal still tells the energy, and it has taken none of it.
        Assert.Equal((ErrorCode.NoEnergyForFight, 1), (Code(refused), (int)refused["the_tower"]!["tower_energy"]!));
        Assert.Equal(1 + Rules.BuyEnergyAmount, (int)(await client.Act("THE_TOWER.BUY_ENERGY"))["the_tower"]!["tower_energy"]!);
        Assert.Equal(0, client.Ask(static context => context.Player.Purse.Crystals));
    }

    [Fact]
    public async Task A_squad_that_breaks_the_rules_of_a_floor_stays_outside()
    {
        await using TestServer server = await TestServer.Start();
        // Order counts from 0, so it is also the number of floors to complete first: with Order 7,
        // floors 1 to 7 are done and this one is next.
        TowerStageData stage = TowerStagesDataStorage.Instance.Records.First(static stage => stage.Conditions.Length > 0);
        TowerStageMissionCondition rule = stage.Conditions[0];
        using TestClient client = await Enter(server, stage.Order);
        UnitData kind = UnitsDataStorage.Instance.Records.First(unit => unit.IsHeroByDefault() && rule.Concerns(unit));
        // One hero more than the rule's m_HeroesAmount, all of a kind the rule concerns: three for
        // an amount of 2.
        string[] heroes = client.Ask(
            context => (string[])[.. Enumerable.Range(0, rule.m_HeroesAmount + 1).Select(_ => context.Player.Heroes.Add(kind.Id, level: 3, rank: 1).Id)]);
        // "3.1" repeats the level 3 and rank 1 the heroes were given above.
        JsonObject units = new(heroes.Select(static hero => KeyValuePair.Create<string, JsonNode?>(hero, "3.1")));
        // Sends a copy, since the squad is needed again below and a node can't belong to two
        // envelopes.
        Assert.Equal(ServerErrorCode.SeqDesync, Code(await Start(client, stage, (JsonObject)units.DeepClone())));
        // With one hero fewer the squad meets the amount exactly and may enter, so it was the
        // number that kept it out.
        units.Remove(heroes[0]);
        Assert.Null((await Start(client, stage, units))["code"]);
    }

    [Fact]
    public async Task A_new_season_begins_at_the_bottom_but_a_fight_of_the_old_one_still_pays()
    {
        await using TestServer server = await TestServer.Start();
        // One minute before the season turns. Set ahead of the login, because this clock refuses
        // to go backwards.
        server.Clock.SetUtcNow(new DateTimeOffset(2026, 1, 14, 23, 59, 0, TimeSpan.Zero));
        using TestClient client = await Enter(server, floors: 8);
        JsonObject begun = await Start(client, Stage(9));
        // Now it is 00:01 on 15 January, with the fight on floor 9 still open.
        server.Clock.Advance(TimeSpan.FromMinutes(2));
        Assert.NotNull((await client.Act("THE_TOWER.MISSION.END", new JsonObject { ["token"] = (string)begun["token"]! }))["reward"]);
        // The floors completed by Enter no longer count, so floor 9 is out of reach again.
        Assert.Equal(ErrorCode.FightOfPastSeason, Code(await Start(client, Stage(9))));
        Assert.Equal(ErrorCode.GiftOfPastSeason, Code(await TakeGift(client, Stage(5, isGift: true))));
        JsonObject told = (await client.Profile())["the_tower"]!.AsObject();
        // Energy is full although the fight was begun in the old season, and the late victory
        // leaves no stage behind in the new one.
        Assert.Equal((Rules.MaxEnergy, 0), ((int)told["tower_energy"]!, told["relevant_stages"]!.AsArray().Count));
    }
}
