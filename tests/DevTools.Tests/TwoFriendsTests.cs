/*
 * Two players take turns in one process, and what the server tells one about the other is compared
 * with what the other's own client said last. A turn begins with Be, which signs the player in.
 * LookAt and LookAtFights then gather differences in m_Wrong, Play makes random moves, and Self is
 * stored in m_Own for the next turn of the other player. Both players must have been set up once
 * before the first turn, since LookAt reads the other one's entry.
 */
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.LocalServer;

namespace Tyrmoria.DevTools.Tests;

/// <summary>
/// Two players take turns on one server and do by chance what can be done there. Whoever comes in looks wherever the other one is told of, and at what they do
/// together: it has to be what the other one's own game said.
/// </summary>
public sealed class TwoFriendsTests : IDisposable
{
    static readonly DateTimeOffset s_SecondDayOfSiege = new(2026, 3, 11, 10, 0, 0, TimeSpan.Zero);

    readonly ClockedServer m_Server = new(s_SecondDayOfSiege);
    readonly Session m_Session = new();
    /// <summary>
    /// Moves and pauses draw from this one seeded source, so an extra draw anywhere shifts all that
    /// come after it.
    /// </summary>
    readonly Random m_Dice = new(3);
    /// <summary>
    /// JoinGuild is not left to the dice. SitDownWith brings the two into a guild instead.
    /// </summary>
    readonly Move[] m_Moves = [.. Moves.All.SelectMany(static feature => feature.Each()).Where(static move => move.Name != "JoinGuild")];
    /// <summary>
    /// Filled by Be. The identity signs the player in again, and the id is what others ask the
    /// server about.
    /// </summary>
    readonly Dictionary<string, (string Identity, string Id)> m_Players = [];

    /// <summary>What each game said last about its own player.</summary>
    readonly Dictionary<string, Dictionary<string, string>> m_Own = [];
    /// <summary>
    /// Differences are gathered and not thrown, so that a failing turn lists them together.
    /// </summary>
    readonly List<string> m_Wrong = [];

    static PlayerProfile Player => PlayerProfile.Instance;

    /// <summary>
    /// Makes a plain call out of a request with a callback: it returns the reply once done has been
    /// called.
    /// </summary>
    JsonObject Ask(string action, string key = "", string? value = null)
    {
        JsonObject? told = null;
        m_Session.Wait(done => GameRequest.SendAction(action, new() { [key] = value }, reply =>
        {
            told = reply;
            done();
        }));
        return told!;
    }

    void Be(string name)
    {
        // The stored identity has to be in place before Begin, which signs in with it. In the very
        // first call there may be no server yet to store one for.
        if (LocalGameState.CurrentGameServerInfo is { } server)
            LocalPlayerPrefs.SetGlobalString(PrefsHelper.GetIdentityIdKey(server.m_Id), m_Players.GetValueOrDefault(name).Identity ?? "");
        m_Session.Begin(m_Server.Address);
        m_Players[name] = (Authenticator.GetCurrentServerIdentityId()!, Player.ProfileId!);
    }

    /// <summary>
    /// Power is rounded to a whole number, so hero 7 on cell 2 with a power of 134.6 reads "7 2
    /// 135". The order of the squads counts.
    /// </summary>
    static string Tell(IEnumerable<PlayerSquadInfo> squads) =>
        string.Join(' ', squads.Select(static squad => $"{squad.m_Hero.m_DbId} {squad.m_SquadIndex} {squad.m_Hero.GetPower():0}"));

    /// <summary>
    /// These keys are the ones that Compare looks up. Everything is text, because the server's
    /// replies bring the same facts as other types. Whoever isn't qualified has a rating of -1.
    /// </summary>
    static Dictionary<string, string> Self() => new()
    {
        ["name"] = $"{Player.PlayerName}", ["avatar"] = $"{Player.GetPlayerAvatarId()}", ["level"] = $"{Player.Level}",
        ["rating"] = $"{(Player.IsQualified() ? Player.PvpRank : -1)}", ["guild"] = Player.IsInGuild() ? $"{Player.GuildName}" : "",
        ["role"] = $"{Player.GuildRole}", ["defenders"] = Tell(Player.Defenders!.m_Squads),
    };

