namespace Tyrmoria.LocalServer;

/// <summary>Somebody who was invited, and perhaps has come with one of his machines.</summary>
public sealed class Friend
{
    public string Id { get; init; } = "";

    /// <summary>Of the code in his invitation, and of the pass that his game has made. Whoever reads the players' file gets in with neither.</summary>
    public string CodeHash { get; set; } = "";
    public string? PassHash { get; set; }

    public DateTime InvitedAt { get; set; }

    /// <summary>An invitation that stays good, for everybody who gets a copy of a game that names it.</summary>
    public bool IsForAll { get; init; }

    /// <summary>By which he reaches the server: behind a router or a proxy, the server itself could not tell.</summary>
    public string Address { get; set; } = "";

    public bool IsShutOut { get; set; }

    /// <summary>The castles that he may open.</summary>
    public HashSet<string> Players { get; init; } = [];

    public bool HasCome => PassHash is not null;
    public bool IsIn => HasCome && !IsShutOut;
}

/// <summary>Everybody who was invited, and the door that waits for them.</summary>
[StoredAs("friends")]
public sealed class FriendsState : WorldPart
{
    public static readonly TimeSpan InvitationLife = TimeSpan.FromDays(7);

    public List<Friend> All { get; init; } = [];

    /// <summary>It stands in every invitation, so it stays the same. 0 before the first one.</summary>
    public int Port { get; set; }

    /// <summary>Where friends reach this machine, when the host has said it; empty for its address in the network.</summary>
    public string Address { get; set; } = "";

    public Friend? Find(string id) => All.Find(friend => friend.Id == id);

    /// <summary>With a castle's key he plays on several, and each of them was invited.</summary>
    public IEnumerable<Friend> MachinesOf(Friend friend) =>
        friend.HasCome ? All.Where(other => other.IsIn && (other == friend || other.Players.Overlaps(friend.Players))) : [];

    public bool IsAwaited(Friend friend, DateTime now) => !friend.HasCome && (friend.IsForAll || now - friend.InvitedAt < InvitationLife);

    /// <summary>Somebody is in or may come. Otherwise nothing listens outside of this machine.</summary>
    public bool NeedsDoor(DateTime now) => All.Exists(friend => friend.IsIn || IsAwaited(friend, now));
}

partial class WorldState { public FriendsState Friends => Part<FriendsState>(); }
