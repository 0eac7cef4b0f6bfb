/*
 * Lets two or three clients act on one server and compares what each of them is told about the
 * others: presence, won missions, chat, guild letters, names, keys and sieges. Requests go through
 * Act, Send, Get and Post as a game would make them, while Ask reaches into the player's state on
 * the server to prepare a case or to look at the result. Tests of a player's own guild begin with
 * Found, which has to run before anything touches context.Guild. Time passes by server.Clock, so
 * nobody has to wait for it.
 */
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer.Tests;

/// <summary>Two who play on one server sit side by side and compare what their screens say.</summary>
public class FriendTests
{
    const string Knock = "mail_guild_entry_request";

    static JsonObject Guild(string id) => new() { ["guild_id"] = id };

    /// <summary>The first one leads it, the others have joined.</summary>
    static async Task<string> Found(TestClient leader, params TestClient[] members)
    {
        leader.Ask(static context => { context.Player.Purse.AddGold(100_000); return 0; });
        string id = (string)(await leader.Act("GUILDS.CREATE", new JsonObject
        {
            ["name"] = "Late Lunch", ["description"] = "Soup first.", ["country_id"] = CountriesDataStorage.Instance.DefaultCountry!.Id,
            ["avatar_id"] = GuildIconsDataStorage.Instance.DefaultIcon!.Id, ["required_level"] = 1, ["privacy"] = 0, ["time_zone"] = 1,
        }))["guild"]!["id"]!;
        // A refused entry fails right here, so a test that gets the id back can rely on all
        // members being in.
        foreach (TestClient member in members) Assert.Null((await member.Act("GUILDS.JOIN", Guild(id)))["code"]);
        return id;
    }

