using System.Data.Common;
using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>
/// The players and what they may do. Only one request at a time works on the data: that is enough for a small server on one machine, and nothing can change
/// between the check of a request and its effect.
/// </summary>
public sealed class GameWorld : IDisposable
{
    /// <summary>The slow ones of the requests that a game sends after it has read the profile.</summary>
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

    /// <summary>Reads the balance and the texts, which nearly every request needs.</summary>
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
    /// Runs the first requests of the player who was here last, before the game sends them, and saves nothing. The first time takes a quarter of a second, and
    /// meanwhile the game is busy opening its window.
    /// </summary>
    internal async Task ReadAhead()
    {
        // With a fixed seed, only requests of players may draw random numbers.
        if (Chance.Dice != Random.Shared) return;
        try
        {
            await Reading;
            await Task.Run(() => Transact(() => Store.LastPlayer() is { } id && Rehearse(id), isKept: false));
        }
        // If the player's own request fails as well, the game is told.
        catch (Exception reason) { Log.Warning($"The last player could not be read ahead: {reason.Message}"); }
    }

    internal bool Rehearse(string player)
    {
        Reply.Json(Logins.BeginGame(player));
        foreach (string action in s_FirstActions) Reply.Json(new ActionContext(this, Player(player), default).Run(action));
        return true;
    }

    /// <summary>Runs work on the data under the lock and in one transaction: either all its changes are saved or none.</summary>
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
    /// Answers a signed request. Each sequence number is applied only once: a repeated request gets the reply that it got before, even a refusal.
    /// </summary>
    internal Reply Act(Visitor visitor, byte[] body, string? sequence, string? signature)
    {
        using SignedRequest request = SignedRequest.Read(body, sequence, signature);
        if (!request.IsSignedBy(visitor, body)) throw RefusedException.OutOfStep("the signature does not fit");
        lock (m_Lock)
        {
            Session session = Logins.Require(visitor, request.Token);
            int next = Store.ReadSequence(session.PlayerId);
            // After a call that restarts the numbering the next number is 0, and the repetition of that call isn't below it.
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
                // A game that was running when the server got a new balance uses the old one until it is told.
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
            // Repeating the call would fail again, so the client is told at once.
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
