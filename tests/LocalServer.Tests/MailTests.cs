using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer.Tests;

public class MailTests
{
    static void Win(TestClient client, int missions) => client.Ask(context =>
    {
        foreach (MissionData mission in MissionsDataStorage.Instance.GetData())
            if (mission.GetMissionNumber() <= missions && !context.Player.Campaign.IsCompleted(mission.Id, MissionDifficulty.Normal))
                context.Player.Campaign.Complete(mission, MissionDifficulty.Normal);
        return 0;
    });

    static async Task<JsonObject[]> Open(TestClient client) =>
        [.. (await client.Act("MAIL.LIST", new JsonObject { ["type"] = 0 }))["mail"]!.AsArray().Select(static letter => letter!.AsObject())];

    static string[] Kinds(IEnumerable<JsonObject> letters) => [.. letters.Select(static letter => (string)letter["reference_id"]!)];

    [Fact]
    public async Task Letters_come_once_for_what_happens_and_for_each_day_and_again_after_each_absence()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        Assert.Empty(await Open(client));

        Win(client, 5);
        Assert.Equal(["letter_supper", "letter_welcome"], Kinds(await Open(client)));
        DateTime settled = client.Ask(static context => context.Player.Occasions.LastSeen);
        server.Clock.Advance(TimeSpan.FromSeconds(1));
        Assert.Equal(2, (await Open(client)).Length);
        // Nothing can have come since, so nothing is reckoned anew.
        Assert.Equal(settled, client.Ask(static context => context.Player.Occasions.LastSeen));
        Assert.Equal((2, 2), ((int)(await client.Act("MAIL.COUNT"))["unread"]!, (int)(await client.Act("MAIL.COUNT"))["total"]!));

        // The first evening goes on after midnight.
        server.Clock.Advance(TimeSpan.FromHours(13));
        await client.Profile();
        Assert.Equal(2, (await Open(client)).Length);
        server.Clock.Advance(TimeSpan.FromHours(11));
        await client.Profile();
        Assert.Equal(["letter_second_day", "letter_on_the_road"], Kinds(await Open(client)).Take(2));

        // The player's third day, however long the absence.
        for (int i = 0; i < 2; i++)
        {
            server.Clock.Advance(TimeSpan.FromDays(5));
            client.Token = (string)(await client.Post("/auth/guest", new JsonObject { ["id"] = client.Identity }))["token"]!;
            await client.Profile();
        }
        string[] all = Kinds(await Open(client));
        Assert.Equal((2, 1), (all.Count(static kind => kind == "letter_warm_chair"), all.Count(static kind => kind == "letter_third_day")));

