using System.Diagnostics;
using System.Net;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer.Tests;

public class BooksTests
{
    static JsonObject Mission(MissionData mission, string? result = null)
    {
        JsonObject payload = new() { ["mission_id"] = mission.Id, ["difficulty"] = 0 };
        if (result is not null) (payload["result"], payload["stage"]) = (result, 1);
        return payload;
    }

    [Fact]
    public async Task A_won_mission_brings_its_reward_once_and_opens_the_next()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        MissionData first = MissionWays.FirstMission()!, second = first.GetNextMissionData()!;
        JsonObject before = await client.Profile();

        Assert.True((await client.Act("MAP.MISSION.START", Mission(second))).ContainsKey("code"));
        Assert.True((await client.Act("MAP.MISSION.END", Mission(second, "victory"))).ContainsKey("code"));
        Assert.Empty(await client.Act("MAP.MISSION.START", Mission(first)));
        JsonObject reward = (await client.Act("MAP.MISSION.END", Mission(first, "victory")))["reward"]!.AsObject();
        Assert.True((await client.Act("MAP.MISSION.END", Mission(first, "victory"))).ContainsKey("code"));
        Assert.Empty(await client.Act("MAP.MISSION.START", Mission(second)));

        JsonObject after = await client.Profile();
        int gold = first.GetDefaultGoldReward(MissionDifficulty.Normal);
        Assert.True(gold > 0);
        Assert.Equal((int)before["gold"]! + (int)reward["gold"]! + gold, (int)after["gold"]!);
        Assert.Equal(reward["equipment"]!.AsArray().Count, after["inventory"]!["equipment"]!.AsArray().Count);
        Assert.Equal(first.Id, (string)after["missions"]![0]!["id"]!);
    }

    [Fact]
    public async Task What_the_player_cannot_pay_changes_nothing()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        JsonObject before = await client.Profile();
        string hero = (string)before["units"]![0]!["id"]!;
        JsonObject refused = await client.Act("UNIT.AWARD.LEVEL", new JsonObject { ["unitUUID"] = hero, ["howMuch"] = 20 });
        Assert.Equal(ServerErrorCode.SeqDesync, (int)refused["code"]!);
        Assert.Equal(before.ToJsonString(), (await client.Profile()).ToJsonString());
    }

    [Fact]
    public async Task A_hero_wears_one_item_in_a_slot()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        string[] heroes = [.. (await client.Profile())["units"]!.AsArray().Select(hero => (string)hero!["id"]!)];
        (string a, string b, EquipmentData axe, EquipmentData hat) = (heroes[0], heroes[1], EquipmentOf(EquipmentType.Weapon), EquipmentOf(EquipmentType.Head));
        string[] items = server.Server.World.Transact(() =>
        {
            ItemsState owned = server.Server.World.Player(client.PlayerId).Items;
            foreach (EquipmentData data in (EquipmentData[])[axe, axe, hat]) owned.Add(NewItem.Make(data, new Random(1)));
            return owned.Equipment.Keys.ToArray();
        });
        async Task<string> Worn() => string.Join(' ', (await client.Profile())["inventory"]!["equipment"]!.AsArray()
            .Select(item => item!["unit_id"] is { } hero ? ((string)hero! == a ? "a" : "b") : "-"));
        Task<JsonObject> Set(string hero, int item) => client.Act("EQUIP.SET", new() { ["unit_id"] = hero, ["equip_id"] = items[item] });
        Task<JsonObject> Swap(int ofA, int ofB) =>
            client.Act("EQUIP.SWAP", new() { ["unit_id_a"] = a, ["equip_id_a"] = items[ofA], ["unit_id_b"] = b, ["equip_id_b"] = items[ofB] });

        await Set(a, 0);
        await Set(a, 2);
        Assert.Equal("a - a", await Worn());
        await Set(a, 1);
        Assert.Equal("- a a", await Worn());
        await Set(b, 0);
        Assert.Equal(ServerErrorCode.SeqDesync, (int)(await Swap(0, 1))["code"]!);
        Assert.Equal(ServerErrorCode.SeqDesync, (int)(await Swap(2, 0))["code"]!);
        Assert.Empty(await Swap(1, 0));
        Assert.Equal("a b a", await Worn());
        await client.Act("EQUIP.UNSET", new() { ["equip_id"] = items[2] });
        Assert.Equal("a b -", await Worn());
    }

    static EquipmentData EquipmentOf(EquipmentType type) => EquipmentDataStorage.Instance.Records.First(item => item.Type == type);

    [Fact]
    public async Task A_tutorial_stage_counts_with_its_actions_or_not_at_all()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        JsonObject Stage(JsonObject? victory) => new()
        {
            ["group"] = "start_n",
            ["actions"] = victory is null ? null
                : new JsonArray(new JsonObject { ["meta"] = new JsonObject { ["token"] = client.Token }, ["type"] = "MAP.MISSION.END", ["payload"] = victory }),
        };
        async Task<int> Stages() => (int)(await client.Profile())["tutorial"]!["start_n"]!;
        MissionData mission = MissionWays.FirstMission()!;

        Assert.True((await client.Act("TUTORIAL.STAGE", Stage(Mission(mission, "draw")))).ContainsKey("code"));
        Assert.Equal(0, await Stages());
        Assert.NotNull((await client.Act("TUTORIAL.STAGE", Stage(Mission(mission, "victory"))))["response"]![0]!["reward"]);
        Assert.Equal(1, await Stages());
        // Only the first battle begins without the server's leave, in a lesson or not.
        mission = mission.GetNextMissionData()!;
        Assert.True((await client.Act("TUTORIAL.STAGE", Stage(Mission(mission, "victory")))).ContainsKey("code"));
        Assert.Empty((await client.Act("TUTORIAL.STAGE", Stage(null)))["response"]!.AsArray());
        Assert.Equal(2, await Stages());
        // Whoever goes on alone needs no lessons any more.
        for (; mission.GetMissionNumber() <= 4; mission = mission.GetNextMissionData()!)
        {
            Assert.Equal(2, await Stages());
            await client.Act("MAP.MISSION.START", Mission(mission, null));
            await client.Act("MAP.MISSION.END", Mission(mission, "victory"));
        }
        Assert.Equal(12, await Stages());
    }

    [Fact]
    public async Task A_folder_that_is_emptied_while_people_play_costs_them_nothing()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        string name = server.Server.Settings.ServerId;
        Directory.Delete(server.Folder, recursive: true);
        using TestClient later = await TestClient.LogIn(server);
        await server.Close();
        await server.Open();
        // Games keep their identities under this name.
        Assert.Equal(name, server.Server.Settings.ServerId);
        foreach (TestClient player in (TestClient[])[client, later])
        {
            using TestClient again = await TestClient.LogIn(server, player.Identity);
            Assert.Equal(player.PlayerId, again.PlayerId);
        }
    }

    [Theory, Slow]
    [InlineData("damaged")]
    [InlineData("empty")]
    public async Task A_file_that_cannot_be_used_is_kept_aside_and_its_copy_goes_on(string fault)
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        await server.Restart();
        Assert.Null(server.Server.Replacement);
        await server.Close();
        string file = Path.Combine(server.Folder, "players.db");
        File.WriteAllBytes(file, new byte[fault == "empty" ? 0 : 9000]);
        long length = new FileInfo(file).Length;
        await server.Open();
        Assert.NotNull(server.Server.Replacement!.Age);
        using TestClient again = await TestClient.LogIn(server, client.Identity);
        Assert.Equal(client.PlayerId, again.PlayerId);
        Assert.Equal(length, new FileInfo(file + ".1.aside").Length);

        // Nothing is left that could go on.
        await server.Close();
        foreach (string lost in (string[])[file, file + ".copy"]) File.WriteAllBytes(lost, new byte[fault == "empty" ? 0 : 9000]);
        await server.Open();
        Assert.Equal(new Replacement(null), server.Server.Replacement);
        using TestClient anew = await TestClient.LogIn(server, client.Identity);
        Assert.NotEqual(client.PlayerId, anew.PlayerId);
    }

    [Fact]
    public void A_file_that_cannot_be_opened_just_now_is_left_alone()
    {
        string folder = Directory.CreateTempSubdirectory("server").FullName;
        Directory.CreateDirectory(Path.Combine(folder, "players.db"));
        Assert.Throws<SqliteException>(() => Database.Open(Path.Combine(folder, "players.db")));
        Assert.Equal(["players.db"], Directory.EnumerateFileSystemEntries(folder).Select(Path.GetFileName));
        Directory.Delete(folder, true);
    }

    /// <summary>The limit is another library's: here it shows when that changes.</summary>
    [Fact]
    public void A_folder_is_too_deep_as_soon_as_its_file_cannot_be_opened()
    {
        string top = Directory.CreateTempSubdirectory("server").FullName, folder = top;
        while (Database.FileIn(folder).Length < 390) folder = Path.Combine(folder, new string('a', 99));
        folder = Path.Combine(folder, new string('b', 504 - Database.FileIn(folder).Length - 1));
        Directory.CreateDirectory(folder);
        Directory.CreateDirectory(folder + "b");
        Assert.Equal((false, true), (Database.IsTooDeep(folder), Database.IsTooDeep(folder + "b")));
        Database.Open(Database.FileIn(folder)).Dispose();
        Assert.Throws<SqliteException>(() => Database.Open(Database.FileIn(folder + "b")));
        Directory.Delete(top, true);
    }

    [Fact, Slow]
    public async Task A_second_game_on_this_machine_plays_on_the_first_ones_server()
    {
        string folder = Directory.CreateTempSubdirectory("server").FullName;
        using (ServerProcess first = await ServerProcess.Start(folder))
        using (ServerProcess second = await ServerProcess.Start(folder)) Assert.Equal(first.Address, second.Address);
        using (ServerProcess next = await ServerProcess.Start(folder)) Assert.NotEmpty(next.Address);
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// A variable or a file that is meant for another server, or watches of files that other programs have used up, would lock the player out.
    /// </summary>
    [Fact, Slow]
    public async Task Only_its_own_settings_reach_the_server()
    {
        string folder = Directory.CreateTempSubdirectory("server").FullName;
        File.WriteAllText(Path.Combine(folder, "appsettings.json"), """{ "Kestrel": { "Endpoints": { "Http": { "Url": "http://127.0.0.1:1" } } } }""");
        ProcessStartInfo program = new("dotnet", [typeof(ServerProcess).Assembly.Location])
        {
            Environment =
            {
                ["Kestrel__Endpoints__Https__Url"] = "https://127.0.0.1:1", ["ASPNETCORE_URLS"] = "ftp://nowhere", ["DOTNET_CONTENTROOT"] = "/nowhere",
                ["ASPNETCORE_HOSTINGSTARTUPASSEMBLIES"] = "Nobody",
            },
        };
        using (ServerProcess process = await ServerProcess.Start(program, folder))
        {
            using HttpClient line = new();
            // It lets in nobody without the pass of its own folder, but it answers.
            Assert.Equal(HttpStatusCode.Unauthorized, (await line.GetAsync($"{process.Address}/status/time")).StatusCode);
            if (OperatingSystem.IsLinux())
                Assert.DoesNotContain(Directory.EnumerateFiles($"/proc/{process.Id}/fd"),
                    static handle => new FileInfo(handle).LinkTarget?.Contains("inotify", StringComparison.Ordinal) == true);
        }
        Directory.Delete(folder, true);
    }

    /// <summary>The real program, killed in the middle of its writing, again and again.</summary>
    [Fact, Slow]
    public async Task A_killed_process_loses_nothing_that_it_answered()
    {
        string folder = Directory.CreateTempSubdirectory("server").FullName;
        ServerSettings settings = ServerSettings.LoadOrCreate(folder);
        string token = "", identity = "";
        int answered = 0;
        for (int round = 0; round < 3; round++)
        {
            using ServerProcess process = await ServerProcess.Start(folder);
            LineClient client = new(process.Address, settings);
            (token, identity) = await client.LogIn(identity);
            int stored = await client.CountBadges();
            Assert.InRange(stored, answered, answered + 1);
            answered = stored;
            // Killed in the middle of its work, however slow the machine is.
            Task? kill = null;
            while (await client.AddBadge($"badge {round} {answered}"))
                if (++answered == stored + 5) kill = Task.Run(async () =>
                {
                    await Task.Delay(20);
                    process.Kill();
                });
            Assert.NotNull(kill);
            await kill;
        }
        Assert.True(answered > 10);
        Directory.Delete(folder, true);
    }
}
