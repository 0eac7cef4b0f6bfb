using System.Data.Common;
using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>
/// The players and what they may do. One request at a time works on the books; a small server for one machine needs
/// no more, and nothing can come between a player's check and its effect.
/// </summary>
public sealed class GameWorld : IDisposable
{
    /// <summary>What a game asks after the profile, as far as it takes its time.</summary>
    static readonly string[] s_FirstActions = ["QUESTS.LIST", "OFFER.FETCH"];

    readonly Lock m_Lock = new();
    readonly WorldClock m_Clock;
    internal Database Database { get; }

    public ServerSettings Settings { get; }

    internal PlayerStore Store { get; }
    internal Ledgers Ledgers { get; }
    internal Logins Logins { get; }
    internal Doorkeeper Doorkeeper { get; }
    internal People People => Store.People;

    /// <summary>What everybody plays by, and needed for nearly everything.</summary>
    internal Task<Archives> Reading { get; }

    internal Archives Archives => Reading.GetAwaiter().GetResult();

    public DateTime Now => m_Clock.Now;

    /// <inheritdoc cref="WorldClock.OnTheWall"/>
    public DateTime OnTheWall(DateTime time) => m_Clock.OnTheWall(time);

    internal GameWorld(ServerOptions options, Task<Archives> reading)
    {
        Reading = reading;
        m_Clock = new WorldClock(options.Clock);
        ServerSettings settings = ServerSettings.LoadOrCreate(options.DataFolder);
        Database = Database.Open(Database.FileIn(options.DataFolder));
        Store = new PlayerStore(Database);
        Ledgers = new Ledgers(Store, () => Now);
        Logins = new Logins(this);
        string name = Transact(() =>
        {
            m_Clock.GoOn(Ledgers.World.Clock, Store.LastSeen(), options.Forward);
            ServerName known = Ledgers.World.Server;
            if (known.Id.Length == 0) known.Id = settings.ServerId;
            return known.Id;
        });
        Settings = settings with { ServerId = name };
        Doorkeeper = new Doorkeeper(this);
    }

    /// <summary>
    /// Rehearses the start of the player who was here last, before his game asks for the profile: the first time takes a quarter of a second, and
    /// his game is busy with its window meanwhile.
    /// </summary>
    internal async Task ReadAhead()
    {
        // Sown dice fall for players only.
        if (Chance.Dice != Random.Shared) return;
        try
        {
            await Reading;
            await Task.Run(() => Transact(() => Store.LastPlayer() is { } id && Rehearse(id), isKept: false));
        }
        // Whoever asks for him will hear of it.
        catch (Exception reason) { Log.Warning($"The last player could not be read ahead: {reason.Message}"); }
    }

    internal bool Rehearse(string player)
    {
        Reply.Json(Logins.BeginGame(player));
        foreach (string action in s_FirstActions) Reply.Json(new ActionContext(this, Player(player), default).Run(action));
        return true;
    }

    /// <summary>Work on the books, alone and in one transaction: all that it touched is saved, or nothing of it happened.</summary>
    /// <inheritdoc cref="Database.Transact"/>
    internal T Transact<T>(Func<T> work, bool isKept = true)
    {
        lock (m_Lock)
        {
            try
            {
                T result = default!;
                Database.Transact(() =>
                {
                    result = work();
                    m_Clock.Keep(Ledgers.World);
                    Ledgers.Save();
                }, isKept);
                if (isKept) Ledgers.Release();
                else Ledgers.Forget();
                return result;
            }
            catch
            {
                Ledgers.Forget();
                throw;
            }
        }
    }

    internal PlayerState Player(string id) => Ledgers.Find(id) ?? throw new RefusedException(ServerErrorCode.UnknownToken, "the player is gone");

    /// <summary>
    /// A signed request: each number counts once. A repeated one gets the answer that it got before, whatever it was.
    /// </summary>
    internal Reply Act(Visitor visitor, byte[] body, string? sequence, string? signature)
    {
        using SignedRequest request = SignedRequest.Read(body, sequence, signature);
        if (!request.IsSignedBy(visitor, body)) throw RefusedException.OutOfStep("the signature does not fit");
        lock (m_Lock)
        {
            Session session = Logins.Require(visitor, request.Token);
            int next = Store.ReadSequence(session.PlayerId);
            // When a call has begun the count anew, its repetition has the next number as well.
            if ((request.Sequence < next || next == 0) && Store.ReadAnswer(session.PlayerId, request.Signature) is { } answer)
                return new Reply(answer.Status, answer.Body);
            if (request.Sequence == next) return ActOnce(session.PlayerId, request);
            Log.Warning($"{request.Envelope.PrintableType} has the number {request.Sequence} and not {next}");
            return Reply.Error(ServerErrorCode.SeqDesync);
        }
    }

    Reply ActOnce(string playerId, SignedRequest request)
    {
        try
        {
            return Transact(() =>
            {
                PlayerState player = Player(playerId);
                ActionContext context = new(this, player, request.Envelope.Payload);
                JsonObject told = context.Run(request.Envelope.Type);
                // Whoever was in the game when the server got new rules plays by the old ones until he hears of it.
                told["meta"] = Archives.Name();
                return Answer(Reply.Json(told), context.BeginsCountAnew ? 0 : request.Sequence + 1);
            });
        }
        catch (RefusedException refusal)
        {
            Log.Warning($"{request.Envelope.PrintableType} refused: {refusal.Message}");
            return Transact(() => Answer(Reply.Refused(refusal), request.Sequence + 1));
        }
        catch (Exception mistake) when (mistake is not (DbException or IOException or OutOfMemoryException))
        {
            // Repeating it would fail again: the client hears of it at once.
            Log.Error($"{request.Envelope.PrintableType} failed", mistake);
            return Transact(() => Answer(Reply.Error(ErrorCode.Mistake, 500), request.Sequence + 1));
        }

        Reply Answer(Reply reply, int next)
        {
            Store.KeepAnswer(playerId, next, new StoredAnswer(request.Signature, reply.Status, reply.Body), Now);
            return reply;
        }
    }

    public void Dispose()
    {
        Database.KeepIfGone();
        Database.Dispose();
    }
}
