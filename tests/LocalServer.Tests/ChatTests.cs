using System.Diagnostics;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer.Tests;

public partial class ChatTests
{
    static readonly TimeSpan s_Patience = TimeSpan.FromSeconds(20);

    static Task<JsonObject> List(TestClient client, string more = "") =>
        client.Get($"/chat/listCommonMessages?token={client.Token}&lang=common-en&skip=0&limit=50{more}");
    static Task<JsonObject> Fetch(TestClient client) => client.Get($"/chat/fetchCommonMessages?token={client.Token}&lang=common-en");
    static Task<JsonObject> Say(TestClient client, string words) =>
        client.Post($"/chat/CommonMessage?token={client.Token}", new JsonObject { ["message"] = words, ["lang"] = "common-en" });
    static string[] Words(JsonObject reply) => [.. reply["mess"]!.AsArray().Select(static line => (string)line!["m"]!)];

    [Fact]
    public async Task Neighbours_have_been_talking_and_go_on_without_telling_the_story()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        // A beginner has enough to look at.
        Assert.Empty(Words(await List(client)));
        client.Ask(static context => context.Player.Campaign.Missions[FixedIds.Of("mission_8")] = new() { [0] = true });
        JsonObject told = await List(client);
        JsonObject[] lines = [.. told["mess"]!.AsArray().Select(static line => line!.AsObject())];
        Assert.Equal(-1, (int)told["subscribed"]!);
        Assert.InRange(lines.Length, 24, 30);
        Assert.Equal(lines.Length, lines.Select(static line => (string)line["m"]!).Distinct().Count());
        Assert.All(lines, static line => Assert.True((int)line["level"]! > 0 && (string?)line["avatar"] is { Length: > 0 }));
        Assert.Equal(lines.OrderBy(static line => (long)line["mseq"]!), lines);