    /// <summary>The guild had called somebody present for minutes after the game was closed, and the list of friends hadn't.</summary>
    [Fact]
    public async Task Whoever_has_gone_is_gone_in_every_list()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient one = await TestClient.LogIn(server), other = await TestClient.LogIn(server);
        string guild = await Found(one, other);
        // The steps add up: the other player has been silent for 30 seconds in the first round and
        // for 120 in the second. Requests of the first player must not count as a sign of life
        // from the other.
        foreach ((int seconds, bool isHere) in ((int, bool)[])[(30, true), (90, false)])
        {
            server.Clock.Advance(TimeSpan.FromSeconds(seconds));
            JsonNode member = (await one.Act("GUILDS.MEMBERS", Guild(guild)))["members"]!.AsArray().Single(member => (string)member!["id"]! == other.PlayerId)!,
                friend = (await one.Act("FB.LIST.FRIENDS", new JsonObject { ["ids"] = new JsonArray(other.PlayerId) }))["res"]![0]!;
            // Measured against the server's clock, because that is the one the test moves; the
            // real time would give a wrong distance.
            TimeSpan away = server.Clock.GetUtcNow().UtcDateTime - Helper.ParseDateTime((string)friend["last_online"]!);
            Assert.Equal((isHere, isHere), ((bool)member["online"]!, away.TotalSeconds < Constants.OnlineStatusTimeInSec));
        }
    }

    /// <summary>Friends who wanted to play together had spent their evening apart, because the guest's guild lay ten missions away.</summary>
    [Fact]
    public async Task A_guest_who_has_come_far_at_home_begins_with_what_friends_have_won()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient host = await TestClient.LogIn(server), guest = await TestClient.LogIn(server);
        // The guest claims 25 missions, more than the host ever wins here, so the 12 in the later
        // answers comes from the host's road and not from this number.
        static JsonObject Known() => new() { ["missions"] = 25 };
        host.Ask(context => { context.World.Friends.All.Add(new Friend { Players = { guest.PlayerId } }); return 0; });
        Win(3);
        // Three missions of the host are too few to bring the guest anything, and this empty
        // answer doesn't use up the one time that is granted.
        Assert.Equal(0, (int)(await guest.Act("FRIENDS.ROAD", Known()))["missions"]!);
        // Win starts from the first mission again, so the host now has 12 behind him and not 15.
        Win(12);
        // Read before the gift, so that the gold can be compared with the profile afterwards.
        // Profile also has to come before the calls with number 0 below.
        int gold = (int)(await guest.Profile())["gold"]!;
        // The answer may have got lost. The game reads the profile once more, and counts its calls from 0 again.
        for (int i = 0; i < 2; i++) Assert.Equal(12, (int)(await guest.Send(0, "FRIENDS.ROAD", Known()))["missions"]!);
        JsonObject profile = await guest.Get($"/profile?token={guest.Token}");
        Assert.Null((await guest.Act("QUESTS.LIST"))["code"]);
        // Number 0 was answered twice above, but once the profile has been read and another call
        // has been answered, the same request is refused.
        Assert.Equal(ServerErrorCode.SeqDesync, (int)(await guest.Send(0, "FRIENDS.ROAD", Known()))["code"]!);

        // The gift was asked for twice and still leaves exactly 12 missions, with more than 3000
        // gold on top of what was there.
        Assert.Equal((12, true), (((JsonArray)profile["missions"]!).Count, (int)profile["gold"]! > gold + 3000));
        Assert.Equal(TutorialActions.StagesOfStart, (int)profile["tutorial"]![TutorialActions.Start]!);
        Assert.Contains(guest.Ask(static context => context.Letters.Of(context.Player.Id, context.Now)),
            static letter => letter.ReferenceId == "letter_known_road");
        Assert.Null((await guest.Act("GUILDS.JOIN", Guild("spare_chairs")))["code"]);
        // Once for each castle, and never in one's own.
        foreach (TestClient one in (TestClient[])[guest, host])
            Assert.Equal((int)ServerErrorCode.SeqDesync, (int)(await one.Act("FRIENDS.ROAD", Known()))["code"]!);

        // Follows the chain of missions from the first one: Win(3) completes the first, its
        // successor and the one after that. The count must not go beyond the end of the chain, as
        // the null there is not handled.
        void Win(int count) => host.Ask(context =>
        {
            for (MissionData? mission = MissionWays.FirstMission(); count > 0; count--, mission = mission!.GetNextMissionData())
                context.Player.Campaign.Complete(mission!, MissionDifficulty.Normal);
            return 0;
        });
    }

    /// <summary>One would answer words that the other never heard.</summary>
    [Theory]
    [InlineData("Common")]
    [InlineData("Guild")]
    public async Task Friends_hear_the_same_neighbours_in_different_languages(string place)
    {
        await using TestServer server = await TestServer.Start();
        using TestClient host = await TestClient.LogIn(server), guest = await TestClient.LogIn(server);
        // The entry names no players and is marked for all, so neither id has to be listed as in
        // the test of the road.
        host.Ask(static context => { context.World.Friends.All.Add(new Friend { IsForAll = true }); return 0; });
        foreach (TestClient one in (TestClient[])[host, guest])
        {
            one.Ask(static context => context.Player.Campaign.Missions[FixedIds.Of("mission_8")] = new() { [0] = true });
            await one.Act("GUILDS.JOIN", Guild("spare_chairs"));
            await Hear(one, "Common");
        }
        // Compared once with what is there already, and once more after the guest has written
        // something and a minute has gone by.
        await Compare();
        await guest.Post($"/chat/{place}Message?token={guest.Token}", new JsonObject { ["message"] = "¿Qué es el jefe?", ["lang"] = "common-es" });
        server.Clock.Advance(TimeSpan.FromMinutes(1));
        await Compare();

        async Task Compare()
        {
            // Host and guest read the same place, each in a language of their own; Hear chooses it
            // by comparing the client with the host.
            JsonNode[] vietnamese = await Hear(host, place), spanish = await Hear(guest, place);
            Assert.NotEmpty(vietnamese);
            // Number and sender id must agree line by line before the texts are paired. Zip stops
            // at the shorter list, so without this a missing line at the end would go unnoticed.
            Assert.Equal(vietnamese.Select(static line => ((long)line["mseq"]!, (string)line["subcid"]!)),
                spanish.Select(static line => ((long)line["mseq"]!, (string)line["subcid"]!)));
            // A neighbour's line must have different words in the two languages, and any other
            // line must have the same. The guest's Spanish question is no neighbour's line, so the
            // host has to read it in Spanish too.
            Assert.All(vietnamese.Zip(spanish), static pair =>
                Assert.Equal(!(bool)pair.First["is_neighbour"]!, (string)pair.First["m"]! == (string)pair.Second["m"]!));
        }

        async Task<JsonNode[]> Hear(TestClient one, string where)
        {
            string language = one == host ? "vi" : "es";
            JsonObject told = await one.Get($"/chat/list{where}Messages?token={one.Token}&lang=common-{language}&skip=0&limit=50");
            return [.. told["mess"]!.AsArray().Select(static line => line!)];
        }
    }

    /// <summary>Both have a letter of the same guest, and one of them is faster.</summary>
    [Theory]
    [InlineData("GUILDS.ENTRY.ACCEPT")]
    [InlineData("GUILDS.ENTRY.DECLINE")]
    public async Task Nobody_sends_a_letter_to_a_guest_who_has_had_an_answer(string answer)
    {
        await using TestServer server = await TestServer.Start();
        using TestClient leader = await TestClient.LogIn(server), officer = await TestClient.LogIn(server), guest = await TestClient.LogIn(server);
        string guild = await Found(leader, officer);
        // With entry by application the guest's request has to wait for an answer, and as an
        // officer the second member gets a letter about it as well.
        leader.Ask(context =>
        {
            (context.Guild!.Privacy, context.Guild.Members[officer.PlayerId].Role) = (GuildPrivacyType.Application, GuildRole.Officer);
            return 0;
        });
        Assert.Equal("ok", (string)(await guest.Act("GUILDS.ENTRY.REQUEST", Guild(guild)))["status"]!);
        // Finds the reader's own letter about this guest and wraps its number as a request. Single
        // throws if there is none or more than one, so a doubled letter would show up here.
        JsonObject LetterOf(TestClient reader) => new()
        {
            ["mail_id"] = reader.Ask(static context => context.Letters.Of(context.Player.Id, context.Now))
                .Single(letter => letter.ReferenceId == Knock && (string?)letter.Meta?["player_id"] == guest.PlayerId).Number.ToString()
        };
        // The officer's letter is looked up before the leader answers, as a client would still
        // have it on the screen; afterwards it might not be found any more.
        JsonObject late = LetterOf(officer);
        // The field may be missing or false for the first answer; only true would be wrong.
        Assert.NotEqual(true, (bool?)(await leader.Act(answer, LetterOf(leader)))["is_gone"]);
        // The officer declines in both cases, so with ACCEPT this also tries to turn away somebody
        // who has just been let in.
        Assert.True((bool)(await officer.Act("GUILDS.ENTRY.DECLINE", late))["is_gone"]!);
        // One letter about the entry is there from the leader's answer, and the officer's late one
        // must not have added a second.
        Assert.Single(guest.Ask(static context => context.Letters.Of(context.Player.Id, context.Now)),
            static letter => letter.ReferenceId.StartsWith("mail_guild_entry", StringComparison.Ordinal));
    }

    /// <summary>The guest had knocked under the name that the server had chosen, and the friend didn't know who that was.</summary>
    [Fact]
    public async Task A_new_name_stands_also_where_the_old_one_was_written()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient leader = await TestClient.LogIn(server), guest = await TestClient.LogIn(server);
        string guild = await Found(leader);
        leader.Ask(static context => context.Guild!.Privacy = GuildPrivacyType.Application);
        Assert.Equal("ok", (string)(await guest.Act("GUILDS.ENTRY.REQUEST", Guild(guild)))["status"]!);
        await leader.Act("RATINGS.SEASON.PVP");
        // The old name is written down beside the guest's id. The list must say Rosie at the end,
        // so the id has to decide and not the stored word.
        leader.Ask(context => context.World.Seasons.LastLeaders = [new LastLeader(guest.PlayerId, "Keeper", 1500)]);
        // Name and level change only after the letter and the list exist, so both hold old values
        // at this moment.
        guest.Ask(static context =>
        {
            (context.Player.Account.Name, context.Player.Account.Level) = ("Rosie", 9);
            return 0;
        });
        // Looked up by the guest's id, since the name in the letter is the very thing that is
        // being tested.
        JsonNode about = (await leader.Act("MAIL.LIST"))["mail"]!.AsArray()
            .Single(letter => (string)letter!["reference_id"]! == Knock && (string?)letter["meta"]!["player_id"] == guest.PlayerId)!["meta"]!;
        Assert.Equal(("Rosie", 9), ((string)about["player_name"]!, (int)about["level"]!));
        Assert.Equal("Rosie", (string)(await leader.Act("RATINGS.SEASON.PVP"))["previous_leaders"]![0]!["name"]!);
    }

    /// <summary>The list of members adds up to what the page says of the chest, also where no neighbour could have brought the rest.</summary>
    [Fact]
    public async Task Keys_that_were_too_many_for_a_chest_stay_with_whoever_brought_them()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient one = await TestClient.LogIn(server), other = await TestClient.LogIn(server);
        string guild = await Found(one, other);
        // Let the chest need K keys. The other brings 1 and the first K + 1, so K - 1 of the first
        // one's keys fill it and 2 are left over. Then the other brings 3 for the next chest,
        // which makes 2 and 3, together 5.
        other.Ask(static context => { GuildRules.BringKeys(context, context.Guild!, context.Player.Id, 1); return 0; });
        one.Ask(static context =>
        {
            GuildRules.BringKeys(context, context.Guild!, context.Player.Id, GuildChestsDataStorage.Instance.GetById(context.Guild!.ChestId)!.Keys + 1);
            return 0;
        });
        other.Ask(static context => { GuildRules.BringKeys(context, context.Guild!, context.Player.Id, 3); return 0; });
        Assert.Equal("2 3: 5", await Keys());
        await one.Act("GUILDS.LEAVE");
        // Whoever leaves takes the keys out of the count: of the 5 only the other's 3 remain, in
        // the list and in the chest alike.
        Assert.Equal("3: 3", await Keys());

        async Task<string> Keys()
        {
            JsonNode chest = (await other.Act("GUILDS.INFO", Guild(guild)))["guild"]!["guild_keys"]!;
            // Members without keys are dropped and the rest are sorted, so the text depends
            // neither on neighbours who brought nothing nor on the order of the list.
            IEnumerable<int> brought = (await other.Act("GUILDS.MEMBERS", Guild(guild)))["members"]!.AsArray()
                .Select(static member => (int)member!["guild_current_chest_input"]!).Where(static keys => keys > 0).Order();
            return $"{string.Join(' ', brought)}: {chest}";
        }
    }

    /// <summary>While the first one was still at the wall, the second read that going there would make all blows weaker.</summary>
    [Fact]
    public async Task A_place_is_besieged_as_soon_as_a_friend_fights_there()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient one = await TestClient.LogIn(server), other = await TestClient.LogIn(server);
        await Found(one, other);
        // A day later both log in again under the same identities, and everything below goes
        // through these new clients.
        server.Clock.Advance(TimeSpan.FromHours(24));
        using TestClient first = await TestClient.LogIn(server, one.Identity), second = await TestClient.LogIn(server, other.Identity);
        // The step goes with the number of besieged places: 0 before anybody fights, 1 with place
        // 3, 2 with place 4 as well. Beginning at place 3 again leaves it at 2, because that place
        // is besieged already.
        Assert.Equal((0, false), await Look(3));
        Assert.Equal(1, await Begin(first, 3));
        Assert.Equal((1, true), await Look(3));
        // Looking tells how things stand now: place 4 is still free, and the step of 1 comes from
        // the siege at place 3.
        Assert.Equal((1, false), await Look(4));
        Assert.Equal(2, await Begin(second, 4));
        Assert.Equal(2, await Begin(first, 3));

        static JsonObject At(int number) => new()
        {
            ["episode_id"] = EpisodesDataStorage.Instance.Records.First(episode => episode.Number == number).Id, ["units_check"] = new JsonObject()
        };
        static async Task<int> Begin(TestClient client, int place) =>
            (int)(await client.Act("EPISODES.SIEGE.BATTLE.START", At(place)))["damage_multiplier_step"]!;
        // Asks as the second player each time, so whatever it says about place 3 comes from the
        // first one's fight.
        async Task<(int, bool)> Look(int place)
        {
            JsonObject told = await second.Act("EPISODES.SIEGE.EPISODE.INFO", At(place));
            return ((int)told["damage_multiplier_step"]!, (bool)told["is_besieged"]!);
        }
    }
}
