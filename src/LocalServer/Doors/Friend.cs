namespace Tyrmoria.LocalServer;

/// <summary>An invited friend, or one of the machines of a friend who has joined.</summary>
public sealed class Friend
{
    public string Id { get; init; } = "";

    /// <summary>
    /// The hashes of the invitation's code and of the pass that the friend's game has made. Nobody who reads the players' file can get in with them.
    /// </summary>
    public string CodeHash { get; set; } = "";
    public string? PassHash { get; set; }

    public DateTime InvitedAt { get; set; }

    /// <summary>Whether this invitation never expires and is for everybody who gets a copy of a game that was published with it.</summary>
    public bool IsForAll { get; init; }

    /// <summary>The address at which the friend reaches the server. Behind a router or a proxy, the server itself could not find it out.</summary>
    public string Address { get; set; } = "";

    public bool IsShutOut { get; set; }

    /// <summary>The castles that the friend may open.</summary>
    public HashSet<string> Players { get; init; } = [];

    public bool HasCome => PassHash is not null;
    public bool IsIn => HasCome && !IsShutOut;
}

/// <summary>All invited friends, and the address of the door through which they come in.</summary>
[StoredAs("friends")]
public sealed class FriendsState : WorldPart
{
    public static readonly TimeSpan InvitationLife = TimeSpan.FromDays(7);

    public List<Friend> All { get; init; } = [];

    /// <summary>The port of the friends' door. It is part of every invitation, so it never changes. 0 before the first invitation.</summary>
    public int Port { get; set; }

    /// <summary>The address at which friends reach this machine, if the host has entered one; empty for its address in the local network.</summary>
    public string Address { get; set; } = "";

    public Friend? Find(string id) => All.Find(friend => friend.Id == id);

    /// <summary>All machines of a friend. The castle's key allows several, and each of them has its own invitation.</summary>
    public IEnumerable<Friend> MachinesOf(Friend friend) =>
        friend.HasCome ? All.Where(other => other.IsIn && (other == friend || other.Players.Overlaps(friend.Players))) : [];

    public bool IsAwaited(Friend friend, DateTime now) => !friend.HasCome && (friend.IsForAll || now - friend.InvitedAt < InvitationLife);

    /// <summary>Whether any friend has joined or may still join. Otherwise the server can't be reached from other machines.</summary>
    public bool NeedsDoor(DateTime now) => All.Exists(friend => friend.IsIn || IsAwaited(friend, now));
}

partial class WorldState { public FriendsState Friends => Part<FriendsState>(); }
