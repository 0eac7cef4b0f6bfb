using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>Everybody who was invited to a server is a friend of all others there.</summary>
static class FriendActions
{
    const int MostFriends = 100;

    /// <summary>The letters are named from the reader's point of view: the reader has won when the attacker has lost.</summary>
    const string PracticeWon = "mail_practice_won", PracticeLost = "mail_practice_lost", PracticeCounted = "mail_practice_counted";

    /// <summary>All other players who aren't neighbours, the one who was seen last first.</summary>
    public static List<string> RealPlayers(ActionContext context) => context.Database.Query(
        "select id from players where id <> $1 and id not in (select value from json_each($2)) order by seen desc limit $3",
        static row => row.GetString(0), context.Player.Id, JsonSerializer.Serialize(context.World.Neighbours.Ids), MostFriends);

    /// <summary>Whether the id is that of another player who isn't a neighbour.</summary>
    public static bool IsRealPlayer(ActionContext context, string id) =>
        id != context.Player.Id && !context.World.Neighbours.Ids.Contains(id) && context.People.Find(id) is not null;

    /// <summary>
    /// Writes a friend how a practice fight against the friend's squad has ended. Many fights would fill the mailbox, so earlier letters that were not read yet
    /// are replaced by one that counts all fights. Letters that were read stay.
    /// </summary>
    public static void TellOfPractice(ActionContext context, string friend, bool isWon)
    {
        (int fights, int held) = (1, isWon ? 0 : 1);
        foreach (Letter letter in context.Letters.Of(friend, context.Now).Where(letter => letter is { IsSaved: false, IsRead: false }
            && letter.ReferenceId is PracticeWon or PracticeLost or PracticeCounted && (string?)letter.Meta?["player_id"] == context.Player.Id))
        {
            fights += (int?)letter.Meta!["fights"] ?? 1;
            held += (int?)letter.Meta["held"] ?? (letter.ReferenceId == PracticeWon ? 1 : 0);
            context.Letters.Delete(friend, letter.Number);
        }
        JsonObject meta = new() { ["player_id"] = context.Player.Id, ["player_name"] = context.People.Find(context.Player.Id)?.Name };
        if (fights > 1) (meta["fights"], meta["held"]) = (fights, held);
        context.Letters.Write(friend, fights > 1 ? PracticeCounted : isWon ? PracticeLost : PracticeWon, Gift.Nothing, context.Now, meta);
    }

    [Answers("FB.LIST.FRIENDS")]
    public static JsonObject List(ActionContext context)
    {
        HashSet<string> asked = [.. context.Payload.Texts("ids")];
        return new JsonObject
        {
            ["res"] = Wire.List(RealPlayers(context).Where(asked.Contains).Select(context.People.Find).OfType<Person>(), friend => new JsonObject
            {
                ["fb"] = friend.Id, ["platform_id"] = friend.Id, ["name"] = friend.Name, ["guild_name"] = context.GuildName(friend.GuildId),
                ["avatar_id"] = friend.AvatarId, ["level"] = friend.Level, ["last_online"] = Wire.Time(context.LastSeen(friend.Id)),
            }),
        };
    }
}
