namespace Tyrmoria.LocalServer;

/// <summary>
/// The id by which games remember their accounts on this server. It is stored with the players: otherwise a lost settings file would lock them all out.
/// </summary>
[StoredAs("server")]
public sealed class ServerName : WorldPart
{
    public string Id { get; set; } = "";
}

partial class WorldState { public ServerName Server => Part<ServerName>(); }
