namespace Tyrmoria.Game;

/// <summary>
/// Lets a player without a linked account choose how to log in. Without a sign-in platform, every player is a guest. On a friend's server the player is asked
/// only once, about a key to a castle there.
/// </summary>
sealed class LoadLogin : LoadingStage
{
    protected override void ResetBeforeRestart() => HideDialog();

    protected override void OnStart()
    {
        bool isIn = RequestsManager.Instance.HasToken();
        if (Providers.IsAnyLinked) Finish();
        else if ((isIn ? Providers.IsAnyPlatform : Authenticator.Instance.Platforms.HasAny) && UIManager.Instance?.GetDialog<LoginDialog>() is { } dialog)
            dialog.Show(LoginCallback);
        else if (isIn) Finish();
        else LogInAsGuest(LoginCallback);
    }

    /// <summary>
    /// Logs in with the identity of this device, so that the player keeps the castle. A new castle begins only if the server doesn't know the identity.
    /// </summary>
    public static void LogInAsGuest(Action<Error?> done) => LogInAsGuest(done, Authenticator.GetCurrentServerIdentityId() is not { Length: > 0 });

    static void LogInAsGuest(Action<Error?> done, bool isNew) => Authenticator.Instance.AuthenticateWithGuest(() => done(null), error =>
    {
        if (!isNew && LoadLoginLastServer.IsUnknown(error)) LogInAsGuest(done, isNew: true);
        else done(error);
        return true;
    }, asSomebodyElse: isNew);

    void LoginCallback(Error? error)
    {
        HideDialog();
        error?.SetErrorCodeExplanation("LOGIN");
        Finish(error);
    }

    static void HideDialog()
    {
        if (UIManager.Instance is not { } interface_ || !interface_.IsDialogShown<LoginDialog>()) return;
        LoginDialog dialog = interface_.GetDialog<LoginDialog>()!;
        dialog.Waiting.End();
        dialog.Hide();
    }
}
