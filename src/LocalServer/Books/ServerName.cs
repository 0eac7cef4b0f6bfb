namespace Tyrmoria.LocalServer;

/// <summary>By this name games remember who plays here. It lies with the players, or a lost file of settings would lock them all out.</summary>
[StoredAs("server")]
public sealed class ServerName : WorldPart
{
    public string Id { get; set; } = "";
}

partial class WorldState { public ServerName Server => Part<ServerName>(); }
