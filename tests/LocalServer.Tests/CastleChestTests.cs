using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer.Tests;

/// <summary>What a victory leaves behind: a chest that thaws in the castle, and now and then a little more at once.</summary>
public class CastleChestTests
{
    /// <summary>Everything before it was won long ago.</summary>
    static async Task<JsonObject> Win(TestClient client, int number, MissionDifficulty difficulty = MissionDifficulty.Normal)
    {
        JsonObject Mission() => new() { ["mission_id"] = FixedIds.Of($"mission_{number}"), ["difficulty"] = (int)difficulty };
        client.Ask(context =>
        {
            for (int before = 1; before < 45; before++) context.Player.Campaign.Missions.TryAdd(FixedIds.Of($"mission_{before}"), new() { [0] = true });
            if (number > 1) context.Player.Campaign.Missions[FixedIds.Of($"mission_{number - 1}")][(int)difficulty] = true;
            return context.Player.Campaign.Missions.Remove(FixedIds.Of($"mission_{number}"));
        });
        await client.Act("MAP.MISSION.START", Mission());
        JsonObject end = Mission();
        (end["result"], end["stage"]) = ("victory", 1);
        JsonObject reply = await client.Act("MAP.MISSION.END", end);
        Assert.NotNull(reply["reward"]);
        return reply;
    }

    static Task<JsonObject> Act(TestClient client, string action, string id, int? crystals = null)
    {
        JsonObject payload = new() { ["id"] = id };
        if (crystals is not null) payload["crystals"] = crystals;
        return client.Act(action, payload);
    }

    static async Task<JsonArray?> Told(TestClient client) => (await client.Profile())["lootboxes"]?.AsArray();

    [Fact]
    public async Task The_first_chest_comes_for_sure_and_with_four_of_them_no_other()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        Assert.Null((await Win(client, 4))["lootbox"]);
        Assert.Null(await Told(client));
        Assert.Equal(("frosty_chest", 0), ((string)(await Win(client, 5))["lootbox"]!["reference_id"]!, (int)(await Told(client))!.Single()!["slot"]!));

        // Sooner or later all places are taken, each by one.
        for (int i = 0; i < 200; i++) await Win(client, 6 + i % 30);
        JsonArray chests = (await Told(client))!;
        Assert.Equal([0, 1, 2, 3], chests.Select(static chest => (int)chest!["slot"]!).Order());
        client.Ask(static context => context.Player.CastleChests.Chests.RemoveAll(static chest => chest.Slot != 2));
        Assert.Equal((string)chests.Single(static chest => (int)chest!["slot"]! == 2)!["id"]!, (string)(await Told(client))!.Single()!["id"]!);
    }

    [Fact]
    public async Task Chests_thaw_by_themselves_one_after_the_other_and_haste_costs_what_is_left()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        client.Ask(static context =>
        {
            context.Player.Purse.Crystals = 100;
            foreach (string kind in new[] { "frosty_chest", "frozen_chest", "icebound_chest" })
                context.Player.CastleChests.Chests.Add(new() { Id = kind, Lootbox = kind, Slot = context.Player.CastleChests.Found++ });
            return true;
        });
        int Crystals() => client.Ask(static context => context.Player.Purse.Crystals);
        async Task<string> Ends() => string.Join(' ', (await Told(client))!.Select(static chest => ((string?)chest!["open_end_time"])?[11..16] ?? "-"));

        Assert.Equal("12:30 - -", await Ends());
        foreach ((string chest, int crystals) in new[] { ("nobody's", 0), ("frosty_chest", 0), ("frosty_chest", 2), ("icebound_chest", 23) })
            Assert.Equal(ServerErrorCode.SeqDesync, (int)(await Act(client, "LOOTBOXES.OPEN", chest, crystals))["code"]!);
        Assert.True((await Act(client, "LOOTBOXES.OPEN", "icebound_chest", 25)).ContainsKey("code"));
        Assert.Equal(100, Crystals());
        int inside = (int)(await Act(client, "LOOTBOXES.OPEN", "icebound_chest", 24))["reward"]!["crystals"]!;
        Assert.Equal(100 - 24 + inside, Crystals());

        // While nobody looks, the next one begins in the moment in which the first is ready.
        server.Clock.Advance(TimeSpan.FromMinutes(45));
        Assert.Equal("12:30 14:30", await Ends());
        // The last minutes were paid for, and the call came late: it is taken all the same.
        Assert.NotEmpty((await Act(client, "LOOTBOXES.OPEN", "frosty_chest", 1))["reward"]!["materials"]!.AsArray());
        Assert.Equal(100 - 25 + inside, Crystals());
        Assert.True((await Act(client, "LOOTBOXES.OPEN", "frosty_chest", 0)).ContainsKey("code"));

        // One that comes when all others are ready begins then, and not when they were.
        server.Clock.Advance(TimeSpan.FromHours(5));
        await client.Profile();
        Assert.NotNull(client.Ask(static context =>
        {
            for (int mission = 0; mission < 100; mission++)
                if (context.Player.CastleChests.Draw(MissionsDataStorage.Instance.Records.First(), MissionDifficulty.VeryHard, context.Dice, context.Now)
                    is { } chest)
                    return chest.OpenEnd > context.Now ? chest : null;
            return null;
        }));
    }

    [Fact]
    public async Task A_token_is_good_once()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        async Task<string> Earn()
        {
            for (int i = 0; i < 300; i++)
                if ((string?)(await Win(client, 6 + i % 30))["ad_token"] is { } earned) return earned;
            throw new InvalidOperationException("no victory brings a token");
        }
        string token = await Earn();
        Task<JsonObject> Claim(string with) => client.Act("AD.VIDEO.MISSION.WATCHED", new() { ["ad_token"] = with });
        Assert.True((await Claim("another")).ContainsKey("code"));
        Assert.Single((await Claim(token))["reward"]!["materials"]!.AsArray());
        Assert.True((await Claim(token)).ContainsKey("code"));

        // Whoever closes the game before exchanging the token finds the same in the bags.
        token = await Earn();
        int Materials() => client.Ask(static context => context.Player.Purse.Materials.Values.Sum());
        int before = Materials();
        await client.Profile();
        int after = Materials();
        Assert.True(after > before);
        await client.Profile();
        Assert.Equal((after, true), (Materials(), (await Claim(token)).ContainsKey("code")));
    }
}
