using System.Text.Json.Nodes;

namespace Tyrmoria.Core;

/// <summary>What this run of the client knows besides the player's profile: its server, its balance, its switches.</summary>
public static class LocalGameState
{
    public const string DevelopmentEnvName = "Development";
    public const string StageEnvName = "Stage";
    public const string ProductionEnvName = "Production";

    public static event Action? OnMusicSettingsChanged;
    public static event Action? OnSoundsSettingsChanged;
    public static event Action? OnCampaignDifficultyChanged;

    static string? m_CurrentVersionCode;

    public static string? m_BalanceVersion { get; set; }
    public static int m_BalanceRevision { get; set; }
    /// <summary>The server has another balance by now; the hub offers a restart.</summary>
    public static bool m_BalanceVersionChanged { get; set; }

    /// <summary>1 at the first start, one more with every restart of the game within the program.</summary>
    public static int SessionCounter { get; set; } = 1;

    public static bool IsMusicEnabled { get; private set; }
    public static bool IsSoundsEnabled { get; private set; }
    public static bool BlockCommonChatNotifications { get; private set; }
    public static bool BlockGuildChatNotifications { get; private set; }
    public static bool RateAppDialogShowed { get; private set; }
    public static bool IsWinLastBattle { get; set; }
    public static MissionDifficulty ChosenCampaignDifficulty { get; private set; }

    public static ServerConfig? ServerConfig { get; private set; }
    public static ServerConnectionType GameServerConnectionType { get; set; } = ServerConnectionType.Proxy;
    public static ServerConnectionType CentralServerConnectionType { get; set; } = ServerConnectionType.Proxy;
    /// <summary>The sign-in providers that are linked to the account.</summary>
    public static List<string> AuthProviders { get; } = [];
    /// <summary>The testers of this version are on servers of their own, and nothing is sent to the analytics.</summary>
    public static bool IsQaModeActive { get; set; }

    static LocalGameState() => ReadSwitches();

    /// <summary>A game server that the player chose before a restart. It takes precedence over the stored one.</summary>
    public static string? TargetServerId { get; set; }

    public static GameServerInfo? CurrentGameServerInfo
    {
        get;
        set
        {
            field = value;
            // Each server has its own campaign, and with it its own choice.
            if (value is not null) ChosenCampaignDifficulty = StoredDifficulty();
        }
    }

    static MissionDifficulty StoredDifficulty()
    {
        int stored = LocalPlayerPrefs.GetInt(PlayerPrefKey.chosen_campaign_difficulty);
        return stored is >= 0 and < (int)MissionDifficulty.Count ? (MissionDifficulty)stored : MissionDifficulty.Normal;
    }

    /// <summary>Resets everything that another account or server may change. The player's own switches stay.</summary>
    public static void Reset()
    {
        m_BalanceVersion = null;
        m_BalanceRevision = 0;
        m_BalanceVersionChanged = false;
        m_CurrentVersionCode = null;
        IsWinLastBattle = false;
        ServerConfig = null;
        CurrentGameServerInfo = null;
        GameServerConnectionType = CentralServerConnectionType = ServerConnectionType.Proxy;
        IsQaModeActive = false;
        AuthProviders.Clear();
    }

    /// <summary>Reads the stored switches again, for tests and tools that change the data folder.</summary>
    public static void ReadSwitches()
    {
        IsMusicEnabled = LocalPlayerPrefs.GetGlobalInt(GlobalPlayerPrefKey.music_enabled, 1) == 1;
        IsSoundsEnabled = LocalPlayerPrefs.GetGlobalInt(GlobalPlayerPrefKey.sound_enabled, 1) == 1;
        BlockCommonChatNotifications = LocalPlayerPrefs.GetGlobalBool(GlobalPlayerPrefKey.block_global_chat);
        BlockGuildChatNotifications = LocalPlayerPrefs.GetGlobalBool(GlobalPlayerPrefKey.block_guild_chat);
        RateAppDialogShowed = LocalPlayerPrefs.HasGlobalPref(GlobalPlayerPrefKey.rate_app_showed);
    }

    /// <summary>A document that can't be read throws an exception, and the present configuration stays.</summary>
    public static void UpdateServerConfig(JsonObject? document)
    {
        if (document is null)
        {
            ServerConfig = null;
            return;
        }
        ServerConfig config = new();
        config.Init(document);
        ServerConfig = config;
    }

