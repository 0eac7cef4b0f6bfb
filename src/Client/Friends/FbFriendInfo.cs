/*
 * Copies one entry of the game server's friends reply into read-only fields, so newer data needs a
 * new object.
 */
namespace Tyrmoria.Client;

/// <summary>A friend from the social network who plays this game too.</summary>
public sealed class FbFriendInfo(JsonObject json)
{
    public readonly string m_FbId = json.Get<string>("fb") ?? "";
    public readonly string m_PlatformId = json.Get<string>("platform_id") ?? "";
    public readonly string m_PlayerName = json.Get<string>("name") ?? "";
    public readonly string m_GuildName = Helper.GetGuildName(json.Get<string>("guild_name"));
    /// <summary>
    /// Stays null when absent, unlike the ids and the name above, which become empty strings.
    /// </summary>
    public readonly string? m_PlayerAvatarId = json.Get<string>("avatar_id");
    public readonly int m_PlayerLevel = json.GetInt("level");
    public readonly DateTime m_LastOnline = json.GetTime("last_online", default);
}
