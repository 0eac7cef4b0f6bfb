using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>A player as the client reads it at every start: each part tells its own.</summary>
static class Profile
{
    public static JsonObject Write(PlayerState player, DateTime now)
    {
        // Fights that were broken off join it here.
        JsonObject profile = new() { ["resolutions"] = new JsonObject() };
        foreach (PlayerPart part in player.Parts()) part.Tell(profile, player, now);
        return profile;
    }
}
