using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer.Tests;

public class ScoutTests
{
    /// <summary>A member of the guild who has been at the first twelve places.</summary>
    static async Task<TestClient> Enter(TestServer server, string? guild = "wet_boots")
    {
        TestClient client = await TestClient.LogIn(server);
        client.Ask(context =>
        {
            for (int number = 1; number <= 12; number++)
                context.Player.Campaign.Missions[MissionsDataStorage.Instance.Records.First(mission => mission.GetMissionNumber() == number).Id] = [];
            if (guild is not null) GuildActions.Join(context, context.World.Guilds.All[guild]);
            context.Player.Purse.AddCrystals(1000);
            return 0;
        });
        return client;
    }

    static async Task<JsonObject[]> List(TestClient client, string action = "SCOUT.LIST") =>
        [.. (await client.Act(action))["missions"]!.AsArray().Select(static find => find!.AsObject())];
    static JsonObject Find(JsonObject find) => new() { ["mission_id"] = (string)find["id"]! };

    static Task<JsonObject> Start(TestClient client, JsonObject find) =>
        client.Act("SCOUT.MISSION.START", new JsonObject { ["mission_id"] = (string)find["id"]!, ["units_check"] = new JsonObject() });

    /// <summary>One attempt that takes so much of all health.</summary>
    static async Task<JsonObject> Fight(TestClient client, JsonObject find, float percent)
    {
        JsonObject begun = await Start(client, find);
        return begun.ContainsKey("code") ? begun : await End(client, find, begun, percent);
    }

    static Task<JsonObject> End(TestClient client, JsonObject find, JsonObject begun, float percent)
    {
        MissionHp enemies = new();
        if (begun["squads"] is not JsonObject hurt || !enemies.Init(hurt))
            enemies.Init(ScoutMissionsDataStorage.Instance.GetById((string)find["reference_id"]!)!);
        enemies.Wound(enemies.CalculateTotalMaxHp() * percent / 100 + 1);
        return client.Act("SCOUT.MISSION.END", new JsonObject
        {
            ["mission_id"] = (string)find["id"]!, ["token"] = (string)begun["token"]!,
            ["squads"] = enemies.ToJson(), ["result"] = "defeat", ["damage"] = percent, ["stage"] = 1,
        });
    }

    [Fact]
    public async Task A_find_stays_hurt_is_paid_for_from_the_second_fight_on_and_leaves_its_things_to_who_beats_it()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await Enter(server);
        JsonObject[] finds = await List(client);
        Assert.Equal(3, finds.Length);
        Assert.Equal(3, finds.Select(static find => (string)find["spawn_id"]!).Distinct().Count());
        Assert.Equal(finds.Select(static find => (string)find["id"]!), (await List(client)).Select(static find => (string)find["id"]!));

        int Crystals() => client.Ask(static context => context.Player.Purse.Crystals);
        int before = Crystals();
        // A fight that ended with its game doesn't count.
        await Start(client, finds[2]);
        await client.Profile();
        Assert.Empty(await Fight(client, finds[2], 40));
        Assert.Equal(before, Crystals());
        JsonObject info = await client.Act("SCOUT.MISSION.INFO", Find(finds[2]));
        Assert.Equal(40, (float)info["damage"]!, 0.1f);