    void Compare(string list, string who, params (string Key, object? Told)[] facts)
    {
        // A null reads as empty text, so a guild name that is missing on one side and empty on the
        // other counts as equal.
        foreach ((string key, object? told) in facts)
            if ($"{told}" != m_Own[who][key]) m_Wrong.Add($"{list}: the {key} of {who} is told as {told}, and is {m_Own[who][key]}");
    }

    void LookAt(string other)
    {
        string id = m_Players[other].Id;
        PvpOpponentInfo card = new(Ask("PROFILE.CARD", "user_id", id));
        Compare("the card", other, ("name", card.Name), ("avatar", card.PlayerAvatarId), ("level", card.PlayerLevel), ("rating", card.GetRankValue()),
            ("guild", card.GuildName), ("defenders", Tell(card.m_Squads)));
        foreach (string list in (string[])["RATINGS.SEASON.PVP", "RATINGS.SEASON.XP"])
        {
            JsonObject told = Ask(list);
            JsonNode? Row(string? who) => told["leaders"]!.AsArray().SingleOrDefault(row => (string)row!["id"]! == who);
            // A player who isn't on the list is passed over. One who is on it twice makes
            // SingleOrDefault throw.
            if (Row(id) is { } row)
                Compare(list, other, ("name", row["name"]), ("avatar", row["avatar_id"]), ("rating", row["rating"]), ("guild", row["guild_name"]));
            // The list also tells the asking player's row apart from the others, and both have to
            // be the same down to the order of their fields.
            if (Row(Player.ProfileId) is { } own) Same(list, own.ToJsonString(), told["own"]!.ToJsonString());
        }
        if (!Player.IsInGuild()) return;
        GuildInfo guild = GuildManager.ReadGuild(Ask("GUILDS.INFO", "guild_id", Player.GuildId));
        List<GuildMemberInfo> members = GuildManager.ReadMembers(Ask("GUILDS.MEMBERS", "guild_id", Player.GuildId));
        // The totals on the guild's page have to follow from its list of members: their number,
        // the sum of their keys and the owner's name.
        Same("the guild's page", (guild.MembersCount, guild.Keys, guild.LeaderName), (members.Count, members.Sum(static member => member.m_CurrentChestKeys),
            members.Find(static member => member.GuildRole == GuildRole.Owner)?.m_Name));
        if (members.Find(member => member.m_Id == id) is { } friend)
            Compare("the members", other, ("name", friend.m_Name), ("avatar", friend.m_Avatar), ("level", friend.m_Level), ("rating", friend.m_Rank));
    }

    void Same<T>(string where, T one, T other)
    {
        // Callers pass tuples, which are equal when all their items are, so one call checks
        // several facts.
        if (!Equals(one, other)) m_Wrong.Add($"{where}: {one} and {other}");
    }

