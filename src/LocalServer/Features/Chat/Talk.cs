using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>The conversations of neighbours that a player reads alone, by the place where they talk.</summary>
[StoredAs("talk")]
public sealed class TalkState : PlayerPart
{
    public Dictionary<string, Talk> Places { get; init; } = [];

    /// <summary>The language in which the player reads the public chat. The guild's chat uses it as well.</summary>
    public string Language { get; set; } = Sayings.English;

    /// <summary>The first sentences of all answers that the player has got, in any chat.</summary>
    public HashSet<string> Answers { get; init; } = [];
}

partial class PlayerState { public TalkState Talk => Part<TalkState>(); }

/// <summary>The conversations of neighbours that friends on one server read together, by place.</summary>
[StoredAs("shared_talk")]
public sealed class SharedTalkState : WorldPart
{
    public Dictionary<string, Talk> Places { get; init; } = [];
}

partial class WorldState { public SharedTalkState SharedTalk => Part<SharedTalkState>(); }

/// <summary>
/// The neighbours' talk in one place, about things that players have seen. Friends share one talk, because they speak with each other about it. It goes on
/// whenever a player reads it.
/// </summary>
public sealed class Talk
{
    public sealed record Words(DateTime Time, string AuthorId, string Text, bool IsAnswer = false);

    /// <summary>The most that a player finds of a talk after a long absence.</summary>
    static readonly TimeSpan s_Longest = TimeSpan.FromHours(3);

    /// <summary>When a friend hasn't played for this long, neighbours speak even about parts of the story that the friend hasn't seen.</summary>
    static readonly TimeSpan s_Away = TimeSpan.FromDays(7);

    /// <summary>How long a player counts as new in a guild. After that there is no greeting, even when its chat is opened for the first time.</summary>
    static readonly TimeSpan s_New = TimeSpan.FromDays(1);

    const int FirstSeconds = 5, SecondsToAnswer = 45, Wakes = 7, Sleeps = 23, SlowerAtNight = 4;

    /// <summary>The conversations that have already taken place. When all of them have, the set is cleared.</summary>
    public HashSet<string> Held { get; init; } = [];

    /// <summary>Sentences that neighbours are about to say.</summary>
    public List<Words> Coming { get; init; } = [];

    /// <summary>The first sentence of the latest answer to a player.</summary>
    public string? Answered { get; set; }

    /// <summary>Says all lines that are due. Returns the time of the next one.</summary>
    internal DateTime GoOn(ActionContext context, string? guild, Action<Words> say)
    {
        // The lines of a new talk may be hours old, because neighbours talk slowly at night. Shifting them would delay the greeting of the new player by hours
        // as well.
        bool isNew = Coming.Count == 0 && Held.Count == 0;
        if (isNew) Begin(context, guild);
        while (true)
        {
            // Nothing is shifted while an answer is among the lines: a player who left before it came finds it below the question, not hours later.
            if (!isNew && Coming.Count > 0 && Coming[0].Time < context.Now - s_Longest && !Coming.Exists(static words => words.IsAnswer))
                Shift(context.Now - s_Longest - Coming[0].Time);
            if (Coming.Count == 0) Prepare(context, guild, context.Now);
            if (Coming.Count == 0) return DateTime.MaxValue;
            if (Coming[0].Time > context.Now) return Coming[0].Time;
            Words words = Coming[0];
            Coming.RemoveAt(0);
            if (Coming.Count == 0) Prepare(context, guild, words.Time);
            say(words);
        }
    }

    /// <summary>Begins a talk with lines from the past, so that a player who comes for the first time finds people who have been talking for a while.</summary>
    void Begin(ActionContext context, string? guild)
    {
        int wanted = (int)Sayings.Kept.Number("already_there");
        for (int before = -1; Coming.Count < wanted && Coming.Count > before;)
        {
            before = Coming.Count;
            Prepare(context, guild, before == 0 ? context.Now : Coming[^1].Time);
        }
        if (Coming.Count > 0) Shift(context.Now - Coming[^1].Time);
        if (guild is not null && IsNewcomer(context, guild)) Reply(context, guild, Sayings.Kept.List("newcomer"));
    }

    /// <summary>Whether the player has joined the guild lately, and after one of its neighbours. A founder isn't new to neighbours who came later.</summary>
    static bool IsNewcomer(ActionContext context, string guild)
    {
        Dictionary<string, GuildMember> members = context.World.Guilds.All[guild].Members;
        DateTime since = members[context.Player.Id].Since;
        return context.Now - since < s_New && Members(context, guild).Any(id => members[id].Since <= since);
    }

    /// <summary>Lets neighbours answer a player who has greeted them or asked something that they know. Other lines get no answer.</summary>
    internal void Answer(ActionContext context, string? guild, string heard)
    {
        // As long as an answer is still to come, further lines of the player get none.
        if (Coming.Exists(static words => words.IsAnswer)) return;
        if (new Topics(Sayings.In(context.Player.Talk.Language)).Find(heard) is { } topic) Reply(context, guild, Sayings.Kept.Part("answers").List(topic));
    }

