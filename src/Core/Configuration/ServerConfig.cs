using System.Text.Json.Nodes;

namespace Tyrmoria.Core;

/// <summary>The endpoint document of this start: which servers there are and which steps of the start-up run.</summary>
public sealed class ServerConfig
{
    public static readonly TimeSpan DefaultAnalyticsUpdateGeo = TimeSpan.FromHours(168);
    public const float BalanceMemoryReserveDefaultMb = 30;
    public const float GameStartMemoryReserveDefault = 10;
    const int MostHours = 24 * 365;

    /// <summary>In the order of the document.</summary>
    public OrderedDictionary<string, GameServerInfo> m_GameServers { get; } = [];
    public GameServerInfo? m_CentralServer { get; private set; }
    public GameServerInfo? m_LegacyServer { get; private set; }

    public bool m_UseDirectTest { get; private set; } = true;
    public bool m_DisableSendBugReports { get; private set; }
    public bool m_GeolocationEnabled { get; private set; }
    /// <summary>Players can link a messenger and chat from there. The server that comes with the game has none.</summary>
    public bool m_HasMessenger { get; private set; } = true;
    public bool m_EnableReferralsIos { get; private set; } = true;
    public bool m_EnableReferralsGoogle { get; private set; } = true;
    public bool m_EnableReferralsUdp { get; private set; } = true;

    /// <summary>The free disk space in megabytes that the balance and the game's start need.</summary>
    public float BalanceMemoryReserveMb { get; private set; } = BalanceMemoryReserveDefaultMb;
    public float GameStartMemoryReserveMb { get; private set; } = GameStartMemoryReserveDefault;
    public TimeSpan AnalyticsUpdateGeoTimeout { get; private set; } = DefaultAnalyticsUpdateGeo;

    /// <summary>Throws an exception if a required member is missing.</summary>
    public void Init(JsonObject? document)
    {
        if (document is null) return;
        m_UseDirectTest = document.GetBool("test_direct", true);
        m_DisableSendBugReports = document.GetBool("disable_reports", false);
        m_GeolocationEnabled = document.GetBool("ipstack", false);
        m_HasMessenger = document.GetBool("messenger", true);
        m_EnableReferralsIos = document.GetBool("referrals_ios", true);
        m_EnableReferralsGoogle = document.GetBool("referrals_gp", true);
        m_EnableReferralsUdp = document.GetBool("referrals_udp", true);
        if (document.Get<JsonObject>("analytics") is { } analytics)
            AnalyticsUpdateGeoTimeout = TimeSpan.FromHours(Math.Clamp(analytics.GetInt("geo_time", 24), 0, MostHours));
        if (document.Get<JsonObject>("legacy_server") is { } legacy)
            m_LegacyServer = new GameServerInfo(GameConfig.Instance.NameOf(Required<string>(legacy, "id")), legacy);

        JsonObject? test = SelectTestConfig(document.Get<JsonArray>("qa"));
        LocalGameState.IsQaModeActive = test is not null;
        JsonObject api = test ?? Required<JsonObject>(document, "api");
        m_CentralServer = new GameServerInfo("central", Required<JsonObject>(api, "central"));
        foreach ((string name, JsonNode? entry) in Required<JsonObject>(api, "servers"))
            m_GameServers[GameConfig.Instance.NameOf(name)] = new GameServerInfo(GameConfig.Instance.NameOf(name),
                entry as JsonObject ?? throw new JsonReadException($"The server '{name}' is no object"));

        GameStartMemoryReserveMb = Math.Max(0, document.GetFloat("game_start_memory_reserve", GameStartMemoryReserveDefault));
        BalanceMemoryReserveMb = Math.Max(0, document.GetFloat("balance_memory_reserve", BalanceMemoryReserveDefaultMb));
    }

    public GameServerInfo? GetServerInfo(string? serverId) =>
        string.IsNullOrEmpty(serverId) ? null : m_GameServers.GetValueOrDefault(serverId);
    public GameServerInfo? GetDefaultServer() => m_GameServers.Values.FirstOrDefault(server => server.m_IsDefault);
    public string GetCentralServerApiPath(ServerConnectionType connectionType) => m_CentralServer?.GetApiPath(connectionType) ?? "";

    /// <summary>The document's switches are for the phone stores. Elsewhere referrals are enabled if the build has a service for them.</summary>
    public bool IsReferralsEnabled() => HasReferrals;

    public static bool HasReferrals { get; set; }

    /// <summary>The servers for the testers of exactly this version; null if the document has none.</summary>
    static JsonObject? SelectTestConfig(JsonArray? entries)
    {
        foreach (JsonObject entry in (entries ?? []).OfType<JsonObject>())
            if (Required<string>(entry, "client") == LocalGameState.GetApplicationVersion() && entry.GetBool("standalone", false)) return entry;
        return null;
    }

    static T Required<T>(JsonObject obj, string key) where T : class => obj.Get<T>(key) ?? throw JsonReadException.Missing(key);
}
