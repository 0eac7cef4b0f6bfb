namespace Tyrmoria.Game;

/// <summary>
/// Whoever has no account behind a sign-in platform is asked how to go in. Where there is no platform, everybody is a guest. A friend's
/// server asks once, whether a key opens a castle there.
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

    /// <summary>With everything that he has reached here. Only somebody whom the server doesn't know begins anew.</summary>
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
