using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;

namespace Tyrmoria.LocalServer;

/// <summary>
/// Decides who may call the server. It is asked before anything else of a request is read, so it keeps the known friends in memory instead of waiting for the
/// lock on the players' data.
/// </summary>
sealed class Doorkeeper
{
    const string Scheme = "Bearer ";

    /// <summary>The most castles that one friend can have. Friends begin another one now and then, but mustn't fill the world with castles.</summary>
    const int MostCastles = 10;

    sealed record Known(byte[] PassHash, string Id, string Address);

    /// <param name="Codes">hashes of the invitation codes that may still be used</param>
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
        // The first use of the system's cryptography is slow, so it runs in the background while the server is still starting.
        m_HostPass = Task.Run(() => Hash(DoorPass.OfHost(world.Settings.SigningKey)));
    }

    /// <summary>The sender of a request from this machine; null without the host's pass.</summary>
    public Visitor? AdmitHost(HttpRequest request) =>
        ReadPass(request) is { } pass && CryptographicOperations.FixedTimeEquals(Hash(pass), m_HostPass.GetAwaiter().GetResult()) ? m_Host : null;

    /// <summary>The sender of a request at the friends' door; null without a friend's pass. The host's pass isn't accepted there.</summary>
    public Visitor? AdmitFriend(HttpRequest request)
    {
        if (ReadPass(request) is not { } pass) return null;
        byte[] hash = Hash(pass);
        Known? found = null;
        // All passes are compared, so that the response time reveals nothing.
        foreach (Known friend in Everybody.In) if (CryptographicOperations.FixedTimeEquals(friend.PassHash, hash)) found = friend;
        if (found is null) return null;
        m_LastCalls[found.Id] = m_World.Now;
        return new Visitor(found.Id, pass, found.Id, found.Address);
    }

    /// <summary>When the friend last called; null if there has been no call since the server started.</summary>
    public DateTime? LastCall(string friend) => m_LastCalls.TryGetValue(friend, out DateTime time) ? time : null;

    /// <summary>Whether the visitor still has access. A friend may have been shut out while the request waited for its answer.</summary>
    public bool IsStillIn(Visitor visitor) => visitor.IsHost || Array.Exists(Everybody.In, friend => friend.Id == visitor.FriendId);

    /// <summary>Whether an invitation has this code. It is checked in memory, so that guessed codes don't take the lock on the players' data.</summary>
    public bool KnowsCode(string hash) => Everybody.Codes.Contains(hash);

    /// <summary>
    /// Whether the visitor may open this player's castle. Another player's token or identity alone isn't enough. Must be called within a transaction.
    /// </summary>
    public bool MayOpen(Visitor visitor, string player) => visitor.IsHost || Of(visitor)?.Players.Contains(player) == true;

    public bool HasRoomForCastle(Visitor friend) => Of(friend) is { Players.Count: < MostCastles };

    /// <summary>Lets the visitor open this castle from now on.</summary>
    public void Give(Visitor visitor, string player) => Of(visitor)?.Players.Add(player);

    /// <summary>Changes the list of friends. Friends who are let in or shut out by it are so at once.</summary>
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

    /// <summary>The hash as which a secret is stored in the players' file.</summary>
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
