using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer.Tests;

/// <summary>What waits for the player, for a price or for patience. The clock begins on a Monday at noon.</summary>
public class OfferTests
{
    static void Win(TestClient client, params string[] missions) => client.Ask(context =>
    {
        foreach (string mission in missions) context.Player.Campaign.Missions[FixedIds.Of(mission)] = new() { [0] = true };
        return true;
    });

    static void Sleep(TestServer server, double hours) => server.Clock.Advance(TimeSpan.FromHours(hours));

    static async Task<JsonObject[]> Fetch(TestClient client) =>
        [.. (await client.Act("OFFER.FETCH"))["offers"]!.AsArray().Select(static offer => offer!.AsObject())];
    static async Task<string> Names(TestClient client) => string.Join(' ', (await Fetch(client)).Select(static offer => (string)offer["db_id"]!).Order());
    static Task<JsonObject> Buy(TestClient client, string offer) => client.Act("OFFER.BUY", new() { ["offer_id"] = offer, ["vrek_name"] = offer });

    [Fact]
    public async Task An_offer_comes_after_its_mission_is_sold_once_and_goes()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        Assert.Empty(await Fetch(client));
        Assert.Equal(ErrorCode.OfferIsGone, (int)(await Buy(client, "second_breakfast"))["code"]!);

        Win(client, "mission_6", "mission_8");
        JsonObject offer = (await Fetch(client)).Single(static offer => (string)offer["db_id"]! == "second_breakfast");
        Assert.Equal(("2026-01-07T12:00:00.000Z", 2, 25, true),
            ((string)offer["end"]!, (int)offer["price"]!["type"]!, (int)offer["price"]!["amount"]!, (bool)offer["login_show"]!));
        // What it shows is what the balance knows, and what is given.
        Assert.All(offer["slots"]!.AsArray(), static slot => Assert.NotNull(LootsDataStorage.Instance.GetById((string)slot!["loot_id"]!)));

        client.Ask(static context => context.Player.Purse.Crystals = 24);
        Assert.Equal(ServerErrorCode.SeqDesync, (int)(await Buy(client, "second_breakfast"))["code"]!);
        client.Ask(static context => context.Player.Purse.Crystals = 100);
        Assert.Equal(3, (await Buy(client, "second_breakfast"))["materials"]!.AsArray().Count);
        Assert.Equal(75, client.Ask(static context => context.Player.Purse.Crystals));
        Assert.Equal(ErrorCode.OfferIsGone, (int)(await Buy(client, "second_breakfast"))["code"]!);
        Assert.Equal("spare_buttons", await Names(client));
        Sleep(server, 24);
        Assert.Equal("", await Names(client));
    }

    [Fact]
    public async Task Some_offers_come_again_and_take_turns()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        Win(client, "mission_16", "mission_45");
        async Task<string> Legend() => (string)(await Fetch(client)).Single(static offer => (string)offer["db_id"]! == "old_legends")["slots"]![0]!["loot_id"]!;
        Assert.Equal("soul_ragga_x80", await Legend());
        Sleep(server, 24 * 4);
        client.Ask(static context => context.Player.Purse.Gold = 20000);
        Assert.Equal("friday_pot old_legends", await Names(client));
        await Buy(client, "friday_pot");
        Assert.Equal("old_legends", await Names(client));
        Sleep(server, 24 * 7);
        Assert.Equal("friday_pot", await Names(client));
        Sleep(server, 24 * 17);
        Assert.Equal("soul_noon_x80", await Legend());
    }

    [Fact]
    public async Task Chests_wait_for_their_time_and_say_when_it_comes()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        Task<JsonObject> Open(string action, string chest) => client.Act(action, new() { ["lootbox_id"] = FixedIds.Of(chest) });
        static string When(JsonObject reply) => $"{reply["code"]} {reply["lootbox"]?["view_time"]}";

        // Not in the first minutes of a new player, who has enough to look at.
        Assert.Equal($"{ErrorCode.ChestWaits} 2026-01-05T12:45:00.000Z", When(await Open("AD.VIDEO.WATCHED", "wooden_chest")));
        Sleep(server, 4);
        JsonObject first = await Open("AD.VIDEO.WATCHED", "wooden_chest");
        Assert.NotNull(first["reward"]);
        Assert.Equal(" 2026-01-05T20:00:00.000Z", When(first));
        Assert.Equal($"{ErrorCode.ChestWaits} 2026-01-05T20:00:00.000Z", When(await Open("AD.VIDEO.WATCHED", "wooden_chest")));
        Assert.Equal("2026-01-05T20:00:00.000Z", (string)(await client.Profile())["ad_lootboxes"]![0]!["view_time"]!);
        Assert.Equal(ErrorCode.NotUnderstood, (int)(await Open("AD.VIDEO.WATCHED", "titans_chest"))["code"]!);

        // An errand costs as many steps as its chest says, whatever the client has counted.
        Assert.NotNull((await Open("AD.UNCONDITIONAL.REWARD", "wooden_chest"))["reward"]);
        Assert.Equal($"{ErrorCode.ChestWaits} 2026-01-06T00:00:00.000Z", When(await Open("AD.UNCONDITIONAL.REWARD", "iron_chest")));
        Sleep(server, 8);
        Assert.Equal($"{ErrorCode.ChestWaits} 2026-01-06T04:00:00.000Z", When(await Open("AD.UNCONDITIONAL.REWARD", "silver_chest")));
        Assert.NotNull((await Open("AD.UNCONDITIONAL.REWARD", "iron_chest"))["reward"]);
        Assert.Equal(ErrorCode.NotUnderstood, (int)(await Open("AD.UNCONDITIONAL.REWARD", "titans_chest"))["code"]!);
        Assert.NotNull((await Open("AD.VIDEO.WATCHED", "wooden_chest"))["reward"]);
    }
}
