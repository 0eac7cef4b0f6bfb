using System.Globalization;
using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>
/// The chat, which has requests of its own beside those for actions. A client that has read everything waits here for the next line. Meanwhile the players'
/// data isn't locked.
/// </summary>
sealed class Chat(GameWorld world, TimeProvider clock, CancellationToken stopping)
{
    public const string Address = "/chat/";

    const int MostLines = 50;
    static readonly HashSet<string> s_Languages = [.. Localization.Languages.Select(static language => $"common-{Localization.GetLocaleKey(language)}")];
    static readonly TimeSpan s_Patience = TimeSpan.FromSeconds(25), s_Shortest = TimeSpan.FromMilliseconds(200);

    /// <param name="Place">where the lines of players are stored</param>
    /// <param name="Neighbours">where the lines of the neighbours are stored; friends share them</param>
    /// <param name="Earlier">
    /// where this player wrote before there were friends, and where neighbours were heard when each language had a talk of its own
    /// </param>
    /// <param name="NeighboursAlone">where the neighbours' lines for a single player are stored, from before there were friends</param>
    sealed record Channel(string Place, string Neighbours, string? Guild, string[] Earlier, Func<string, string> NeighboursAlone)
    {
        /// <summary>
        /// All places that these players can read. Lines from before there were friends stay where they were, so only players who could read them then still
        /// can.
        /// </summary>
        public string[] HeardBy(params IEnumerable<string> players) => [Place, Neighbours, .. Earlier, .. players.Select(NeighboursAlone)];
    }

    readonly ChatMarks m_Marks = new(clock, s_Patience);

    TaskCompletionSource m_News = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public async Task<Reply> Answer(HttpContext context, Visitor visitor, byte[] body)
    {
        HttpRequest request = context.Request;
        string what = request.Path.Value![Address.Length..], token = request.Query["token"].ToString(), language = request.Query["lang"].ToString();
        return (request.Method, what) switch
        {
            ("GET", "listCommonMessages" or "listGuildMessages") => List(request, visitor, token, what == "listGuildMessages", language),
            ("GET", "fetchCommonMessages" or "fetchGuildMessages") => await Wait(context, visitor, token, what == "fetchGuildMessages", language),
            ("POST", "CommonMessage" or "GuildMessage") => Post(visitor, token, what == "GuildMessage", body),
            _ => Reply.Error(ErrorCode.Unanswered, 404),
        };
    }

    T Read<T>(Visitor visitor, string token, bool isGuild, string language, Func<ActionContext, Channel, T> work) => world.Transact(() =>
    {
        ActionContext context = new(world, world.Player(world.Logins.Require(visitor, token).PlayerId), default);
        return work(context, Find(context, isGuild, language));
    });

    static Channel Find(ActionContext context, bool isGuild, string language)
    {
        string player = context.Player.Id;
        if (isGuild)
        {
            if (context.People.Find(player)?.GuildId is not { Length: > 0 } guild)
                throw new RefusedException(ErrorCode.NotInGuild, "the player is in no guild", 403);
            string place = $"guild {guild}";
            string Alone(string id) => $"{place} of {id}";
            return new Channel(place, Talk.IsShared(context) ? $"{place} in {Sayings.English}" : Alone(player), guild,
                [$"{place} in {context.Player.Talk.Language}"], Alone);
        }
        if (!s_Languages.Contains(language)) throw RefusedException.NotUnderstood("there is no such language");
        string spoken = language.Split('-')[^1];
        if (!Sayings.Has(spoken)) spoken = Sayings.English;
        if (context.Player.Talk.Language != spoken) context.Player.Talk.Language = spoken;
        static string TalkAlone(string id) => $"talk of {id}";
        string[] earlier = [language, $"talk in {spoken}", $"talk of {player} in {spoken}"];
        // Friends read each other's lines, whatever languages they have chosen.
        return Talk.IsShared(context) ? new Channel("friends", $"talk in {Sayings.English}", null, earlier, TalkAlone)
            : new Channel(language, TalkAlone(player), null, earlier, TalkAlone);
    }

    /// <summary>Stores the lines of the neighbours that are due. Returns the time of their next line.</summary>
    static DateTime Listen(ActionContext context, Channel channel)
    {
        ChatLines lines = new(context.Database);
        DateTime? last = null;
        return TalkOf(context, channel).GoOn(context, channel.Guild, words =>
        {
            // A new talk begins with lines of the last hour. Those that are older than the latest stored line are left out: they would appear below it.
            last ??= lines.LastIn(channel.HeardBy([context.Player.Id, .. Talk.IsShared(context) ? FriendActions.RealPlayers(context) : []]));
            if (words.Time > last && IsThere(context, channel.Guild, words)) lines.Add(channel.Neighbours, words.Time, words.AuthorId, words.Text);
        });
    }

    /// <summary>
    /// Stores the lines of the neighbours that are due, with the times at which they were due. This must happen before the server tells when a neighbour was
    /// last online, because that depends on his last line.
    /// </summary>
    internal static void HearNeighbours(ActionContext context)
    {
        if (context.People.Find(context.Player.Id)?.GuildId is { Length: > 0 }) Listen(context, Find(context, isGuild: true, ""));
        string language = $"common-{context.Player.Talk.Language}";
        if (s_Languages.Contains(language)) Listen(context, Find(context, isGuild: false, language));
    }

