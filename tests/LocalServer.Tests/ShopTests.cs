using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer.Tests;

public class ShopTests
{
    [Fact]
    public async Task Everything_costs_what_it_says_and_some_things_come_later()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        Task<JsonObject> Buy(string lot) => client.Act("CASHBOX.BUY", new() { ["lot_id"] = FixedIds.Of(lot) });
        (int Gold, int Crystals, int Stones) Purse() => client.Ask(static context =>
            (context.Player.Purse.Gold, context.Player.Purse.Crystals,
                context.Player.Purse.Amount(MaterialsDataStorage.Instance.GetById(FixedIds.Of("guild_stone")))));

        (int gold, _, int stones) = Purse();
        Assert.Equal(ServerErrorCode.SeqDesync, (int)(await Buy("gold_chest"))["code"]!);
        client.Ask(static context => { context.Player.Purse.Crystals = 230; return true; });
        Assert.Empty(await Buy("gold_pouch"));
        Assert.Empty(await Buy("shop_guild_stone"));
        Assert.Equal((gold + 12000, 130, stones + 1), Purse());
        Assert.True((int)(await Buy("shop_gold_chest"))["gold"]! > 0);

        client.Ask(static context => { context.Player.Purse.Crystals = 1000; return true; });
        Assert.Equal(ServerErrorCode.SeqDesync, (int)(await Buy("shop_silver_chest"))["code"]!);
        Assert.Equal(1000, Purse().Crystals);
    }

    [Fact]
    public async Task A_gift_is_there_once_a_day_and_the_others_take_turns()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        client.Ask(static context => context.Player.Campaign.Missions[FixedIds.Of("mission_6")] = new() { [0] = true });
        async Task<bool> Take(string deal, double hoursAgo = 0) => !(await client.Act("DEALS.BUY", new()
        {
            ["deal_id"] = FixedIds.Of(deal), ["time"] = server.Clock.GetUtcNow().AddHours(-hoursAgo).ToString("O")
        })).ContainsKey("code");
        void Sleep(double hours) => server.Clock.Advance(TimeSpan.FromHours(hours));

        Assert.Equal((true, false), (await Take("deal_breakfast"), await Take("deal_breakfast")));
        Assert.Equal((false, false), (await Take("deal_scroll_day"), await Take("deal_medals")));
        // It is noon. Who was told of today's gift may get it after midnight, but not twice.
        Sleep(13);
        Assert.Equal((true, false), (await Take("deal_dust_day"), await Take("deal_dust_day")));
        Assert.Equal((true, true), (await Take("deal_breakfast"), await Take("deal_scroll_day")));
        Sleep(24);
        Assert.Equal((false, true, false), (await Take("deal_scroll_day"), await Take("deal_ore_day"), await Take("deal_dust_day")));
        // Half past midnight: the everyday gift that was pressed before it is that day's, and today's is still there.
        Sleep(23.5);
        Assert.Equal((true, false), (await Take("deal_breakfast", hoursAgo: 0.75), await Take("deal_breakfast", hoursAgo: 0.75)));
        Assert.Equal((true, false), (await Take("deal_breakfast"), await Take("deal_breakfast")));
    }

    /// <summary>Otherwise the game would show other crystals than the server has, until it is opened again.</summary>
    [Theory]
    [InlineData("PVP.TICKETS", 20)]
    [InlineData("IDLE_GRIND.COLLECT_INSTANT", 24)]
    [InlineData("DUNGEONS.BUY.ATTEMPT", 24)]
    public async Task What_grows_dearer_with_each_time_of_a_day_costs_what_the_button_said_also_when_the_day_ends(string action, int endOfDay)
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        client.Ask(static context => { context.Player.Purse.AddCrystals(5000); return 0; });
        async Task<int> Pay(double secondsAgo)
        {
            int before = client.Ask(static context => context.Player.Purse.Crystals);
            await client.Act(action, new() { ["time"] = server.Clock.GetUtcNow().AddSeconds(-secondsAgo).ToString("O") });
            return before - client.Ask(static context => context.Player.Purse.Crystals);
        }

        int first = await Pay(0), second = await Pay(0);
        Assert.True(second > first);
        server.Clock.Advance(server.Clock.GetUtcNow().Date.AddHours(endOfDay).AddSeconds(3) - server.Clock.GetUtcNow().DateTime);
        Assert.InRange(await Pay(secondsAgo: 5), second, int.MaxValue);
        Assert.Equal((first, second), (await Pay(0), await Pay(0)));
    }

    [Fact]
    public async Task A_code_opens_its_drawer_once()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        Task<JsonObject> Redeem(string code) => client.Act("GESHEFT.GET", new() { ["code"] = code });
        Assert.Equal(1000, (int)(await Redeem(" Supper at Seven "))["reward"]!["gold"]!);
        foreach ((string code, int refusal) in new[]
        {
            ("SUPPERATSEVEN", ErrorCode.CodeIsUsed), ("", ErrorCode.NobodyKnowsCode),
            ("SOUP", ErrorCode.NobodyKnowsCode), ("THIRTYHATS", ErrorCode.CodeComesLater)
        })
            Assert.Equal(refusal, (int)(await Redeem(code))["code"]!);
        // Every language's letters give away a word that the shop knows, and all of them open one drawer.
        (string, int)[] letters = [("letter_supper_text", ErrorCode.CodeIsUsed), ("letter_flour_on_the_wall_text", ErrorCode.CodeComesLater)];
        foreach (string file in TextsFile.Shipped)
            foreach ((string letter, int refusal) in letters)
            {
                string word = Regex.Match(TextsFile.Read(file)[letter], "[A-Z]{9,}").Value;
                Assert.Equal((file, letter, refusal), (file, letter, (int)(await Redeem(word))["code"]!));
            }
    }
}