        // What was said up to a moment, and what was said meanwhile.
        DateTime middle = DateTime.Parse((string)lines[10]["cat"]!).ToUniversalTime();
        Assert.Equal(11, Words(await List(client, $"&fromcat={Helper.DateTimeToTimestampMs(middle)}")).Length);
        server.Clock.Advance(TimeSpan.FromHours(1));
        Assert.True(Words(await List(client)).Length > lines.Length);
    }

    /// <summary>It had been said into the silence, and stood above an hour of talk that was older.</summary>
    [Fact]
    public async Task What_a_beginner_said_stands_before_what_was_said_later()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        await Say(client, "Anybody here?");
        server.Clock.Advance(TimeSpan.FromMinutes(10));
        client.Ask(static context => context.Player.Campaign.Missions[FixedIds.Of("mission_8")] = new() { [0] = true });
        await List(client);
        server.Clock.Advance(TimeSpan.FromHours(1));
        JsonArray lines = (await List(client))["mess"]!.AsArray();
        Assert.True(lines.Count > 1);
        Assert.Equal("Anybody here?", (string)lines[0]!["m"]!);
        Assert.Equal(lines.OrderBy(static line => (string)line!["cat"]!, StringComparer.Ordinal), lines);
    }

    [Fact]
    public async Task Neighbours_speak_the_language_of_their_channel()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        client.Ask(static context => context.Player.Campaign.Missions[FixedIds.Of("mission_8")] = new() { [0] = true });
        async Task<string[]> In(string language) =>
            Words(await client.Get($"/chat/listCommonMessages?token={client.Token}&lang=common-{language}&skip=0&limit=50"));
        string[] english = await In("en"), german = await In("de"), japanese = await In("ja");
        Assert.Empty(english.Intersect(german));
        Assert.All(japanese, static line => Assert.Contains(line, static letter => letter is >= '\u3040' and <= '\u9fff'));
        await client.Post($"/chat/CommonMessage?token={client.Token}", new JsonObject { ["message"] = "すみません、ボスって何ですか。", ["lang"] = "common-ja" });
        server.Clock.Advance(TimeSpan.FromSeconds(40));
        Assert.Contains(await In("ja"), static line => line.Contains("2回まで") || line.Contains("なぐって"));
    }

    [Fact]
    public async Task Whoever_waits_hears_at_once_what_somebody_says()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server), friend = await TestClient.LogIn(server);
        await List(client);
        Task<JsonObject> waiting = Fetch(client);
        // Waiting holds nothing up.
        Assert.Null((await client.Act("MAIL.COUNT"))["code"]);
        await Say(friend, $"  {new string('a', 130)}\n");
        JsonObject heard = await waiting.WaitAsync(s_Patience);
        Assert.Equal([new string('a', 120)], Words(heard));
        Assert.Equal(friend.PlayerId, (string)heard["mess"]![0]!["subcid"]!);
        // Each line is given once to whoever fetches.
        waiting = Fetch(client);
        await Say(client, "Good evening");
        Assert.Equal(["Good evening"], Words(await waiting.WaitAsync(s_Patience)));

        Assert.Equal(ErrorCode.NotUnderstood, (int)(await Say(client, " \n "))["code"]!);
        Assert.Equal(ServerErrorCode.UnknownToken, (int)(await client.Get("/chat/fetchCommonMessages?token=nobody&lang=common-en"))["code"]!);
        Assert.NotNull((await client.Get($"/chat/listGuildMessages?token={client.Token}"))["code"]);
    }

    [Fact]
    public async Task Nobody_hears_old_lines_again_however_many_listen()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        GameWorld world = server.Server.World;
        string[] crowd = world.Transact(() => Enumerable.Range(0, 300).Select(i =>
        {
            string token = $"token {i}";
            world.Store.OpenSession(token, world.Ledgers.Add($"listener {i}", $"identity {i}").Id, world.Now);
            return token;
        }).ToArray());
        await List(client);
        foreach (string token in crowd) await client.Get($"/chat/listCommonMessages?token={token}&lang=common-en&skip=0&limit=1");
        Task<JsonObject> waiting = Fetch(client);
        await Say(client, "Good evening");
        Assert.Equal(["Good evening"], Words(await waiting.WaitAsync(s_Patience)));
    }

    /// <param name="hour">on the server's machine; at night neighbours say little</param>
    [Theory]
    [InlineData(15)]
    [InlineData(3)]
    public async Task A_guild_greets_whoever_is_new_and_answers_soon(int hour)
    {
        await using TestServer server = await TestServer.Start();
        server.Clock.SetUtcNow(new DateTimeOffset(new DateTime(2026, 1, 7, hour, 0, 0, DateTimeKind.Local)));
        using TestClient client = await TestClient.LogIn(server);
        await client.Act("GUILDS.JOIN", new JsonObject { ["guild_id"] = "spare_chairs" });
        string name = client.Ask(static context => context.Player.Account.Name);
        async Task<string[]> Hear(int seconds)
        {
            int before = Words(await Listen()).Length;
            server.Clock.Advance(TimeSpan.FromSeconds(seconds));
            return Words(await Listen())[before..];
        }
        Task<JsonObject> Listen() => client.Get($"/chat/listGuildMessages?token={client.Token}&skip=0&limit=50");
        Assert.Contains(await Hear(40), line => line.Contains(name, StringComparison.Ordinal));
        foreach ((string said, string answer) in new[]
        {
            ("Hello!", "Hello|Hi |Good to see"), ("what is the BOSS good for?", "two fights|Hit a guild boss"),
            ("Why?", "question|not sure"), ("Evening, I'm new", "Hello|Hi |Good to see")
        })
        {
            await client.Post($"/chat/GuildMessage?token={client.Token}", new JsonObject { ["message"] = said });
            Assert.Contains(await Hear(40), line => answer.Split('|').Any(word => line.Contains(word, StringComparison.Ordinal)));
        }
        // What isn't meant for anybody gets no answer: neither "key" nor "hi" is a word in it. They may go on with their own talk.
        await client.Post($"/chat/GuildMessage?token={client.Token}", new JsonObject { ["message"] = "The keyhole whispered" });
        Assert.DoesNotContain(await Hear(20), static line => line.Contains("bring keys", StringComparison.Ordinal)
            || line.StartsWith("Hello", StringComparison.Ordinal) || line.StartsWith("Hi ", StringComparison.Ordinal)
            || line.StartsWith("Good to see", StringComparison.Ordinal));
    }

    /// <summary>Four neighbours in a row had each asked the cat once.</summary>
    [Fact]
    public async Task Whoever_asks_on_is_not_told_the_same_by_the_next_one()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        List<string> answers = [];
        for (int i = 0; i < 8; i++)
        {
            await Say(client, "Why?");
            server.Clock.Advance(TimeSpan.FromSeconds(40));
            answers.Add(Words(await List(client))[^1]);
        }
        Assert.DoesNotContain("Why?", answers);
        Assert.All(answers.Zip(answers.Skip(1)), static pair => Assert.NotEqual(pair.First, pair.Second));
    }

    /// <summary>Each chat remembered only its own answers, and who said hello in both was greeted with the very same sentence.</summary>
    [Fact]
    public async Task Nobody_greets_with_the_words_of_another_one()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        await client.Act("GUILDS.JOIN", new JsonObject { ["guild_id"] = "spare_chairs" });
        string[] greetings = [.. Sayings.Kept["answers"]!["hello"]!.AsArray()
            .Select(group => ((string)group![0]!).Replace("PLAYER", client.Ask(static context => context.Player.Account.Name), StringComparison.Ordinal))];
        List<string> heard = [];
        // Who is new there is greeted first.
        await Hear("Guild");
        server.Clock.Advance(TimeSpan.FromMinutes(1));
        for (int i = 0; i < greetings.Length; i++)
        {
            string chat = i % 2 == 0 ? "Common" : "Guild";
            await client.Post($"/chat/{chat}Message?token={client.Token}", new JsonObject { ["message"] = "Hello!", ["lang"] = "common-en" });
            server.Clock.Advance(TimeSpan.FromSeconds(40));
            heard.Add(Words(await Hear(chat)).Last(greetings.Contains));
        }
        Assert.Equal(greetings.Order(), heard.Order());

        Task<JsonObject> Hear(string chat) => client.Get($"/chat/list{chat}Messages?token={client.Token}&lang=common-en&skip=0&limit=50");
    }

    /// <summary>Somebody had said hello and gone to bed, and was greeted the next day.</summary>
    [Fact]
    public async Task Whoever_leaves_at_once_finds_the_answer_below_the_question()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        client.Ask(static context => context.Player.Campaign.Missions[FixedIds.Of("mission_8")] = new() { [0] = true });
        await List(client);
        await Say(client, "How do I get new heroes?");
        DateTime soon = server.Clock.GetUtcNow().UtcDateTime.AddMinutes(1);
        server.Clock.Advance(TimeSpan.FromHours(26));
        await List(client);
        string[] heard = Words(await List(client, $"&fromcat={Helper.DateTimeToTimestampMs(soon)}"));
        Assert.Contains("How do I get new heroes?", heard);
        Assert.Contains(heard, static line => line.StartsWith("They wake up", StringComparison.Ordinal));
    }

    [Fact]
    public async Task Neighbours_who_are_let_into_a_new_guild_have_no_past_there_and_do_not_talk_to_themselves()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        DateTime since = client.Ask(static context =>
        {
            Guild guild = new() { Id = "new", Name = "New", CountryId = "", EmblemId = "" };
            context.World.Guilds.All.Add(guild.Id, guild);
            guild.Add(context.Player, GuildRole.Owner, context.Now.AddHours(-1));
            guild.Add(context.Other("lady_turnip"), GuildRole.Member, context.Now);
            return context.Now;
        });
        async Task<JsonNode[]> Hear() => [.. (await client.Get($"/chat/listGuildMessages?token={client.Token}&skip=0&limit=50"))["mess"]!.AsArray()!];
        for (int hour = 0; hour < 12; hour++)
        {
            server.Clock.Advance(TimeSpan.FromHours(1));
            await Hear();
        }
        JsonNode[] lines = await Hear();
        string[] alone = [.. Sayings.In("en")["guild"]!.AsArray().Where(static talk => talk!.AsArray().Count == 1)
            .Select(static talk => ((string)talk![0]!)[2..].Trim())];
        Assert.NotEmpty(lines);
        Assert.All(lines, line => Assert.True(DateTime.Parse((string)line["cat"]!).ToUniversalTime() >= since && alone.Contains((string)line["m"]!)));
    }

    [Fact]
    public void Neighbours_answer_what_they_are_asked_and_leave_the_rest_alone()
    {
        List<string> faults = [];
        HashSet<string> languages = [];
        Topics topics = null!;
        string language = "";
        foreach (string line in File.ReadLines("files/chat_sentences.txt").Where(static line => line.Length > 0 && line[0] != '#'))
        {
            if (!line.Contains('|'))
            {
                Assert.True(Sayings.Has(language = line) && languages.Add(line));
                topics = new Topics(Sayings.In(line));
                continue;
            }
            string[] cells = line.Split(" | ");
            foreach (string said in cells[1..])
                if ((topics.Find(said) ?? "-") is var found && found != cells[0]) faults.Add($"{language}: '{said}' is about {cells[0]}, not {found}");
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        Assert.Equal(Localization.Languages.Count, languages.Count);
    }

    /// <summary>A phrase that loses a sign on the way is another one: "a+" was the word "a", and everybody who said it heard good night.</summary>
    [Fact]
    public void Topics_are_made_of_what_can_be_heard()
    {
        List<string> faults = [];
        foreach (string language in Localization.Languages.Select(Localization.GetLocaleKey))
        {
            JsonObject sayings = Sayings.In(language), answers = sayings["answers"]!.AsObject();
            JsonObject[] lists = [new() { ["asking"] = (string)sayings["asking"]! }, sayings["asked"]!.AsObject(), sayings["told"]!.AsObject()];
            foreach ((string topic, JsonNode? phrases) in lists.SelectMany(static list => list))
            {
                if (topic != "asking" && !answers.ContainsKey(topic)) faults.Add($"{language}: nobody answers to {topic}");
                foreach (string phrase in ((string)phrases!).Split(", "))
                    if (phrase.Trim('…') is "" || phrase.Trim('…').Any(static sign => !" -'’".Contains(sign) && Topics.Words($"{sign}") == " "))
                        faults.Add($"{language}, {topic}: '{phrase}' loses a sign");
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>A talk out of its place would be told to some friends in place of another one, by whoever said that.</summary>
    [Fact]
    public void Every_language_has_the_same_talks_in_the_same_order()
    {
        string[] english = [.. Speakers(Sayings.English)];
        Assert.All(Localization.Languages.Select(Localization.GetLocaleKey), language => Assert.Equal(english, Speakers(language)));

        static IEnumerable<string> Speakers(string language)
        {
            JsonObject sayings = Sayings.In(language);
            IEnumerable<(string Part, JsonNode? Talks)> parts = [("guild", sayings["guild"]), ("newcomer", sayings["newcomer"]),
                .. ((string[])["common", "answers"]).SelectMany(part => sayings[part]!.AsObject().Select(static group => (group.Key, group.Value))
                    .OrderBy(static group => group.Key, StringComparer.Ordinal))];
            return parts.SelectMany(static part => part.Talks!.AsArray().Select((talk, index) => $"{part.Part} {index}: " + string.Join(", ",
                talk!.AsArray().Select(static line => Speaker().Match((string)line!).Value))));
        }
    }

    /// <summary>A neighbour, or a member's number; answers are said by anybody.</summary>
    [GeneratedRegex("^[a-z0-9_]+(?=: )")]
    private static partial Regex Speaker();

    [Fact]
    public async Task Nobody_waits_for_longer_than_necessary()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        await List(client);
        Task<JsonObject> waiting = Fetch(client);
        Stopwatch watch = Stopwatch.StartNew();
        // The clock stands still until it is moved; how far the request has come, nobody sees from here.
        while (!waiting.IsCompleted && watch.Elapsed < s_Patience)
        {
            server.Clock.Advance(TimeSpan.FromSeconds(1));
            await Task.Delay(20);
        }
        Assert.Empty(Words(await waiting));

        // And not when the server closes.
        waiting = Fetch(client);
        await Task.Delay(200);
        watch.Restart();
        await server.Close();
        Assert.True(watch.Elapsed < TimeSpan.FromSeconds(5), $"The server took {watch.Elapsed} to close");
        await Task.WhenAny(waiting, Task.Delay(s_Patience));
        Assert.True(waiting.IsCompleted);
    }
}
