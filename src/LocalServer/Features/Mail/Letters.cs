using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>A letter in a player's mailbox.</summary>
public sealed record Letter(long Number, string ReferenceId, DateTime Created, bool IsRead, bool IsSaved, Gift Gift, JsonObject? Meta);

/// <summary>The mailboxes of all players, and the only way to write a letter. Prizes that a player wins while away come by letter.</summary>
public sealed class Letters(Database database, DateTime arrival)
{
    const string Columns = "id, reference, created, read, saved, gift, meta";

    static readonly Lazy<TimeSpan> s_Life = new(static () => Days("days")), s_LifeOfNews = new(static () => Days("days_of_news"));

    /// <summary>The letters that are written while a player catches up; null at other times.</summary>
    List<(DateTime Sent, Action Write)>? m_Late;

    static TimeSpan Days(string key) => TimeSpan.FromDays(ServerSource.Read("letters").Number(key));

    /// <summary>Whether the letter is about something that is soon over, and therefore expires after a few days.</summary>
    static bool IsShortLived(string reference) =>
        MailboxDataStorage.Instance.GetById(reference)?.MailType is MailboxMailType.ScoutReward or MailboxMailType.BossReward;

    /// <summary>
    /// <paramref name="reference"/> is the id of a letter in the balance's "mailbox" and decides its text; <paramref name="meta"/> contains the values that
    /// this text needs. <paramref name="sent"/> may be in the past: a prize is as old as the event for which it was won, unless its letter expires after a few
    /// days.
    /// </summary>
    public void Write(string player, string reference, Gift gift, DateTime sent, JsonObject? meta = null)
    {
        MailboxData kind = MailboxDataStorage.Instance.GetById(reference) ?? throw new InvalidDataException($"There is no letter '{reference}'.");
        TimeSpan life = (kind.HasWords || !gift.IsEmpty() ? s_Life : s_LifeOfNews).Value;
        // The few days begin when the letter arrives. Otherwise a player who was away for longer would never see it.
        if (IsShortLived(reference)) (sent, life) = (arrival, TimeSpan.FromSeconds(GameData.Instance.Global.MailLifeTimeInSec));
        if (gift.Avatars.Count > 0) (meta ??= [])["avatars"] = Wire.Texts(gift.Avatars);
        if (m_Late is null) Put();
        else m_Late.Add((sent, Put));

        void Put() => database.Run("insert into letters(player, reference, created, gone, gift, meta) values($1, $2, $3, $4, $5, $6)",
            player, reference, sent.Ticks, (sent + life).Ticks, gift.Write(), (object?)meta?.ToJsonString() ?? DBNull.Value);
    }

    /// <summary>
    /// Stores the letters that are written while a player catches up in the order of their dates. Each feature settles the whole absence at once, so the
    /// letters would otherwise be sorted by feature.
    /// </summary>
    public void PutInOrder(Action catchUp)
    {
        m_Late = [];
        try { catchUp(); }
        finally
        {
            List<(DateTime Sent, Action Write)> late = m_Late;
            m_Late = null;
            foreach ((_, Action write) in late.OrderBy(static letter => letter.Sent)) write();
        }
    }

    /// <summary>The player's letters, the latest first. Letters that have expired are left out, unless the player has saved them.</summary>
    public List<Letter> Of(string player, DateTime now, long before = long.MaxValue, int most = int.MaxValue) => database.Query(
        $"select {Columns} from letters where player = $1 and id < $2 and (gone > $3 or saved = 1) order by id desc limit $4",
        Read, player, before, now.Ticks, most);

    /// <summary>Null when the letter was claimed or deleted, or has expired.</summary>
    public Letter? Find(string player, long number, DateTime now) => database.Query(
        $"select {Columns} from letters where player = $1 and id = $2 and (gone > $3 or saved = 1)", Read, player, number, now.Ticks).FirstOrDefault();

    public void MarkAsRead(string player, long number) => database.Run("update letters set read = 1 where player = $1 and id = $2", player, number);
    public void Keep(string player, long number, bool isSaved) =>
        database.Run("update letters set saved = $3 where player = $1 and id = $2", player, number, isSaved);
    public void TakeGift(string player, long number) =>
        database.Run("update letters set gift = $3 where player = $1 and id = $2", player, number, Gift.Nothing.Write());
    public void Delete(string player, long number) => database.Run("delete from letters where player = $1 and id = $2", player, number);

    public (int Unread, int Total) Count(string player, DateTime now) => database.Query(
        "select coalesce(sum(read = 0), 0), count(*) from letters where player = $1 and (gone > $2 or saved = 1)",
        static row => (row.GetInt32(0), row.GetInt32(1)), player, now.Ticks)[0];

    /// <summary>The date of the oldest letter with a gift that expires after a few days; null when there is none. Saved letters don't expire.</summary>
    public DateTime? OldestShortLived(string player, DateTime now) => database.Query(
            "select reference, min(created) from letters where player = $1 and gone > $2 and saved = 0 and gift <> $3 group by reference",
            static row => (Reference: row.GetString(0), Created: new DateTime(row.GetInt64(1), DateTimeKind.Utc)), player, now.Ticks, Gift.Nothing.Write())
        .Where(static row => IsShortLived(row.Reference)).Min(static row => (DateTime?)row.Created);

    static Letter Read(SqliteDataReader row) => new(row.GetInt64(0), row.GetString(1), new DateTime(row.GetInt64(2), DateTimeKind.Utc),
        row.GetBoolean(3), row.GetBoolean(4), Gift.Read(row.GetString(5)), row.IsDBNull(6) ? null : JsonNode.Parse(row.GetString(6))!.AsObject());
}

partial class ActionContext { public Letters Letters { get; } = new(world.Database, world.Now); }
