/*
 * Requests the country code and stores it in Authenticator before ServerAnalytics is asked to send
 * it. Nothing is requested before the next sending time, when the country is already known, or
 * when the address or key is missing.
 */
namespace Tyrmoria.Game;

/// <summary>Asks in which country the player is, if the servers want to know. The start doesn't wait for the reply.</summary>
sealed class LoadUpdateGeolocation : LoadingStage
{
    protected override void OnStart()
    {
        // Finishing first means that neither the early returns below nor a failed request can hold
        // up the start.
        Finish();
        GameConfig settings = GameConfig.Instance;
        if (ServerTime.UtcNow < ServerAnalytics.GetSendUserCountryNextTime()) return;
        if (LocalGameState.ServerConfig is not { m_GeolocationEnabled: true } || !string.IsNullOrEmpty(Authenticator.Instance.Country)
            || string.IsNullOrEmpty(settings.m_GeolocationApiPath) || string.IsNullOrEmpty(settings.GetGeolocationApiKey())) return;
        RequestsManager.Instance.SendWithoutOrder(NetworkRequest.Get(
            $"{settings.m_GeolocationApiPath}/check?access_key={Helper.EscapeUrl(settings.GetGeolocationApiKey())}&fields=country_code",
            static reply =>
            {
                Authenticator.Instance.Country = reply.Get<string>("country_code");
                ServerAnalytics.TrySendUserCountry();
            },
            static _ => true));
    }
}
