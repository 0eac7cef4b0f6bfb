using System.IO.Compression;
using System.Text.Json.Nodes;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer.Tests;

public class LineTests
{
    static JsonObject Name(string name) => new() { ["player_name"] = name };

    [Fact]
    public async Task A_repeated_request_is_applied_once_and_answered_again()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        JsonObject before = await client.Profile();
        string hero = (string)before["units"]![0]!["id"]!;
        JsonObject levelUp = new() { ["unitUUID"] = hero, ["howMuch"] = 1 };

        JsonObject first = await client.Send(0, "UNIT.AWARD.LEVEL", (JsonObject)levelUp.DeepClone());
        JsonObject again = await client.Send(0, "UNIT.AWARD.LEVEL", (JsonObject)levelUp.DeepClone());
        Assert.False(first.ContainsKey("code"));
        Assert.Equal(first.ToJsonString(), again.ToJsonString());

        await server.Restart();
        Assert.Equal(first.ToJsonString(), (await client.Send(0, "UNIT.AWARD.LEVEL", (JsonObject)levelUp.DeepClone())).ToJsonString());
        // The same number with another content is no repetition, and a number ahead of its turn has no place.
        Assert.Equal(ServerErrorCode.SeqDesync, (int)(await client.Send(0, "PROFILE.RENAME", Name("Thief")))["code"]!);
        Assert.Equal(ServerErrorCode.SeqDesync, (int)(await client.Send(7, "PROFILE.RENAME", Name("Thief")))["code"]!);

