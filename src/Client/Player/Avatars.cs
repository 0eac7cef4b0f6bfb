/*
 * Adds to Helper a reader for the player's avatar id.
 */
namespace Tyrmoria.Client;

public static class Avatars
{
    extension(Helper)
    {
        public static string? ParsePlayerAvatar(JsonObject json) => json.GetString("avatar_id", null);
    }
}
