using System.Net;
using System.Text;
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer.Tests;

/// <summary>Several people play on one server, and one of them wishes the others ill.</summary>
public class HostileTests
{
    static JsonArray Texts(int count, int length) => [.. Enumerable.Range(0, count).Select(i => (JsonNode)$"{i}".PadRight(length, 'x'))];

    static long SizeOf(TestServer server, string table) =>
        (long)server.Server.World.Database.Scalar($"select coalesce(sum(length({(table == "answers" ? "body" : "details")})), 0) from {table}")!;

    [Fact]
    public async Task Nobody_fills_the_disk_with_marks_and_with_answers_that_are_kept()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        Assert.Equal(ErrorCode.NotUnderstood,
            (int)(await client.Act("NOTIFICATIONS.CREATE", new JsonObject { ["ids"] = Texts(200, 4000), ["type"] = "NewHeroes" }))["code"]!);
        foreach (string kind in (string[])["NewHeroes", "NewSouls", "NewAvatars", "NewEquipment"])
            for (int i = 0; i < 3; i++)
                Assert.Null((await client.Act("NOTIFICATIONS.CREATE", new JsonObject { ["ids"] = Texts(900, 36 + i), ["type"] = kind }))["code"]);
        JsonObject last = [];
        for (int i = 0; i < 70; i++) last = await client.Act("NOTIFICATIONS.LIST");
        Assert.InRange(SizeOf(server, "answers"), last.ToJsonString().Length, 2 << 20);
        // The latest one is there, however large it is: nobody asks for an older one again.
        Assert.Equal(last.ToJsonString(), (await client.Send(client.Sequence - 1, "NOTIFICATIONS.LIST", null)).ToJsonString());
    }

    /// <summary>The fight itself counts; only what nobody can have done is not remembered.</summary>
    [Fact]
    public async Task A_fight_is_remembered_in_some_pages_and_not_in_a_library()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        client.Ask(static context => context.Player.Arena.Fight = new ArenaFight("fight", context.World.Neighbours.Ids.First(), null));
        JsonObject told = await client.Act("PVP.BATTLE.END",
            new JsonObject { ["battle_id"] = "fight", ["result"] = "defeat", ["details"] = new JsonObject { ["stages"] = Texts(200, 4000) } });
        Assert.Null(told["code"]);
        Assert.Equal((1, 0L), (client.Ask(static context => FightHistory.Of(context.Database, context.Player.Id)).Count, SizeOf(server, "arena_fights")));
    }

    [Fact]
    public async Task A_lesson_holds_no_more_calls_than_anybody_could_make_in_it()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        JsonObject Stage(int calls) => new()
        {
            ["group"] = TutorialActions.Start,
            ["actions"] = new JsonArray(
                [.. Enumerable.Range(0, calls).Select(_ => (JsonNode)new JsonObject { ["meta"] = new JsonObject(), ["type"] = "NOTIFICATIONS.LIST" })]),
        };
        Assert.Equal(ErrorCode.NotUnderstood, (int)(await client.Act("TUTORIAL.STAGE", Stage(1000)))["code"]!);
        Assert.Equal(30, (await client.Act("TUTORIAL.STAGE", Stage(30)))["response"]!.AsArray().Count);
    }

    [Fact]
    public async Task People_talk_in_languages_that_there_are()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        Task<JsonObject> Say(string language) =>
            client.Post($"/chat/CommonMessage?token={client.Token}", new JsonObject { ["message"] = "Hello", ["lang"] = language });
        foreach (GameLanguage language in Localization.Languages) Assert.Null((await Say($"common-{Localization.GetLocaleKey(language)}"))["code"]);
        Assert.Equal(ErrorCode.NotUnderstood, (int)(await Say("common-en1"))["code"]!);
    }

    [Fact]
    public async Task Nobody_moves_in_a_hundred_times_an_hour_and_whoever_lives_here_comes_home()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        JsonObject reply = [];
        for (int i = 0; i < 100; i++) reply = await client.Post("/auth/guest", []);
        Assert.Equal(ErrorCode.NotUnderstood, (int?)reply["code"]);
        using TestClient home = await TestClient.LogIn(server, client.Identity);
        Assert.Equal(client.PlayerId, home.PlayerId);
        server.Clock.Advance(TimeSpan.FromHours(1));
        Assert.Null((await client.Post("/auth/guest", []))["code"]);
    }

    /// <summary>A name of another machine may lead here as well, and then the browser takes the page that it shows for a part of this server.</summary>
    [Theory]
    [InlineData("127.0.0.1", null, true)]
    [InlineData("localhost", null, true)]
    [InlineData("[::1]", null, true)]
    [InlineData("pages.example", null, false)]
    [InlineData("127.0.0.1.pages.example", null, false)]
    [InlineData("127.0.0.1", "http://pages.example", false)]
    [InlineData("127.0.0.1", "null", false)]
    [InlineData("127.0.0.1", "http://127.0.0.1:1", false)]
    public async Task Web_pages_stay_outside(string host, string? origin, bool isServed)
    {
        await using TestServer server = await TestServer.Start();
        using HttpClient line = server.NewLine();
        Uri address = new(server.Server.Address);
        using HttpRequestMessage request = new(System.Net.Http.HttpMethod.Post, server.Server.Address + "/auth/guest")
        {
            Content = new StringContent("{}", Encoding.UTF8, "text/plain")
        };
        request.Headers.Host = $"{host}:{address.Port}";
        if (origin is not null) request.Headers.Add("Origin", origin);
        using HttpResponseMessage response = await line.SendAsync(request);
        Assert.Equal(isServed ? HttpStatusCode.OK : HttpStatusCode.Forbidden, response.StatusCode);
        // In its turn: the server may be rehearsing the newcomer's start, of which nothing stays.
        GameWorld world = server.Server.World;
        Assert.Equal(isServed ? 1L : 0L, world.Transact(() => world.Database.Scalar("select count(*) from players")));
    }

    [Theory]
    [InlineData("Suri Moor 2", true, true)]
    [InlineData("Zoë 李小龍", true, true)]
    [InlineData("Moor & Sons!", false, true)]
    [InlineData("ไปเที่ยว", false, true)]
    [InlineData("Su\u200bri", false, false)]
    [InlineData("\u202eiruS", false, false)]
    [InlineData("\u3164", false, false)]
    [InlineData("Su\u200ari", false, false)]
    [InlineData("S\u0301\u0301\u0301\u0301", false, false)]
    [InlineData("A name of 21 letters.", false, false)]
    public async Task Names_are_made_of_what_others_can_see(string name, bool isForPlayers, bool isForGuilds)
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        client.Ask(static context => { context.Player.Purse.AddGold(100_000); context.Player.Purse.AddCrystals(1000); return 0; });
        JsonObject renamed = await client.Act("PROFILE.RENAME", new JsonObject { ["player_name"] = name });
        Assert.Equal(isForPlayers ? null : ErrorCode.WrongName, (int?)renamed["code"]);
        JsonObject founded = await client.Act("GUILDS.CREATE", new JsonObject
        {
            ["name"] = name, ["description"] = "Soup first.", ["country_id"] = CountriesDataStorage.Instance.DefaultCountry!.Id,
            ["avatar_id"] = GuildIconsDataStorage.Instance.DefaultIcon!.Id,
            ["required_level"] = 1, ["privacy"] = 0, ["time_zone"] = 1,
        });
        Assert.Equal(isForGuilds ? null : ErrorCode.WrongGuildName, (int?)founded["code"]);
    }

    [Fact]
    public async Task Whoever_has_an_old_name_or_motto_keeps_it()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        const string old = "a\u200bb";
        string guild = client.Ask(static context =>
        {
            context.Player.Purse.AddCrystals(1000);
            context.Player.Account.Name = old;
            Guild guild = context.World.Guilds.All["wet_boots"];
            GuildActions.Join(context, guild);
            guild.Members[context.Player.Id].Role = GuildRole.Owner;
            return (guild.Motto = old, guild.Id).Id;
        });
        Assert.Null((await client.Act("PROFILE.RENAME", new JsonObject { ["player_name"] = old }))["code"]);
        Assert.Null((await client.Act("GUILDS.EDIT",
            new JsonObject { ["guild_id"] = guild, ["description"] = old, ["privacy"] = 0, ["required_level"] = 3, ["time_zone"] = 0 }))["code"]);
    }

    [Fact]
    public async Task The_richest_sells_ore_too()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        client.Ask(static context =>
        {
            foreach (MaterialData ore in MaterialsDataStorage.Instance.m_Ores) context.Player.Purse.AddToStack(ore, 2_000_000_000);
            return 0;
        });
        Assert.Null((await client.Act("MARKET.SELL.ORE"))["code"]);
        Assert.Equal(int.MaxValue, client.Ask(static context => context.Player.Purse.Gold));
    }

    /// <summary>Whoever can open the file can hold it, and the game's own server would never start.</summary>
    [Fact]
    public async Task Nobody_else_on_the_machine_holds_the_servers_lock()
    {
        if (OperatingSystem.IsWindows()) return;
        await using TestServer server = new();
        string file = Path.Combine(server.Folder, "lock");
        File.WriteAllText(file, "");
        File.SetUnixFileMode(file, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.GroupRead | UnixFileMode.OtherRead);
        await server.Open();
        Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
    }
}