    public static void ToggleMusicEnabled()
    {
        IsMusicEnabled = !IsMusicEnabled;
        LocalPlayerPrefs.SetGlobalBool(GlobalPlayerPrefKey.music_enabled, IsMusicEnabled);
        OnMusicSettingsChanged?.Invoke();
    }

    public static void ToggleSoundsEnabled()
    {
        IsSoundsEnabled = !IsSoundsEnabled;
        LocalPlayerPrefs.SetGlobalBool(GlobalPlayerPrefKey.sound_enabled, IsSoundsEnabled);
        OnSoundsSettingsChanged?.Invoke();
    }

    public static void ToggleCommonChatNotifications()
    {
        BlockCommonChatNotifications = !BlockCommonChatNotifications;
        LocalPlayerPrefs.SetGlobalBool(GlobalPlayerPrefKey.block_global_chat, BlockCommonChatNotifications);
    }

    public static void ToggleGuildChatNotifications()
    {
        BlockGuildChatNotifications = !BlockGuildChatNotifications;
        LocalPlayerPrefs.SetGlobalBool(GlobalPlayerPrefKey.block_guild_chat, BlockGuildChatNotifications);
    }

    public static bool IsChatMuted(ChatHttpTabType tab) => tab switch
    {
        ChatHttpTabType.Guild => BlockGuildChatNotifications,
        ChatHttpTabType.Common => BlockCommonChatNotifications,
        _ => false,
    };

    public static void SetRateAppDialogShowed()
    {
        RateAppDialogShowed = true;
        LocalPlayerPrefs.SetGlobalInt(GlobalPlayerPrefKey.rate_app_showed, 1);
    }

    public static void UpdateChosenCampaignDifficulty(MissionDifficulty difficulty)
    {
        ChosenCampaignDifficulty = difficulty;
        LocalPlayerPrefs.SetInt(PlayerPrefKey.chosen_campaign_difficulty, (int)difficulty);
        OnCampaignDifficultyChanged?.Invoke();
    }

    public static GameLanguage GetChatLanguage() =>
        (GameLanguage)LocalPlayerPrefs.GetGlobalInt(GlobalPlayerPrefKey.chat_language, (int)Localization.GetUserPreferredLanguage());

    public static void SetChatLanguage(GameLanguage language, bool save)
    {
        if (save && language != GetChatLanguage()) LocalPlayerPrefs.SetGlobalInt(GlobalPlayerPrefKey.chat_language, (int)language);
    }

    public static string GetChatLanguageLocale() => Localization.GetLocaleKey(GetChatLanguage());

    public static bool HasConnectedProvider(string name) => AuthProviders.Contains(name);

    public static string GetEnvironmentString() => ProductionEnvName;
    public static bool IsStagingOrDevelopmentBuild() => GetEnvironmentString() is DevelopmentEnvName or StageEnvName;

    public static string GetApplicationVersion() => AppInfo.Version;
    public static string GetVersionCode() => m_CurrentVersionCode ??= ContentFolder.ReadText("version_code.txt")?.Trim() ?? "0";
    public static string? GetBalanceDisplayVersion() =>
        string.IsNullOrEmpty(m_BalanceVersion) ? null : $"{m_BalanceVersion}.{m_BalanceRevision}";

    public static string GetBuildDisplayName()
    {
        string name = $"{GetApplicationVersion()}.{GetVersionCode()}";
        if (Helper.GetBuildNumber() is { Length: > 0 } build) name += $"-{build}";
        if (GetBalanceDisplayVersion() is { } balance) name += $"-{balance}";
        return name;
    }

    /// <summary>The current server, else the document's default one, else what the build's settings say.</summary>
    public static string GetGameServerApiPath() =>
        (CurrentGameServerInfo ?? ServerConfig?.GetDefaultServer()) is { } server
            ? server.GetApiPath(GameServerConnectionType) ?? ""
            : GetFallbackApiPath(GameServerConnectionType);

    public static string GetGameServerLogsApiPath() => GetGameServerApiPath();

    public static string GetCentralServerApiPath() =>
        ServerConfig?.GetCentralServerApiPath(CentralServerConnectionType) is { Length: > 0 } path ? path : GetFallbackApiPath(CentralServerConnectionType);

    static string GetFallbackApiPath(ServerConnectionType type) =>
        (type == ServerConnectionType.Direct ? GameConfig.Instance.m_DefaultDirectApiPath : GameConfig.Instance.m_DefaultApiPath) ?? "";
}
