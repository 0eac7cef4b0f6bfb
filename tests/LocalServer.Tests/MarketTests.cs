using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer.Tests;

/// <summary>What the castle's buildings sell and dig.</summary>
public class MarketTests
{
    [Fact]
    public async Task Goods_stay_until_they_are_asked_for_again_and_are_sold_once()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        client.Ask(static context => { context.Player.Purse.AddGold(1_000_000); context.Player.Purse.AddCrystals(10_000); return true; });
        (int, int) Purse() => client.Ask(static context => (context.Player.Purse.Gold, context.Player.Purse.Crystals));
        static string Things(JsonObject reply) => reply["items"]!.ToJsonString();

        // Nobody pays to lose the gift of the day.
        Assert.Equal(0, (int)(await client.Act("MARKET.LOTS"))["items"]![0]!["gold"]!);
        JsonObject first = await client.Act("MARKET.REFRESH");
        Assert.Equal(10, first["items"]!.AsArray().Count);
        Assert.Equal("2026-01-05T18:00:00.000Z", (string)first["market_refresh_time"]!);
        Assert.Equal(Things(first), Things(await client.Act("MARKET.LOTS")));
        // Beginners pay less for a stone than they soon will, and read it.
        Assert.Equal((5000, true), ((int)first["items"]![7]!["gold"]!, (bool)first["items"]![7]!["sale"]!));
        // The gift of the day, then everything else for what it says.
        Assert.Equal(0, (int)first["items"]![0]!["gold"]!);
        foreach (JsonNode? lot in first["items"]!.AsArray())
        {
            if (MaterialsDataStorage.Instance.GetById((string?)lot!["price_material_id"]) is { } money)
                client.Ask(context => context.Player.Purse.Materials[money.Id] = (int)lot["price_material_amount"]!);
            (int gold, int crystals) = Purse();
            JsonObject slot = new() { ["slot"] = (int)lot["slot"]! };
            JsonObject reply = await client.Act("MARKET.BUY", slot);
            int inside = (int?)reply["lootbox"]?["gold"] ?? 0, shining = (int?)reply["lootbox"]?["crystals"] ?? 0;
            Assert.Equal((gold - (int)lot["gold"]! + inside, crystals - (int)lot["crystals"]! + shining), Purse());
            Assert.Equal(lot["equipment_id"] is not null, reply.ContainsKey("equipment"));
            Assert.Equal(ErrorCode.GoodsChanged, (int)(await client.Act("MARKET.BUY", (JsonObject)slot.DeepClone()))["code"]!);
        }
        Assert.All((await client.Act("MARKET.LOTS"))["items"]!.AsArray(), static lot => Assert.False((bool)lot!["available"]!));
        string seen = (string)first["items"]![1]!["id"]!;

        // Other goods cost what the step says that the client was told, and bring no second gift.
        (int before, _) = Purse();
        JsonObject renewed = await client.Act("MARKET.REFRESH");
        Assert.Equal((before - GameData.Instance.Market.GetRefreshPrice(1)!.m_Amount, 2), (Purse().Item1, (int)renewed["market_refresh_step"]!));
        Assert.True((int)renewed["items"]![0]!["gold"]! > 0);
        // Whoever still sees the old ones doesn't pay for what has come to their place.
        (int, int) rich = Purse();
        Assert.Equal(ErrorCode.GoodsChanged, (int)(await client.Act("MARKET.BUY", new() { ["slot"] = 1, ["id"] = seen }))["code"]!);
        Assert.Equal(rich, Purse());
        server.Clock.Advance(TimeSpan.FromHours(13));
        JsonObject tomorrow = await client.Act("MARKET.LOTS");
        Assert.Equal((0, 0), ((int)tomorrow["market_refresh_step"]!, (int)tomorrow["items"]![0]!["gold"]!));
    }

    /// <summary>And whoever pays for new ones gets others, however few heroes there are.</summary>
    [Fact]
    public async Task The_soul_market_has_the_souls_of_the_squad()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        client.Ask(static context => { context.Player.Purse.AddCrystals(1000); return true; });
        string?[] squad = client.Ask(static context => context.Player.Armies.Armies[0].OrderBy(static squad => squad.Index)
            .Select(squad => UnitsDataStorage.Instance.GetById(context.Player.Heroes.Owned[squad.HeroId].UnitId)!.SoulData!.Id).ToArray());
        string?[] souls = [.. (await client.Act("SOUL.MARKET.LOTS"))["items"]!.AsArray().Select(static lot => (string?)lot!["material_id"])];
        Assert.Equal(squad, souls[..squad.Length]);
        for (int renewal = 0; renewal < 4; renewal++)
        {
            Assert.Equal(5, souls.Distinct().Count());
            Assert.All(souls, static soul => Assert.Equal(MaterialType.Soul, MaterialsDataStorage.Instance.GetById(soul)!.MaterialType));
            string?[] before = souls;
            souls = [.. (await client.Act("SOUL.MARKET.REFRESH"))["items"]!.AsArray().Select(static lot => (string?)lot!["material_id"])];
            Assert.Empty(souls.Intersect(before));
        }
        // New ones come, and the player fights with another squad before looking at them.
        server.Clock.Advance(TimeSpan.FromHours(13));
        SquadState last = client.Ask(static context =>
        {
            context.Player.Campaign.Complete(MissionsDataStorage.Instance.GetById(GameData.Instance.SoulMarket.RequiredMission)!, MissionDifficulty.Normal);
            return context.Player.Armies.Armies[0].MaxBy(static squad => squad.Index)!;
        });
        await client.Act("ARMY.UPDATE", new()
        {
            ["armies"] = new JsonArray(new JsonObject
            {
                ["army_id"] = 0, ["army"] = new JsonArray(new JsonObject { ["hero_id"] = last.HeroId, ["squad_index"] = 0 }),
            }),
        });
        Assert.Equal(squad[0], (string?)(await client.Act("SOUL.MARKET.LOTS"))["items"]![0]!["material_id"]);
    }

    [Fact]
    public async Task The_mine_digs_until_its_store_is_full_and_keeps_a_begun_tick()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        Assert.Equal(ServerErrorCode.SeqDesync, (int)(await client.Act("MINE.UPGRADE"))["code"]!);
        client.Ask(static context => context.Player.Castle.Repaired.Add("mine"));
        Assert.Equal("2026-01-05T12:00:00.000Z", (string)(await client.Act("MINE.UPGRADE"))["produce_ts"]!);
        MineLevelData level = GameData.Instance.Mine.GetMineLevelData(1)!;
        async Task<(int, string)> Collect() => await client.Act("MINE.REWARD") is var reply ? ((int)reply["crystals"]!, (string)reply["produce_ts"]!) : default;

        server.Clock.Advance(TimeSpan.FromSeconds(level.ProduceTime * 2.5));
        Assert.Equal((2 * level.GemsPerTick, Wire.Time(new DateTime(2026, 1, 5, 12, 0, 0).AddSeconds(2 * level.ProduceTime))), await Collect());
        Assert.Equal(0, (await Collect()).Item1);
        server.Clock.Advance(TimeSpan.FromDays(3));
        Assert.Equal((level.GemsStorageCapacity, Wire.Time(server.Clock.GetUtcNow().UtcDateTime)), await Collect());
    }
}
