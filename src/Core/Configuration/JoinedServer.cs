using System.Text.Json;

namespace Tyrmoria.Core;

/// <summary>A friend's server, and what this game needs to join it.</summary>
/// <param name="Pass">made by this game when it joined</param>
/// <param name="ClientId">the server's id for this game; null until the server has replied to the invitation</param>
/// <param name="Code">the code of the latest invitation; with the same pass it may be sent again</param>
/// <param name="Host">the friend's name there; null before the first visit, and for a server that belongs to no player</param>
public sealed record JoinedServer(string Address, string? Fingerprint, string Pass, string? ClientId, string Code, string? Host = null);

/// <summary>
/// The friends' servers that this player may join, and the one in use, in a small file that only its owner can read. It is read at each start, before
/// anything else.
/// </summary>
public static class JoinedServers
{
    sealed record Kept(string? PlaysOn, JoinedServer[] Known);

    static readonly JsonSerializerOptions s_Json = new() { PropertyNamingPolicy = JsonNamingPolicy.SnakeCaseLower, WriteIndented = true };

    static string Place => DataFolder.File("friends.json");

    /// <summary>Null for players who play in their own castle.</summary>
    public static JoinedServer? Current => File.Exists(Place) && Read() is { PlaysOn: { } address } kept ? Find(kept, address) : null;

    /// <summary>The joined server at an address that the player has named; null if none was joined there.</summary>
    public static JoinedServer? At(string address) => Find(Read(), GameServerInfo.ValidateUrl(address)!);

    /// <summary>The servers that the player has joined, the latest first. If several were at the same address, only the latest one is listed.</summary>
    public static IReadOnlyList<JoinedServer> Visited =>
        [.. Read().Known.Where(static server => server.ClientId is not null).Reverse().DistinctBy(static server => server.Address)];

    /// <summary>
    /// The server of an invitation, if this game has a pass for it already: then the player's castle is still there. A server with a fingerprint is found
    /// even if its address has changed.
    /// </summary>
    public static JoinedServer? Find(Invitation invitation) => Array.FindLast(Read().Known,
        server => invitation.Fingerprint is { } known ? server.Fingerprint == known : server.Fingerprint is null && server.Address == invitation.Address);

    /// <summary>Adds the server, or replaces the entry with the same pass.</summary>
    public static void Keep(JoinedServer server)
    {
        Kept kept = Read();
        Write(kept with { Known = PutLast(kept, server) });
    }

    static JoinedServer[] PutLast(Kept kept, JoinedServer server) => [.. kept.Known.Where(known => known.Pass != server.Pass), server];

    /// <param name="server">null for the player's own castle</param>
    public static void PlayOn(JoinedServer? server)
    {
        if (server is null && !File.Exists(Place)) return;
        Kept kept = Read();
        Write(new Kept(server?.Address, server is null ? kept.Known : PutLast(kept, server)));
    }

    static JoinedServer? Find(Kept kept, string address) => Array.FindLast(kept.Known, server => server.Address == address && server.ClientId is not null);

    static Kept Read()
    {
        try
        {
            if (File.Exists(Place) && JsonSerializer.Deserialize<Kept>(File.ReadAllText(Place), s_Json) is { Known: not null } kept) return kept;
        }
        catch (Exception reason) when (reason is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The friends' servers can't be read: {reason.Message}");
        }
        return new Kept(null, []);
    }

    static void Write(Kept kept) => SafeFile.Write(Place, JsonSerializer.Serialize(kept, s_Json), isPrivate: true);
}
