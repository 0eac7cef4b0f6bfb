using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>A player's data as the client reads it at every start; each part adds its own.</summary>
static class Profile
{
    public static JsonObject Write(PlayerState player, DateTime now)
    {
        // The parts add fights here that were interrupted.
        JsonObject profile = new() { ["resolutions"] = new JsonObject() };
        foreach (PlayerPart part in player.Parts()) part.Tell(profile, player, now);
        return profile;
    }
}
