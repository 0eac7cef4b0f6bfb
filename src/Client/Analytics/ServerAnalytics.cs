namespace Tyrmoria.Client;

/// <summary>
/// Tells the current game server about the player's machine, language and country. The data goes nowhere else. What can't be delivered is sent again at the
/// next start.
/// </summary>
public static class ServerAnalytics
{
    static JsonObject? s_ConversionData;

    static string? UserId => PlayerProfile.Instance.ProfileId;
    static string? Country => Authenticator.Instance.Country;

    /// <summary>Called when the profile has been read.</summary>
    public static void Tell()
    {
        SendUserData();
        TrySendUserCountry();
        TrySendConversion();
    }

    static void SendUserData()
    {
        JsonObject told = new()
        {
            ["identity_id"] = Authenticator.GetCurrentServerIdentityId(),
            ["locale"] = Localization.GetSystemLanguageName(PlatformPlugins.Current.LanguageTag), ["idfa"] = null,
            ["store_head"] = PlatformPlugins.GetStoreName(), ["seq"] = PlayerProfile.Instance.PlayerId, ["device"] = Helper.GetDeviceInfo(),
        };
        if (!string.IsNullOrEmpty(Country)) told["geolocation"] = Country;
        Send(told);
        TrySendOldIdentities();
    }

    /// <summary>
    /// An identity opens its account, so a server is only told the identities for servers that belong to it. They stay on this device as well: for a guest they
    /// are the only way back, and a server may accept them without storing them.
    /// </summary>
    static void TrySendOldIdentities()
    {
        if (OldIdentities.OfTheseServers() is not { } identities) return;
        string check = Helper.CalculateMD5(identities);
        if (LocalPlayerPrefs.GetGlobalString(GlobalPlayerPrefKey.old_identities_told) != check)
            Send(new() { ["old_identities"] = identities }, () => LocalPlayerPrefs.SetGlobalString(GlobalPlayerPrefKey.old_identities_told, check));
    }

    /// <summary>Repeated from time to time, because players move.</summary>
    public static void TrySendUserCountry()
    {
        if (!string.IsNullOrEmpty(Country) && ServerTime.UtcNow >= GetSendUserCountryNextTime())
            Send(new() { ["geolocation"] = Country }, static () => LocalPlayerPrefs.SetTimeUtc(PlayerPrefKey.analytics_country_update, ServerTime.UtcNow));
    }

    public static DateTime GetSendUserCountryNextTime() =>
        LocalPlayerPrefs.GetTimeUtc(PlayerPrefKey.analytics_country_update, default)
            + (LocalGameState.ServerConfig?.AnalyticsUpdateGeoTimeout ?? ServerConfig.DefaultAnalyticsUpdateGeo);

    /// <summary>For builds whose store knows how the player found the game.</summary>
    public static void SetConversionData(JsonObject data)
    {
        s_ConversionData = data;
        TrySendConversion();
    }

    /// <summary>Sent once for each account.</summary>
    static void TrySendConversion()
    {
        if (s_ConversionData is { } data && !LocalPlayerPrefs.GetBool(PlayerPrefKey.analytics_conversion_sent))
            Send(new() { ["app_install_source"] = data.DeepClone() }, static () => LocalPlayerPrefs.SetBool(PlayerPrefKey.analytics_conversion_sent, true));
    }

    static void Send(JsonObject told, Action? taken = null)
    {
        if (string.IsNullOrEmpty(UserId)) return;
        told["user_id"] = UserId;
        RequestsManager.Instance.SendWithoutOrder(ServerAPI.PushInteresting(Helper.WriteJson(told), _ => taken?.Invoke(), null));
    }
}
