namespace Tyrmoria.Game;

/// <summary>Opens the account that this device is known by on the server.</summary>
sealed class LoadLoginLastServer : LoadingStage
{
    const int Forbidden = 403, NotFound = 404;

    protected override void OnStart()
    {
        bool wasLost = Authenticator.FindLostIdentity();
        // The player is about to open another account, and must not carry it into this one.
        if (Authenticator.GetCurrentServerIdentityId() is not { Length: > 0 } || LoginDialog.IsProviderChosen) Finish();
        else Authenticator.Instance.AuthenticateWithGuest(() =>
        {
            if (wasLost) PlatformPlugins.TellPlayer("settings_lost");
            Finish();
        }, error =>
        {
            bool isUnknown = IsUnknown(error);
            if (!isUnknown) error.SetErrorCodeExplanation("LOGIN_LAST_SERVER");
            Finish(isUnknown ? null : error);
            return true;
        });
    }

    /// <summary>An account that the server doesn't know any more is no reason to stay outside.</summary>
    public static bool IsUnknown(Error error) => error.m_RequestStatusCode is Forbidden or NotFound;
}
