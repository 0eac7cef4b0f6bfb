using System.Globalization;
using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>
/// The chat's own line beside that of the actions. Whoever has heard everything waits here for the next word; the books are
/// open only while somebody looks into them.
/// </summary>
sealed class Chat(GameWorld world, TimeProvider clock, CancellationToken stopping)
{
    public const string Address = "/chat/";

    const int MostLines = 50;
    static readonly HashSet<string> s_Languages = [.. Localization.Languages.Select(static language => $"common-{Localization.GetLocaleKey(language)}")];
    static readonly TimeSpan s_Patience = TimeSpan.FromSeconds(25), s_Shortest = TimeSpan.FromMilliseconds(200);

    /// <param name="Place">where players write</param>
    /// <param name="Neighbours">where this player hears his neighbours; friends hear the same ones</param>
    /// <param name="Earlier">where he wrote before there were friends, and where he heard neighbours when they had another talk in each language</param>
    /// <param name="NeighboursAlone">where a player heard them before there were friends</param>
    sealed record Channel(string Place, string Neighbours, string? Guild, string[] Earlier, Func<string, string> NeighboursAlone)
    {
        /// <summary>What was said before there were friends stays where it was: only who heard it then reads it.</summary>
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
        // Friends hear each other, whatever they speak with the neighbours.
        return Talk.IsShared(context) ? new Channel("friends", $"talk in {Sayings.English}", null, earlier, TalkAlone)
            : new Channel(language, TalkAlone(player), null, earlier, TalkAlone);
    }

    /// <summary>Lets the neighbours say what is due, and tells when they will speak again.</summary>
    static DateTime Listen(ActionContext context, Channel channel)
    {
        ChatLines lines = new(context.Database);
        DateTime? last = null;
        return TalkOf(context, channel).GoOn(context, channel.Guild, words =>
        {
            // Who finds something to talk about has been talking for an hour; what was heard meanwhile would stand before all of it.
            last ??= lines.LastIn(channel.HeardBy([context.Player.Id, .. Talk.IsShared(context) ? FriendActions.RealPlayers(context) : []]));
            if (words.Time > last && IsThere(context, channel.Guild, words)) lines.Add(channel.Neighbours, words.Time, words.AuthorId, words.Text);
        });
    }

    /// <summary>
    /// They say what is due as soon as somebody listens, and with the time at which it was due. So whoever tells when they were here has to hear them first.
    /// </summary>
    internal static void HearNeighbours(ActionContext context)
    {
        if (context.People.Find(context.Player.Id)?.GuildId is { Length: > 0 }) Listen(context, Find(context, isGuild: true, ""));
        string language = $"common-{context.Player.Talk.Language}";
        if (s_Languages.Contains(language)) Listen(context, Find(context, isGuild: false, language));
    }

    /// <summary>Who was let into a player's guild has said nothing there before. Those of the neighbours are older than the world.</summary>
    static bool IsThere(ActionContext context, string? guild, Talk.Words words) => guild is null || GuildRules.File.Part("guilds").ContainsKey(guild)
        || context.World.Guilds.All[guild].Members.TryGetValue(words.AuthorId, out GuildMember? author) && author.Since <= words.Time;

    static Talk TalkOf(ActionContext context, Channel channel)
    {
        bool isShared = Talk.IsShared(context);
        Dictionary<string, Talk> places = isShared ? context.World.SharedTalk.Places : context.Player.Talk.Places;
        string alone = channel.Guild ?? "", place = isShared ? channel.Neighbours : alone;
        // What he has heard alone isn't told again before his friends.
        if (!places.TryGetValue(place, out Talk? talk))
            places[place] = talk = new Talk { Held = [.. context.Player.Talk.Places.GetValueOrDefault(alone)?.Held ?? []] };
        return talk;
    }

    /// <summary>The newest lines up to a moment.</summary>
    Reply List(HttpRequest request, Visitor visitor, string token, bool isGuild, string language)
    {
        int skip = Number(request, "skip", 0), limit = Math.Clamp(Number(request, "limit", MostLines), 1, MostLines);
        // The client knows times by the millisecond: all of it belongs to what was asked for.
        DateTime? until = double.TryParse(request.Query["fromcat"], NumberStyles.Float, CultureInfo.InvariantCulture, out double time) && time is > 0 and < 1e14
            ? DateTime.UnixEpoch.AddMilliseconds(time + 1) : null;
        return Read(visitor, token, isGuild, language, (context, channel) =>
        {
            Listen(context, channel);
            // A client's clock that is a little behind ours hides nothing.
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