        JsonObject after = await client.Profile();
        Assert.Equal((int)before["units"]![0]!["level"]! + 1, (int)after["units"]![0]!["level"]!);
        Assert.Equal((int)first["gold_sync"]!, (int)after["gold"]!);
    }

    /// <summary>Whoever has recorded calls could play them again, because the numbers began anew with each look at the profile.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("&lite=1")]
    public async Task A_recorded_call_is_never_applied_again(string more)
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        int crystals = client.Ask(static context => { context.Player.Purse.AddCrystals(1000); return context.Player.Purse.Crystals; });
        for (int i = 0; i < 3; i++) await client.Act("PROFILE.RENAME", Name($"Ada {i}"));
        int left = client.Ask(static context => context.Player.Purse.Crystals);
        Assert.True(left < crystals);
        await client.Get($"/profile?token={client.Token}{more}");
        for (int i = 0; i < 3; i++) await client.Send(i, "PROFILE.RENAME", Name($"Ada {i}"));
        Assert.Equal((left, "Ada 2"), client.Ask(static context => (context.Player.Purse.Crystals, context.Player.Account.Name)));
        // The player's own game knows nothing of all that.
        Assert.False((await client.Act("NOTIFICATIONS.LIST")).ContainsKey("code"));
    }

    [Fact]
    public async Task Nobody_gets_in_with_what_belongs_to_another()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient one = await TestClient.LogIn(server);
        using TestClient other = await TestClient.LogIn(server);
        string hero = (string)(await one.Profile())["units"]![0]!["id"]!;

        Assert.Equal(ServerErrorCode.SeqDesync, (int)(await other.Act("UNIT.AWARD.LEVEL", new JsonObject { ["unitUUID"] = hero, ["howMuch"] = 1 }))["code"]!);
        Assert.Equal(ServerErrorCode.SeqDesync, (int)(await other.Send(1, "PROFILE.RENAME", Name("X"), new string('A', 64)))["code"]!);
        Assert.Equal(ErrorCode.UnknownIdentity, (int)(await one.Post("/auth/guest", new JsonObject { ["id"] = "guessed" }))["code"]!);
        Assert.Equal(ServerErrorCode.UnknownToken, (int)(await one.Get("/profile?token=guessed"))["code"]!);
    }

    [Fact]
    public async Task The_latest_reports_of_failures_are_kept_and_none_is_long()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        for (int i = 0; i <= Reports.MostKept; i++) await client.Post("/error", new JsonObject { ["number"] = i });
        await client.Post("/error", new JsonObject { ["much"] = new string('x', 2 * Reports.Longest) });

        List<Report> reports = Reports.Read(server.Folder);
        Assert.Equal(Reports.MostKept, reports.Count);
        Assert.Equal("""{"number":2}""", reports[0].Words);
        Assert.Equal(Reports.Longest, reports[^1].Words.Length);
    }

    [Fact]
    public async Task The_same_account_from_a_second_client_ends_the_first_session()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient first = await TestClient.LogIn(server);
        using TestClient second = await TestClient.LogIn(server, first.Identity);
        Assert.Equal(ServerErrorCode.InvalidToken, (int)(await first.Act("NOTIFICATIONS.LIST"))["code"]!);
        Assert.Equal(ServerErrorCode.InvalidToken, (int)(await first.Get($"/profile?token={first.Token}&lite=1"))["code"]!);
        Assert.False((await second.Act("NOTIFICATIONS.LIST")).ContainsKey("code"));
    }

    [Fact, Slow]
    public async Task A_game_that_was_open_for_days_goes_on_where_it_was()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        server.Clock.Advance(TimeSpan.FromDays(80));
        Assert.False((await client.Get($"/status/time?token={client.Token}")).ContainsKey("code"));
        Assert.False((await client.Act("NOTIFICATIONS.LIST")).ContainsKey("code"));
    }

    [Fact]
    public async Task The_balance_and_the_texts_arrive_as_the_server_uses_them()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        JsonObject export = await client.Get($"/export?token={client.Token}&client=1");
        string version = $"{export["version"]}-{export["revision"]}";
        string balance = Unpack(await client.Download($"{export["static"]}/{version}.json.zip"));
        Assert.Equal((int)export["revision"]!, (int)JsonNode.Parse(balance)!["meta"]!["revision"]!);
        Assert.False((await client.Profile("&hash=" + Core.Helper.CalculateMD5(balance))).ContainsKey("code"));
        Assert.Equal(ErrorCode.OtherBalance, (int)(await client.Profile("&hash=" + Core.Helper.CalculateMD5(balance + " ")))["code"]!);
        string texts = Unpack(await client.Download($"{export["static"]}/texts_en-{version}.json.zip"));
        Assert.True(Core.TextsFile.Parse(texts, "texts").Count > 20);
        // A game that was open when the server got new rules learns of them by its next action.
        await client.Act("NOTIFICATIONS.LIST");
        Assert.Equal(version, $"{client.Rules?["version"]}-{client.Rules?["revision"]}");
    }

    /// <summary>Until the game was closed it had got the texts with the mistake again, however often "Reconnect" was pressed.</summary>
    [Fact]
    public async Task Who_has_mended_the_texts_gets_them_from_the_same_server()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        JsonObject export = await client.Get($"/export?token={client.Token}&client=1");
        string address = $"{export["static"]}/texts_en-{export["version"]}-{export["revision"]}.json.zip", usual = ContentFolder.Root;
        DirectoryInfo folder = Directory.CreateTempSubdirectory("content");
        try
        {
            ContentFolder.Root = folder.FullName;
            string file = Path.Combine(folder.CreateSubdirectory("texts").FullName, "en.json");
            foreach (string text in (string[])["[{} {}]", "[{}, {}]"])
            {
                File.WriteAllText(file, text);
                Assert.Equal(text, Unpack(await client.Download(address)));
            }
        }
        finally
        {
            ContentFolder.Root = usual;
            folder.Delete(recursive: true);
        }
    }

    static string Unpack(byte[] file) => new StreamReader(new ZLibStream(new MemoryStream(file), CompressionMode.Decompress)).ReadToEnd();

    [Fact, Slow]
    public async Task Damaged_requests_get_a_code_and_change_nothing()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        string before = (await client.Profile()).ToJsonString();
        Random dice = new(1);
        Core.Log.Least = Core.LogLevel.Error;
        string[] types =
        [
            "PROFILE.RENAME", "PROFILE.AVATAR", "PROFILE.TITLE", "ARMY.UPDATE", "MAP.MISSION.START",
            "MAP.MISSION.END", "UNIT.AWARD.LEVEL", "TUTORIAL.STAGE", "NO.SUCH", "NOTIFICATIONS.CREATE"
        ];
        string[] values =
        [
            "-1", "1e99", "null", "{}", "[[]]", "\"\\u0007\"", "\"\\ud800\"", "{\"\\ud800\":1}",
            "true", "2147483648", "[{\"army_id\":9}]", "\"" + new string('a', 5000) + "\""
        ];
        string[] keys = ["player_name", "avatar_id", "armies", "mission_id", "difficulty", "result", "unitUUID", "howMuch", "group", "actions", "ids", "type"];
        for (int i = 0; i < 2000; i++)
        {
            string payload = string.Join(',', keys.Select(key => $"\"{key}\":{values[dice.Next(values.Length)]}"));
            string body = $"{{\"meta\":{{\"token\":\"{client.Token}\"}},\"type\":\"{types[dice.Next(types.Length)]}\",\"payload\":{{{payload}}}}}";
            if (dice.Next(4) == 0) body = body[..dice.Next(body.Length)];
            using HttpResponseMessage response = await client.SendRaw(body, server.Server.World.Store.ReadSequence(client.PlayerId));
            JsonObject reply = JsonNode.Parse(await response.Content.ReadAsStringAsync())!.AsObject();
            Assert.True((int)response.StatusCode is >= 400 and < 500 && reply.ContainsKey("code"),
                $"{body[..Math.Min(300, body.Length)]} → {(int)response.StatusCode} {reply}");
        }
        Core.Log.Least = Core.LogLevel.Info;
        Assert.Equal(before, (await client.Profile()).ToJsonString());
        Assert.True(new DirectoryInfo(server.Folder).EnumerateFiles().Sum(file => file.Length) < 8 << 20);
    }

    [Theory]
    [InlineData("/auth/guest", "[]")]
    [InlineData("/auth/guest", "{\"id\": 5}")]
    [InlineData("/auth/guest", "{\"id\": \"\\ud800\"}")]
    [InlineData("/auth/guest", null)]
    [InlineData("/no/such/file.json", "{}", ErrorCode.Unanswered)]
    public async Task A_damaged_login_makes_no_account(string path, string? body, int code = ErrorCode.NotUnderstood)
    {
        await using TestServer server = await TestServer.Start();
        using HttpClient line = server.NewLine();
        // The server may hang up on a letter that is far too long before all of it has been sent.
        try
        {
            using HttpResponseMessage response = await line.PostAsync(server.Server.Address + path, new StringContent(body ?? new string('x', 3 << 20)));
            Assert.Equal($"{{\"code\":{code}}}", await response.Content.ReadAsStringAsync());
        }
        catch (HttpRequestException) when (body is null) { }
    }
}
