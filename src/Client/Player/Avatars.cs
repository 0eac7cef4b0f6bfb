namespace Tyrmoria.Client;

public static class Avatars
{
    extension(Helper)
    {
        public static string? ParsePlayerAvatar(JsonObject json) => json.GetString("avatar_id", null);

        /// <summary>Players show a hero or a picture of their own; none for an id that is neither.</summary>
        public static string? GetPlayerAvatarPath(string? avatarId) =>
            UnitsDataStorage.Instance.GetById(avatarId)?.GetIconPath() ?? PlayerAvatarsDataStorage.Instance.GetById(avatarId)?.GetIconPath();
    }
}