    /// <summary>Their shares add up to what the guild has done.</summary>
    void LookAtFights()
    {
        if (!Player.IsInGuild()) return;
        foreach (JsonNode? boss in Ask("GUILDS.BOSS.LIST")["world_bosses"]!.AsArray())
        {
            // The shares are asked by stage, and the last stage is the one that the boss's current
            // progress belongs to.
            JsonNode last = Ask("GUILDS.BOSS.RATINGS.INPUT", "mission_id", (string)boss!["mission_id"]!)["stages"]!.AsArray()[^1]!;
            Same("a boss", ((int)last["stage"]!, Sum(last["players"]!, "progress")), ((int)boss["stage"]!, Math.Round((double)boss["progress"]!, 1)));
        }
        JsonArray places = Ask("EPISODES.SIEGE.GUILD")["episodes"]!.AsArray();
        foreach (string? place in places.Select(static place => (string?)place))
        {
            JsonObject told = Ask("EPISODES.SIEGE.EPISODE.INFO", "episode_id", place);
            double members = Sum(Ask("EPISODES.SIEGE.RATINGS.GUILD", "episode_id", place)["rating"]!, "damage");
            // The number of places must equal the multiplier's step, and the members' shares may
            // miss the total by less than 5: with a total of 1000, 996 passes and 995 doesn't.
            Same("a siege", (places.Count, true), ((int)told["damage_multiplier_step"]!, Math.Abs(members - (double)told["total_damage"]!) < 5));
        }

        // Rounds to one decimal, as adding doubles leaves tiny remainders.
        static double Sum(JsonNode rows, string key) => Math.Round(rows.AsArray().Sum(row => (double)row![key]!), 1);
    }

    void SitDownWith(string other)
    {
        // Goes by the guild that the other player had at the end of the last turn. Without one,
        // this player founds a guild; if theirs isn't open, nothing happens and a later turn tries
        // again.
        GuildInfo? theirs = m_Own[other]["guild"] is { Length: > 0 } name ? GuildManager.ReadGuilds(Ask("GUILDS.SEARCH", "search_string", name)).First() : null;
        if (theirs is null) new GuildMoves().FoundGuild(m_Dice);
        else if (theirs.Privacy == GuildPrivacyType.Open) m_Session.Wait(done => GuildManager.Instance.Join(theirs, _ => done(), static _ => false));
    }

    void Play()
    {
        for (int i = 0; i < 50; i++)
        {
            int at = m_Dice.Next(m_Moves.Sum(static move => move.Weight));
            // Picks by weight. With weights 3, 5 and 2 a draw of 4 becomes 1 and then -4, so the
            // second move is taken; draws 0 to 2 give the first, 8 and 9 the third.
            m_Moves.First(move => (at -= move.Weight) < 0).Try(m_Dice);
            // From 1 to 19 seconds, as the upper bound of Next is excluded.
            m_Server.Clock.Advance(TimeSpan.FromSeconds(m_Dice.Next(1, 20)));
            m_Session.Settle();
        }
        // Neighbours have knocked at the door meanwhile.
        foreach (Moves feature in Moves.All) feature.CatchUp();
        // The client has to catch up before the caller writes down what it says about itself.
        MailManager.Instance.UpdateUnreadCounter(force: true);
        m_Session.Settle();
    }

    [Fact, Slow]
    public void Both_games_say_the_same_about_each_player()
    {
        string[] both = ["Ann", "Bob"];
        foreach (string name in both)
        {
            Be(name);
            m_Session.Wait(done => GameRequest.SendAction(DevActions.ReachAction, new() { ["mission"] = 25, ["difficulty"] = 0 }, _ => done()));
            Ask(DevActions.GiveAction, "what", "gold x200000, crystals x20000, saril x1, maren x1, item Rare, item Rare");
            // Signs in once more, so that the client knows the progress and the gifts before Self
            // is taken.
            Be(name);
            m_Own[name] = Self();
        }
        // Even rounds are Ann's and odd ones Bob's, five for each.
        for (int round = 0; round < 10; round++)
        {
            (string me, string other) = (both[round % 2], both[1 - round % 2]);
            Be(me);
            LookAt(other);
            LookAtFights();
            if (!Player.IsInGuild()) SitDownWith(other);
            Play();
            // One of them goes while the other one stays.
            if (round == 5) new GuildMoves().LeaveGuild(m_Dice);
            m_Own[me] = Self();
            Assert.True(m_Wrong.Count == 0, $"After {round} turns {me} reads\n{string.Join('\n', m_Wrong)}");
        }
    }

    public void Dispose() => m_Server.Dispose();
}
