namespace Tyrmoria.Client;

/// <summary>A member of a guild, and what they have brought it.</summary>
public sealed class GuildMemberInfo(JsonObject json)
{
    const int Unranked = -1;

    public string? m_Id { get; } = json.Get<string>("id");

    /// <summary>As the player wrote it: escape it before it goes into a text with markup.</summary>
    public string? m_Name { get; } = json.Get<string>("name");

    public string? m_Avatar { get; } = json.Get<string>("avatar_id");
    public int m_Level { get; } = json.GetInt("level", 0);
    public int m_VipLevel { get; } = json.GetInt("vip_level", 0);
    public GuildRole GuildRole { get; private set; } = (GuildRole)json.GetInt("role", 0);
    public int m_Rank { get; } = json.GetInt("pvp_rank", Unranked);
    public bool m_IsOnline { get; } = json.GetBool("online");
    public DateTime m_LastOnline { get; } = json.GetTime("last_online", DateTime.MinValue);
    public int m_CurrentChestKeys { get; } = json.GetInt("guild_current_chest_input");
    public int m_TotalChestKeys { get; } = json.GetInt("guild_total_chest_input");
}
