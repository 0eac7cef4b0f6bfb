using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;

namespace Tyrmoria.LocalServer;

/// <summary>
/// The one place that knows who may call. It is asked before anything of a call is read, so it keeps those whom it knows in memory and
/// waits for nobody's work on the books.
/// </summary>
sealed class Doorkeeper
{
    const string Scheme = "Bearer ";

    /// <summary>A friend begins another castle now and then. Nobody fills the world with them.</summary>
    const int MostCastles = 10;

    sealed record Known(byte[] PassHash, string Id, string Address);

    /// <param name="Codes">hashes of those that may still be shown</param>
    sealed record Guests(Known[] In, HashSet<string> Codes);

    readonly GameWorld m_World;
    readonly Lock m_Changing = new();
    readonly Visitor m_Host;
    readonly Task<byte[]> m_HostPass;
    readonly ConcurrentDictionary<string, DateTime> m_LastCalls = [];
    volatile Guests? m_Guests;

    public Doorkeeper(GameWorld world)
    {
        m_World = world;
        m_Host = new Visitor(null, world.Settings.SigningKey, world.Settings.ClientId, null);
        // The first use of the system's cryptography takes its time, and the server hasn't told its address yet.
        m_HostPass = Task.Run(() => Hash(DoorPass.OfHost(world.Settings.SigningKey)));
    }

    /// <summary>The call came by the door of this machine.</summary>
    public Visitor? AdmitHost(HttpRequest request) =>
        ReadPass(request) is { } pass && CryptographicOperations.FixedTimeEquals(Hash(pass), m_HostPass.GetAwaiter().GetResult()) ? m_Host : null;

    /// <summary>It came by the friends' door, where nobody is the host.</summary>
    public Visitor? AdmitFriend(HttpRequest request)
    {
        if (ReadPass(request) is not { } pass) return null;
        byte[] hash = Hash(pass);
        Known? found = null;
        // All are compared, so that the time tells nothing.
        foreach (Known friend in Everybody.In) if (CryptographicOperations.FixedTimeEquals(friend.PassHash, hash)) found = friend;
        if (found is null) return null;
        m_LastCalls[found.Id] = m_World.Now;
        return new Visitor(found.Id, pass, found.Id, found.Address);
    }

    /// <summary>Since the server began.</summary>
    public DateTime? LastCall(string friend) => m_LastCalls.TryGetValue(friend, out DateTime time) ? time : null;

    /// <summary>He may have been shut out while he waited for an answer.</summary>
    public bool IsStillIn(Visitor visitor) => visitor.IsHost || Array.Exists(Everybody.In, friend => friend.Id == visitor.FriendId);

    /// <summary>Somebody was invited with this code. Whoever only guesses keeps nobody from the books.</summary>
    public bool KnowsCode(string hash) => Everybody.Codes.Contains(hash);

    /// <summary>Whoever has another one's token or identity as well can do nothing with it. Asked within the work on the books.</summary>
    public bool MayOpen(Visitor visitor, string player) => visitor.IsHost || Of(visitor)?.Players.Contains(player) == true;

    public bool HasRoomForCastle(Visitor friend) => Of(friend) is { Players.Count: < MostCastles };

    /// <summary>From now on the castle is his as well.</summary>
    public void Give(Visitor visitor, string player) => Of(visitor)?.Players.Add(player);

    /// <summary>Work on the list of friends. Whom it lets in or shuts out is so from that moment on.</summary>
    public T Change<T>(Func<FriendsState, T> work)
    {
        lock (m_Changing)
        {
            Guests? known = null;
            T result = m_World.Transact(() =>
            {
                FriendsState friends = m_World.Ledgers.World.Friends;
                T done = work(friends);
                known = Collect(friends);
                return done;
            });
            m_Guests = known;
            return result;
        }
    }

    /// <summary>How secrets lie in the players' file.</summary>
    public static string HashText(string secret) => Convert.ToHexStringLower(Hash(secret));

    Guests Everybody
    {
        get
        {
            if (m_Guests is null) Change(static _ => true);
            return m_Guests!;
        }
    }

    static Guests Collect(FriendsState friends) => new(
        [.. friends.All.Where(static friend => friend.IsIn)
            .Select(static friend => new Known(Convert.FromHexString(friend.PassHash!), friend.Id, friend.Address))],
        [.. friends.All.Where(static friend => !friend.IsShutOut).Select(static friend => friend.CodeHash)]);

    Friend? Of(Visitor visitor) => visitor.FriendId is { } id ? m_World.Ledgers.World.Friends.Find(id) : null;

    static byte[] Hash(string secret) => SHA256.HashData(Encoding.UTF8.GetBytes(secret));

    static string? ReadPass(HttpRequest request) =>
        request.Headers.Authorization is [{ Length: DoorPass.Length + 7 } text] && text.StartsWith(Scheme, StringComparison.Ordinal)
            ? text[Scheme.Length..] : null;
}