    /// <summary>Whether the neighbour was already in the guild when he is supposed to have said this. In the neighbours' own guilds he always was.</summary>
    static bool IsThere(ActionContext context, string? guild, Talk.Words words) => guild is null || GuildRules.File.Part("guilds").ContainsKey(guild)
        || context.World.Guilds.All[guild].Members.TryGetValue(words.AuthorId, out GuildMember? author) && author.Since <= words.Time;

    static Talk TalkOf(ActionContext context, Channel channel)
    {
        bool isShared = Talk.IsShared(context);
        Dictionary<string, Talk> places = isShared ? context.World.SharedTalk.Places : context.Player.Talk.Places;
        string alone = channel.Guild ?? "", place = isShared ? channel.Neighbours : alone;
        // Conversations that the player has heard alone aren't repeated in the chat with friends.
        if (!places.TryGetValue(place, out Talk? talk))
            places[place] = talk = new Talk { Held = [.. context.Player.Talk.Places.GetValueOrDefault(alone)?.Held ?? []] };
        return talk;
    }

    /// <summary>Lists the newest lines up to a given time.</summary>
    Reply List(HttpRequest request, Visitor visitor, string token, bool isGuild, string language)
    {
        int skip = Number(request, "skip", 0), limit = Math.Clamp(Number(request, "limit", MostLines), 1, MostLines);
        // The client's times are rounded to milliseconds, so the whole millisecond is included.
        DateTime? until = double.TryParse(request.Query["fromcat"], NumberStyles.Float, CultureInfo.InvariantCulture, out double time) && time is > 0 and < 1e14
            ? DateTime.UnixEpoch.AddMilliseconds(time + 1) : null;
        return Read(visitor, token, isGuild, language, (context, channel) =>
        {
            Listen(context, channel);
            // The newest lines are included even when the client's clock is a little behind.
            DateTime end = until is { } asked && asked < context.Now.AddMinutes(-1) ? asked : context.Now;
            return Tell(context, token, channel, new ChatLines(context.Database).Latest(channel.HeardBy(context.Player.Id), end, skip, limit));
        });
    }

    static int Number(HttpRequest request, string key, int missing) =>
        int.TryParse(request.Query[key], NumberStyles.None, CultureInfo.InvariantCulture, out int number) ? number : missing;

    async Task<Reply> Wait(HttpContext context, Visitor visitor, string token, bool isGuild, string language)
    {
        using CancellationTokenSource end = CancellationTokenSource.CreateLinkedTokenSource(context.RequestAborted, stopping);
        long begun = clock.GetTimestamp();
        while (true)
        {
            Task news = m_News.Task;
            TimeSpan left = s_Patience - clock.GetElapsedTime(begun);
            (Reply? reply, TimeSpan pause) = Read(visitor, token, isGuild, language, (books, channel) =>
            {
                DateTime next = Listen(books, channel);
                List<ChatLine> lines = new ChatLines(books.Database).After(channel.HeardBy(books.Player.Id), m_Marks.Find(token, channel.Guild), MostLines);
                return (lines.Count > 0 || left <= TimeSpan.Zero || end.IsCancellationRequested
                    ? Tell(books, token, channel, lines) : (Reply?)null, next - books.Now);
            });
            if (reply is { } found) return found;
            if (pause > left) pause = left;
            await Task.WhenAny(news, Task.Delay(pause > s_Shortest ? pause : s_Shortest, clock, end.Token));
            context.RequestAborted.ThrowIfCancellationRequested();
        }
    }

    Reply Tell(ActionContext context, string token, Channel channel, List<ChatLine> lines)
    {
        if (lines.Count > 0) m_Marks.Put(token, channel.Guild, lines[^1].Number);
        return Reply.Json(new JsonObject { ["subscribed"] = -1, ["mess"] = Wire.List(lines, line => Tell(context, line)) });
    }

    static JsonObject Tell(ActionContext context, ChatLine line)
    {
        Person? author = context.People.Find(line.AuthorId);
        bool isNeighbour = context.World.Neighbours.Ids.Contains(line.AuthorId);
        return new JsonObject
        {
            ["mseq"] = line.Number, ["subcid"] = line.AuthorId, ["name"] = author?.Name ?? line.AuthorId, ["avatar"] = author?.AvatarId,
            ["m"] = isNeighbour ? Sayings.Tell(line.Words, context.Player.Talk.Language) : line.Words,
            ["level"] = author?.Level ?? 1, ["rating"] = author?.Rating ?? -1, ["cat"] = Wire.Time(line.Time), ["title_id"] = author?.TitleId,
            ["is_neighbour"] = isNeighbour,
        };
    }

    Reply Post(Visitor visitor, string token, bool isGuild, byte[] body)
    {
        using System.Text.Json.JsonDocument document = SignedRequest.ParseBody(body);
        Payload payload = new(document.RootElement);
        string words = new([.. payload.Text("message").Where(static c => !char.IsControl(c))]);
        words = words.Trim();
        if (words.Length == 0) throw RefusedException.NotUnderstood("nothing was said");
        const int Longest = Constants.ChatMessageCharactersLimit;
        if (words.Length > Longest) words = words[..(char.IsHighSurrogate(words[Longest - 1]) ? Longest - 1 : Longest)];
        Read(visitor, token, isGuild, payload.TextOrNone("lang") ?? "", (context, channel) =>
        {
            Listen(context, channel);
            new ChatLines(context.Database).Add(channel.Place, context.Now, context.Player.Id, words);
            TalkOf(context, channel).Answer(context, channel.Guild, words);
            return true;
        });
        Interlocked.Exchange(ref m_News, new(TaskCreationOptions.RunContinuationsAsynchronously)).SetResult();
        return Reply.Empty;
    }
}
