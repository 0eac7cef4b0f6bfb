namespace Tyrmoria.Client;

/// <summary>The player's guild, and the player's help for its members.</summary>
public sealed partial class PlayerProfile
{
    /// <summary>Raised also to reset what belongs to a guild, like its siege.</summary>
    public static event Action? OnGuildInfoChanged;

    int m_ScoutHelpAttempts;
    DateTime m_ScoutHelpAttemptsResetTime;

    public string? GuildId { get; private set; }
    public GuildRole GuildRole { get; private set; } = GuildRole.None;
    public string? GuildName { get; private set; }
    public string? GuildAvatarId { get; private set; }

    public bool IsInGuild() => !string.IsNullOrEmpty(GuildId);
    public bool IsGuildAvailable() => Base.IsBuildingRepaired(BaseBuildingType.castle);

    public void SetGuild(string id, GuildRole role, string name, string? avatarId)
    {
        (GuildId, GuildRole, GuildName, GuildAvatarId) = (id, role, Helper.GetGuildName(name), avatarId);
        OnGuildInfoChanged.RaiseSafely();
    }

    public void ClearGuild()
    {
        (GuildId, GuildRole, GuildName, GuildAvatarId) = (null, GuildRole.None, null, null);
        OnGuildInfoChanged.RaiseSafely();
    }

    public void SetGuildRole(GuildRole role) => GuildRole = role;

    public void IncrementScoutHelpAttempts()
    {
        TryResetScoutHelpAttempts();
        m_ScoutHelpAttempts++;
    }

    /// <summary>For help that didn't count.</summary>
    public void TakeBackScoutHelpAttempt()
    {
        TryResetScoutHelpAttempts();
        m_ScoutHelpAttempts = Math.Max(0, m_ScoutHelpAttempts - 1);
    }

    public int GetScoutHelpAttemptsLeft()
    {
        TryResetScoutHelpAttempts();
        return Math.Max(0, GameData.Instance.Scout.FreeHelpAttempts - m_ScoutHelpAttempts);
    }

    public int GetScoutHelpPrice()
    {
        TryResetScoutHelpAttempts();
        return GameData.Instance.Scout.GetHelpAttemptPrice(m_ScoutHelpAttempts - GameData.Instance.Scout.FreeHelpAttempts);
    }

    public void TryResetScoutHelpAttempts()
    {
        if (m_ScoutHelpAttemptsResetTime > ServerTime.UtcNow) return;
        m_ScoutHelpAttempts = 0;
        m_ScoutHelpAttemptsResetTime = Helper.ParseGameTimer(GameData.Instance.Scout.HelpAttemptsResetTimerId);
    }

    void ReadScoutHelp(JsonObject profile)
    {
        m_ScoutHelpAttempts = profile.GetInt("scout_help_attempts", 0);
        m_ScoutHelpAttemptsResetTime = Helper.ParseGameTimer(GameData.Instance.Scout.HelpAttemptsResetTimerId, profile.GetTime("scout_help_attempts_reset"));
        TryResetScoutHelpAttempts();
    }

    void ReadGuild(JsonObject guild)
    {
        GuildId = guild.Get<string>("id");
        GuildRole = Helper.ParseEnum(guild["role"]?.ToString(), GuildRole.None, ignoreCase: true);
        GuildName = guild.Get<string>("name") is { } name ? Helper.GetGuildName(name) : null;
        GuildAvatarId = guild.Get<string>("avatar");
    }
}