        await Start(client, finds[2]);
        Assert.Equal(before - GameData.Instance.Scout.GetAttemptPrice(0), Crystals());
        // Broken off; the same player begins anew at once, and what was begun before counts no more.
        JsonObject reward = (await Fight(client, finds[2], 60))["reward"]!.AsObject();
        Assert.True((int)reward["gold"]! >= ScoutMissionsDataStorage.Instance.GetById((string)finds[2]["reference_id"]!)!.Gold);
        Assert.Equal(ErrorCode.FindCompleted, (int)(await client.Act("SCOUT.MISSION.INFO", Find(finds[2])))["code"]!);
        Assert.Equal(ErrorCode.FindBeaten, (int)(await client.Act("SCOUT.MISSION.START.PRECHECK", Find(finds[2])))["code"]!);
        Assert.Equal(2, (await List(client)).Length);
    }

    [Fact]
    public async Task Scouts_do_not_find_the_same_everywhere()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await Enter(server);
        for (int day = 0; day < 8; day++)
        {
            // There are two kinds where the player has been, and three places.
            Assert.Equal(2, Kinds(await List(client)));
            // Whoever looks for somebody to help finds each of them once in the list.
            Assert.Equal(2, Kinds(await List(client, "SCOUT.SHARED.LIST")));
            server.Clock.Advance(TimeSpan.FromDays(1));
        }
        static int Kinds(JsonObject[] finds) => finds.Select(static find => (string)find["reference_id"]!).Distinct().Count();
    }

    [Fact]
    public async Task What_is_shared_others_of_the_guild_fight_one_at_a_time_and_its_finder_hears_of_it_by_letter()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient finder = await Enter(server), friend = await Enter(server), stranger = await Enter(server, "spare_chairs");
        JsonObject find = (await List(finder))[^1];
        Assert.Equal(ErrorCode.FindGone, (int)(await friend.Act("SCOUT.MISSION.INFO", Find(find)))["code"]!);
        Assert.Empty(await finder.Act("SCOUT.SHARE", Find(find)));
        Assert.Contains(await List(friend, "SCOUT.SHARED.LIST"), shared => (string)shared["id"]! == (string)find["id"]!);
        Assert.DoesNotContain(await List(finder, "SCOUT.SHARED.LIST"), shared => (string)shared["id"]! == (string)find["id"]!);
        Assert.Equal(ErrorCode.FindGone, (int)(await Start(stranger, find))["code"]!);

        JsonObject begun = await Start(friend, find);
        Assert.Equal(ErrorCode.FindTaken, (int)(await finder.Act("SCOUT.MISSION.START.PRECHECK", Find(find)))["code"]!);
        string name = friend.Ask(context => context.People.Find(friend.PlayerId)!.Name!);
        Assert.Equal(name, (string?)(await finder.Act("SCOUT.MISSION.INFO", Find(find)))["fighter"]);
        server.Clock.Advance(TimeSpan.FromMinutes(6));
        await Start(finder, find);
        Assert.Equal(ErrorCode.FindFightTooLate, (int)(await End(friend, find, begun, 100))["code"]!);
        server.Clock.Advance(TimeSpan.FromMinutes(6));

        Assert.NotNull((await Fight(friend, find, 100))["reward"]);
        // The fight that came too late has cost the friend no try.
        Assert.Equal(1, friend.Ask(static context => context.Player.Scouts.Helps.Count));
        Letter letter = Assert.Single(finder.Ask(static context => context.Letters.Of(context.Player.Id, context.Now)),
            static letter => letter.ReferenceId == "mail_scout_reward");
        Assert.Equal(((string)find["reference_id"]!, name), ((string)letter.Meta!["mission_id"]!, (string)letter.Meta["player_name"]!));
    }

    [Fact]
    public async Task No_fight_leaves_a_find_stronger_than_it_was_or_out_of_reach()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await Enter(server);
        JsonObject find = (await List(client))[0];
        Assert.Empty(await Fight(client, find, 40));
        JsonObject begun = await Start(client, find), squads = begun["squads"]!.DeepClone().AsObject();
        squads["stage"] = squads["stages"]!.AsArray().Count;
        foreach (JsonNode? squad in squads["stages"]!.AsArray().SelectMany(static stage => stage!["squads"]!.AsArray())) squad!["hero_hp"] = 1e30;
        Assert.Empty(await client.Act("SCOUT.MISSION.END",
            new JsonObject { ["mission_id"] = (string)find["id"]!, ["token"] = (string)begun["token"]!, ["squads"] = squads }));
        Assert.Equal(40, (float)(await client.Act("SCOUT.MISSION.INFO", Find(find)))["damage"]!, 0.1f);
        Assert.NotNull((await Fight(client, find, 60))["reward"]);
    }

    [Fact]
    public async Task Neighbours_ask_for_help_each_day_and_help_by_the_clock_whoever_looks()
    {
        await using TestServer watched = await TestServer.Start(), quiet = await TestServer.Start();
        using TestClient watcher = await Enter(watched), sleeper = await Enter(quiet);
        JsonObject[] asked = await List(watcher, "SCOUT.SHARED.LIST");
        Assert.Equal(2, asked.Select(static find => (string)find["owner_name"]!).Distinct().Count());
        Assert.All(asked, static find => Assert.InRange((float)find["damage"]!, 19, 99));

        double[] before = [.. asked.Select(static find => (double)find["damage"]!)];
        for (int hour = 0; hour < 10; hour++)
        {
            watched.Clock.Advance(TimeSpan.FromHours(1));
            await List(watcher, "SCOUT.SHARED.LIST");
        }
        quiet.Clock.Advance(TimeSpan.FromHours(10));
        static string[] Told(JsonObject[] finds) => [.. finds.Select(static find => $"{find["id"]} {(double)find["damage"]!:0.0}")];
        JsonObject[] later = await List(watcher, "SCOUT.SHARED.LIST");
        Assert.Equal(Told(later), Told(await List(sleeper, "SCOUT.SHARED.LIST")));
        Assert.NotEqual(before, later.Select(static find => (double)find["damage"]!));
    }

    [Fact]
    public async Task Whoever_tells_the_guild_and_goes_home_hears_of_its_victory_when_the_hunt_is_long_over()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await Enter(server);
        JsonObject find = (await List(client))[^1];
        await Fight(client, find, 85);
        await client.Act("SCOUT.SHARE", Find(find));
        server.Clock.Advance(TimeSpan.FromDays(10));
        client.Ask(static context => { context.CatchUp(); return 0; });
        Assert.Contains(client.Ask(static context => context.Letters.Of(context.Player.Id, context.Now)),
            static letter => letter.ReferenceId == "mail_scout_reward");
    }

    [Fact]
    public async Task Without_a_guild_there_are_no_scouts()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await Enter(server, guild: null);
        Assert.Empty(await List(client));
        Assert.Empty(await List(client, "SCOUT.SHARED.LIST"));
    }
}
