using System.Text.Json;

namespace Tyrmoria.Core;

/// <summary>A friend's server, and what this game needs to come in there.</summary>
/// <param name="Pass">made by this game when it joined</param>
/// <param name="ClientId">as the server knows this game; none while the answer to an invitation is missing</param>
/// <param name="Code">of the latest invitation: with the same pass it may be shown again</param>
/// <param name="Host">the friend's name there; none before the first visit, and where a server runs by itself</param>
public sealed record JoinedServer(string Address, string? Fingerprint, string Pass, string? ClientId, string Code, string? Host = null);

/// <summary>
/// The friends' servers that this player may enter, and the one that he plays on, in a small file that only he can read: it is looked for at
/// each start, before anything else.
/// </summary>
public static class JoinedServers
{
    sealed record Kept(string? PlaysOn, JoinedServer[] Known);

    static readonly JsonSerializerOptions s_Json = new() { PropertyNamingPolicy = JsonNamingPolicy.SnakeCaseLower, WriteIndented = true };

    static string Place => DataFolder.File("friends.json");

    /// <summary>None for whoever plays in his own castle.</summary>
    public static JoinedServer? Current => File.Exists(Place) && Read() is { PlaysOn: { } address } kept ? Find(kept, address) : null;

    /// <summary>For a player who names the address himself.</summary>
    public static JoinedServer? At(string address) => Find(Read(), GameServerInfo.ValidateUrl(address)!);

    /// <summary>Where he has been, the latest first. What has moved away from an address is found there no more.</summary>
    public static IReadOnlyList<JoinedServer> Visited =>
        [.. Read().Known.Where(static server => server.ClientId is not null).Reverse().DistinctBy(static server => server.Address)];

    /// <summary>
    /// The server of an invitation, if this game has a pass for it: his castle there is waiting. A machine may have moved to another address.
    /// </summary>
    public static JoinedServer? Find(Invitation invitation) => Array.FindLast(Read().Known,
        server => invitation.Fingerprint is { } known ? server.Fingerprint == known : server.Fingerprint is null && server.Address == invitation.Address);

    /// <summary>Known from now on, in the place of what was known of the same server.</summary>
    public static void Keep(JoinedServer server)
    {
        Kept kept = Read();
        Write(kept with { Known = PutLast(kept, server) });
    }

    static JoinedServer[] PutLast(Kept kept, JoinedServer server) => [.. kept.Known.Where(known => known.Pass != server.Pass), server];

    /// <param name="server">none for his own castle</param>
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
