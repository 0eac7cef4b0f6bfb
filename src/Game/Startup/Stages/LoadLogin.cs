using Tyrmoria.Client;

namespace Tyrmoria.Game;

/// <summary>Whoever has no account behind a sign-in platform is asked how to go in. Where there is no platform, everybody is a guest.</summary>
sealed class LoadLogin : LoadingStage
{
    protected override void ResetBeforeRestart() => HideDialog();

    protected override void OnStart()
    {
        if (Providers.IsAnyLinked) Finish();
        else if (Authenticator.Instance.Platforms.HasAny && UIManager.Instance?.GetDialog<LoginDialog>() is { } dialog) dialog.Show(LoginCallback);
        else if (RequestsManager.Instance.HasToken()) Finish();
        else LogInAsNewGuest(LoginCallback);
    }

    /// <summary>An identity that the server has just refused would be refused again.</summary>
    public static void LogInAsNewGuest(Action<Error?> done) => Authenticator.Instance.AuthenticateWithGuest(() => done(null), error =>
    {
        done(error);
        return true;
    }, asSomebodyElse: true);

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
        while (dialog.IsLocked()) dialog.UnlockDialog();
        dialog.HideLoadingIndicator();
        dialog.Hide();
    }
}