        // What is told about a building waits until it stands again.
        Win(client, 7);
        Assert.DoesNotContain("letter_free_shelf", Kinds(await Open(client)));
        await client.Act("BASE.REPAIR", new JsonObject { ["building"] = "market" });
        Assert.Contains("letter_free_shelf", Kinds(await Open(client)));
    }

    /// <summary>Eight hours west of the server's clock its day ends at four in the afternoon.</summary>
    [Fact]
    public async Task The_letters_of_the_second_day_come_on_the_second_day_by_the_players_clock()
    {
        await using TestServer server = await TestServer.Start();
        server.Clock.SetLocalTimeZone(TimeZoneInfo.CreateCustomTimeZone("far west", TimeSpan.FromHours(-8), null, null));
        server.Clock.Advance(TimeSpan.FromHours(14));
        using TestClient client = await TestClient.LogIn(server);
        // From six to ten in the evening, and again in the morning.
        server.Clock.Advance(TimeSpan.FromHours(4));
        await client.Profile();
        Assert.Empty(await Open(client));
        server.Clock.Advance(TimeSpan.FromHours(10));
        await client.Profile();
        Assert.Equal(["letter_second_day", "letter_on_the_road"], Kinds(await Open(client)));
    }

    /// <summary>The new month's letter is written when the player comes back, like the greeting, but was sent before it. Only the last month is new.</summary>
    [Fact]
    public async Task What_has_come_during_an_absence_lies_in_the_order_of_its_days()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        server.Clock.Advance(TimeSpan.FromDays(60));
        client.Token = (string)(await client.Post("/auth/guest", new JsonObject { ["id"] = client.Identity }))["token"]!;
        await client.Profile();
        JsonObject[] letters = await Open(client);
        Assert.Contains("letter_warm_chair", Kinds(letters));
        Assert.Equal(("mail_monthly_reward", "2026-03-01"), (Kinds(letters)[^1], ((string)letters[^1]["created_at"]!)[..10]));
    }

    [Fact]
    public async Task What_lies_in_a_letter_is_given_once_and_the_letter_goes_with_it()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        string chest = LootboxesDataStorage.Instance.Records.First().Id,
            sword = EquipmentDataStorage.Instance.Records.First().Id, ore = MaterialsDataStorage.Instance.m_Ores[0].Id;
        Gift gift = new() { Gold = 300, Crystals = 7, LootboxId = chest, Materials = { [ore] = 3 }, Equipment = { sword }, Avatars = { "avatar_owl" } };
        client.Ask(context => { context.Letters.Write(context.Player.Id, "mail_welcome_bonus", gift, context.Now); return 0; });
        JsonObject letter = Assert.Single(await Open(client));
        Assert.Equal((300, ore, sword, chest),
            ((int)letter["gold"]!, (string)letter["materials"]![0]!["material_id"]!, (string)letter["equipments"]![0]!, (string)letter["lootbox_id"]!));

        (int gold, int crystals) = client.Ask(static context => (context.Player.Purse.Gold, context.Player.Purse.Crystals));
        JsonObject id = new() { ["mail_id"] = (string)letter["id"]! }, reply = await client.Act("MAIL.REWARD", id.DeepClone().AsObject());
        Assert.Equal(sword, (string)Assert.Single(reply["equipment"]!.AsArray())!["reference_id"]!);
        (int laterGold, int laterCrystals) = client.Ask(static context => (context.Player.Purse.Gold, context.Player.Purse.Crystals));
        // The client adds what the letter has told to what the reply tells.
        Assert.Equal((gold + 300 + (int)reply["lootbox"]!["gold"]!, crystals + 7 + (int)reply["lootbox"]!["crystals"]!), (laterGold, laterCrystals));
        Assert.Contains("avatar_owl", (await client.Profile())["avatars"]!.AsArray().Select(static one => (string)one!));

        Assert.Equal(ErrorCode.NothingInLetter, (int)(await client.Act("MAIL.REWARD", id))["code"]!);
        Assert.Empty(await Open(client));
    }

    [Theory, InlineData("MAIL.REWARD"), InlineData("MAIL.REWARD.ALL")]
    public async Task Keys_that_lie_in_a_letter_go_into_the_chest_of_the_guild(string claim)
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        await client.Act("GUILDS.JOIN", new JsonObject { ["guild_id"] = "spare_chairs" });
        int before = client.Ask(static context => context.Guild!.Keys);
        string key = MaterialsDataStorage.Instance.Records.Single(static material => material.MaterialType == MaterialType.GuildKey).Id;
        Gift keys = new() { Materials = { [key] = 10 } };
        client.Ask(context => { context.Letters.Write(context.Player.Id, "mail_siege_reward", keys, context.Now); return 0; });
        string letter = (string)Assert.Single(await Open(client), static letter => (string)letter["reference_id"]! == "mail_siege_reward")["id"]!;
        await client.Act(claim, new JsonObject { ["mail_id"] = letter });
        Assert.Equal((before + 10, 10), client.Ask(static context => (context.Guild!.Keys, context.Guild.Members[context.Player.Id].Keys)));
    }

    [Fact]
    public async Task A_letter_with_a_star_stays_without_its_gifts()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        client.Ask(static context => { context.Letters.Write(context.Player.Id, "mail_welcome_bonus", new Gift { Gold = 300 }, context.Now); return 0; });
        string letter = (string)Assert.Single(await Open(client))["id"]!;
        foreach (string action in (string[])["MAIL.SAVE", "MAIL.REWARD"]) await client.Act(action, new JsonObject { ["mail_id"] = letter });
        Assert.True((bool)Assert.Single(await Open(client))["rewarded"]!);
        Assert.Equal(ErrorCode.NothingInLetter, (int)(await client.Act("MAIL.REWARD", new JsonObject { ["mail_id"] = letter }))["code"]!);
    }

    [Fact]
    public async Task The_date_of_a_gift_that_waits_only_a_week_is_told_until_its_letter_gets_a_star()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        client.Ask(static context => { context.Letters.Write(context.Player.Id, "mail_boss_reward", new Gift { Gold = 300 }, context.Now); return 0; });
        Task<JsonObject> Count() => client.Act("MAIL.COUNT", new JsonObject { ["type"] = 0 });
        Assert.True((await Count()).ContainsKey("nearest_cat_to_delete"));
        await client.Act("MAIL.SAVE", new JsonObject { ["mail_id"] = (string)Assert.Single(await Open(client))["id"]! });
        Assert.False((await Count()).ContainsKey("nearest_cat_to_delete"));

        // What was won long before is told only now, and its week begins.
        client.Ask(static context =>
        {
            context.Letters.Write(context.Player.Id, "mail_boss_reward", new Gift { Gold = 300 }, context.Now.AddDays(-20));
            return 0;
        });
        Assert.Equal(2, (await Open(client)).Length);
    }

    [Fact]
    public async Task All_is_claimed_at_once_and_whatever_has_words_stays_to_be_read()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        Win(client, 5);
        client.Ask(static context =>
        {
            context.Letters.Write(context.Player.Id, "mail_game_update", new Gift { Gold = 50, Avatars = { "avatar_owl" } }, context.Now);
            foreach (string kind in (string[])["letter_first_laurel", "mail_boss_reward"])
                context.Letters.Write(context.Player.Id, kind, new Gift { Gold = 10 }, context.Now);
            return 0;
        });
        JsonObject[] letters = await Open(client);
        Assert.Equal(["letter_supper", "letter_welcome", "mail_boss_reward", "letter_first_laurel", "mail_game_update"], Kinds(letters));
        // Who marks everything as read hasn't read it.
        await client.Act("MAIL.READ", new JsonObject { ["mail_ids"] = new JsonArray((string)letters.Single(Updates)["id"]!) });
        JsonObject reward = (await client.Act("MAIL.REWARD.ALL"))["reward"]!.AsObject();
        Assert.Equal((1070, 20, "avatar_owl"), ((int)reward["gold"]!, (int)reward["crystals"]!, (string)reward["avatars"]![0]!));
        // The line that came with the first laurel hasn't been seen yet; what a boss leaves says nothing new.
        Assert.Equal(["letter_supper", "letter_welcome", "letter_first_laurel", "mail_game_update"], Kinds(await Open(client)));
        JsonObject update = new() { ["mail_id"] = (string)letters.Single(Updates)["id"]! };
        Assert.Equal(ErrorCode.NothingInLetter, (int)(await client.Act("MAIL.REWARD", update))["code"]!);
        reward = (await client.Act("MAIL.REWARD.ALL"))["reward"]!.AsObject();
        Assert.Equal((0, 0), ((int)reward["gold"]!, (int)reward["crystals"]!));
        static bool Updates(JsonObject letter) => (string)letter["reference_id"]! == "mail_game_update";
    }

    [Fact]
    public async Task A_letter_is_read_kept_and_thrown_away_by_its_owner_alone()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server), stranger = await TestClient.LogIn(server);
        Win(client, 5);
        JsonObject[] letters = await Open(client);
        string supper = (string)letters[0]["id"]!;
        foreach (string action in (string[])["MAIL.READ", "MAIL.DELETE"]) await stranger.Act(action, new JsonObject { ["mail_ids"] = new JsonArray(supper) });
        Assert.Equal(ErrorCode.NothingInLetter, (int)(await stranger.Act("MAIL.REWARD", new JsonObject { ["mail_id"] = (string)letters[1]["id"]! }))["code"]!);
        Assert.Equal([false, false], (await Open(client)).Select(static letter => (bool)letter["readed"]!));

        await client.Act("MAIL.READ", new JsonObject { ["mail_ids"] = new JsonArray(supper) });
        await client.Act("MAIL.SAVE", new JsonObject { ["mail_id"] = supper });
        Assert.Equal(1, (int)(await client.Act("MAIL.COUNT"))["unread"]!);

        // Gifts wait for those who come once a month, and news don't. After a year only the kept letter is there, until it is given back.
        client.Ask(static context => { context.Letters.Write(context.Player.Id, "mail_pvp_place_lost", Gift.Nothing, context.Now); return 0; });
        server.Clock.Advance(TimeSpan.FromDays(40));
        Assert.Equal(["letter_welcome", "letter_supper"],
            client.Ask(static context => context.Letters.Of(context.Player.Id, context.Now)).Select(static letter => letter.ReferenceId).Order().Reverse());
        server.Clock.Advance(TimeSpan.FromDays(326));
        client.Token = (string)(await client.Post("/auth/guest", new JsonObject { ["id"] = client.Identity }))["token"]!;
        await client.Profile();
        string[] left = Kinds(await Open(client));
        Assert.Contains("letter_supper", left);
        Assert.DoesNotContain("letter_welcome", left);
        await client.Act("MAIL.UNSAVE", new JsonObject { ["mail_id"] = supper });
        Assert.DoesNotContain("letter_supper", Kinds(await Open(client)));
    }

    [Fact]
    public async Task A_long_mailbox_comes_page_by_page()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        client.Ask(static context =>
        {
            for (int i = 0; i < 60; i++) context.Letters.Write(context.Player.Id, "letter_supper", Gift.Nothing, context.Now);
            return 0;
        });
        JsonObject[] first = await Open(client);
        JsonArray rest = (await client.Act("MAIL.LIST", new JsonObject { ["type"] = 0, ["seq"] = (int)first[^1]["seq"]! }))["mail"]!.AsArray();
        Assert.Equal(60, first.Concat(rest.Select(static letter => letter!.AsObject())).Select(static letter => (int)letter["seq"]!).Distinct().Count());
    }
}