    /// <summary>Lets neighbours say one of the groups of lines: each line by another neighbour, as fast as people type.</summary>
    void Reply(ActionContext context, string? guild, JsonArray lines)
    {
        string[] speakers = guild is null ? [.. All().SelectMany(static part => part.Groups)
            .SelectMany(static group => group.Lines).Select(static line => line[..line.IndexOf(':')]).Distinct()] : Members(context, guild);
        if (speakers.Length == 0) return;
        context.Dice.Shuffle(speakers);
        // No answer is repeated, here or in another chat, before the player has got all the others.
        string[][] answers = [.. lines.Select(static group => group!.AsArray().Select(static line => (string)line!).ToArray())];
        HashSet<string> heard = context.Player.Talk.Answers;
        if (answers.All(answer => heard.Contains(answer[0]))) heard.ExceptWith(answers.Select(static answer => answer[0]));
        string[][] others = [.. answers.Where(answer => answer[0] != Answered && !heard.Contains(answer[0]))];
        if (others.Length == 0) others = [.. answers.Where(answer => answer[0] != Answered)];
        if (others.Length > 0) answers = others;
        string[] said = answers[context.Dice.Next(answers.Length)];
        Answered = said[0];
        heard.Add(said[0]);
        // Each neighbour says only one line: otherwise one who is alone there would answer himself.
        said = [.. said.Take(speakers.Length)];
        DateTime time = context.Now;
        for (int i = 0; i < said.Length; i++)
        {
            time = time.AddSeconds(FirstSeconds + context.Dice.Next(FirstSeconds * 2));
            Coming.Add(new Words(time, speakers[i], Sayings.Address(said[i], context.Player.Account.Name), IsAnswer: true));
        }
        Coming.Sort(static (a, b) => a.Time.CompareTo(b.Time));
    }

    static string[] Members(ActionContext context, string guild) =>
        [.. context.People.InGuild(guild).Select(static person => person.Id).Where(context.World.Neighbours.Ids.Contains)];

    void Shift(TimeSpan by)
    {
        for (int i = 0; i < Coming.Count; i++) Coming[i] = Coming[i] with { Time = Coming[i].Time + by };
    }

    /// <summary>Chooses the next conversation, which begins a few minutes after the last line.</summary>
    void Prepare(ActionContext context, string? guild, DateTime last)
    {
        string[] members = guild is null ? [] : Members(context, guild);
        (string Name, string[] Lines)[] all = [.. guild is null ? Common(context)
            : Groups("guild", Sayings.Kept["guild"]!.AsArray()).Where(group => HasSeats(group.Lines, members.Length))];
        if (all.All(group => Held.Contains(group.Name))) Held.Clear();
        (string Name, string[] Lines)[] open = [.. all.Where(group => !Held.Contains(group.Name))];
        if (open.Length == 0 || guild is not null && members.Length == 0) return;

        (string name, string[] lines) = open[context.Dice.Next(open.Length)];
        Held.Add(name);
        JsonArray pause = Sayings.Kept["minutes"]!.AsArray();
        double minutes = (int)pause[0]! + context.Dice.NextDouble() * ((int)pause[1]! - (int)pause[0]!);
        DateTime time = last.AddMinutes(last.ToLocalTime().Hour is < Wakes or >= Sleeps ? minutes * SlowerAtNight : minutes);
        foreach (string line in lines)
        {
            string author = guild is null ? line[..line.IndexOf(':')] : members[Seat(line, members.Length)];
            Coming.Add(new Words(time, author, Sayings.Words(line)));
            time = time.AddSeconds(10 + context.Dice.Next(SecondsToAnswer - 10));
        }
    }

    /// <summary>The index of the member who says a line. In a guild's conversations the speakers have numbers instead of names.</summary>
    static int Seat(string line, int members) =>
        (int.Parse(line.AsSpan(0, line.IndexOf(':')), System.Globalization.CultureInfo.InvariantCulture) - 1) % members;

    /// <summary>Whether the guild has enough neighbours for a conversation. Otherwise one of them would answer himself.</summary>
    static bool HasSeats(string[] lines, int members) => members > 0
        && lines.Select(line => Seat(line, members)).Distinct().Count() == lines.Select(static line => line[..line.IndexOf(':')]).Distinct().Count();

    /// <summary>The conversations of the public chat that give away no part of the story which one of the readers hasn't seen.</summary>
    static IEnumerable<(string Name, string[] Lines)> Common(ActionContext context)
    {
        List<PlayerState> hearers = [context.Player];
        if (IsShared(context))
            hearers.AddRange(FriendActions.RealPlayers(context).Where(friend => context.Now - context.LastSeen(friend) < s_Away).Select(context.Other));
        (string Mission, IEnumerable<(string, string[])> Groups)[] all = [.. All()];
        // Beginners don't count: they have seen nothing yet that neighbours could speak about.
        hearers.RemoveAll(one => !all.Any(part => HasSeen(one, part.Mission)));
        return hearers.Count == 0 ? [] : all.Where(part => hearers.TrueForAll(one => HasSeen(one, part.Mission))).SelectMany(static part => part.Groups);
    }

    static bool HasSeen(PlayerState player, string mission) => player.Campaign.IsCompleted(Balance.FixedIds.Of(mission), MissionDifficulty.Normal);

    /// <summary>
    /// Whether the players of this server share one chat. They do as soon as a friend is invited, and still when the last one has gone: what friends have said
    /// to each other stays.
    /// </summary>
    internal static bool IsShared(ActionContext context) => context.World.SharedTalk.Places.Count > 0 || context.World.Friends.NeedsDoor(context.Now);

    static IEnumerable<(string Mission, IEnumerable<(string Name, string[] Lines)> Groups)> All() =>
        Sayings.Kept.Part("common").Select(static part => (part.Key, Groups(part.Key, part.Value!.AsArray())));

    static IEnumerable<(string Name, string[] Lines)> Groups(string part, JsonArray groups) =>
        groups.Select((group, index) => ($"{part} {index}", group!.AsArray().Select(static line => (string)line!).ToArray()));
}
