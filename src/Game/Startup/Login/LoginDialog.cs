using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>
/// Asks the player to log in, as a guest or with an account at a sign-in platform. The build needs such a platform for it. The callback is called once.
/// </summary>
sealed class LoginDialog : BaseDialog
{
    const int NotFound = 404;

    /// <summary>The provider that was chosen before a restart of the game. The dialog signs in with it as soon as it opens.</summary>
    static AuthMode m_ForceAuthenticateWithProvider;

    [FromLayout] Button[] m_Providers = null!;

    Action<Error?>? m_CallbackFinish;

    public static bool IsProviderChosen => m_ForceAuthenticateWithProvider != AuthMode.Unknown;

    /// <summary>Restarts the game to open the account behind this platform. The present account stays known until that has worked.</summary>
    public static void RestartWith(AuthMode mode)
    {
        m_ForceAuthenticateWithProvider = mode;
        UIManager.Instance?.RestartGame();
    }

    public static void NotifyProviderLoginError(AuthMode authMode, Error? error = null) => UIManager.Instance?.ShowNotifyPopup(IsWrongKey(error)
        ? Localization.Get("castle_key_unknown") : Localization.Format("auth_provider_login_error", Helper.AuthModeToString(authMode)));

    public static bool IsWrongKey(Error? error) => error?.m_ServerErrorCode == ErrorCode.UnknownIdentity;

    public void Show(Action<Error?> callbackFinish)
    {
        m_CallbackFinish = callbackFinish;
        Show();
    }

    protected override void InitDialog()
    {
        base.InitDialog();
        IReadOnlyList<AuthMode> modes = Providers.Available;
        for (int i = 0; i < m_Providers.Length; i++)
        {
            m_Providers[i].SetActive(i < modes.Count);
            if (i >= modes.Count) continue;
            AuthMode mode = modes[i];
            m_Providers[i].Text = Helper.AuthModeToString(mode);
            m_Providers[i].Click.Add(() => SignIn(mode));
        }
    }

    protected override void OnShow()
    {
        base.OnShow();
        AuthMode chosen = m_ForceAuthenticateWithProvider;
        m_ForceAuthenticateWithProvider = AuthMode.Unknown;
        if (chosen == AuthMode.Guest) OnClickGuest();
        // The player has chosen to open the other account, even if this device is known by another one.
        else if (Providers.Available.Contains(chosen)) DoProviderAuthenticate(chosen, asSomebodyElse: true);
    }

    void OnClickGuest()
    {
        if (RequestsManager.Instance.HasToken()) Answer(null);
        else
        {
            Hide();
            LoadLogin.LogInAsGuest(Answer);
        }
    }

    void SignIn(AuthMode authMode)
    {
        if (authMode == AuthMode.Vessor) UIManager.Instance?.GetDialog<CastleKeyInputDialog>()?.Show(() => ClickConnect(authMode));
        else ClickConnect(authMode);
    }

    void ClickConnect(AuthMode authMode)
    {
        if (RequestsManager.Instance.HasToken())
        {
            DoProviderAuthenticate(authMode);
            return;
        }
        Waiting.Hold();
        Authenticator.Instance.WhereAmI(authMode, server =>
        {
            Waiting.End();
            if (LocalGameState.ServerConfig?.GetServerInfo(server) is { } known) LocalGameState.CurrentGameServerInfo = known;
            DoProviderAuthenticate(authMode);
        }, error =>
        {
            Waiting.End();
            if (IsPlatformFailure(error)) NotifyProviderLoginError(authMode);
            else if (error.m_RequestStatusCode == NotFound) DoProviderAuthenticate(authMode);
            else Close(error);
        });
    }

    void DoProviderAuthenticate(AuthMode authMode, bool asSomebodyElse = false)
    {
        Waiting.Hold();
        Authenticator.Instance.AuthenticateWithProvider(authMode, () =>
        {
            Waiting.End();
            Close(null);
        }, error =>
        {
            Waiting.End();
            if (IsPlatformFailure(error) || authMode == AuthMode.Vessor && IsWrongKey(error)) NotifyProviderLoginError(authMode, error);
            else if (error.m_ServerErrorCode == ErrorCode.OtherProfile && !asSomebodyElse
                && UIManager.Instance?.GetDialog<ChoseProgressDialog>() is { } question)
                question.Show(authMode, error.m_RequestResponse?.Get<JsonObject>("profile"), isOther =>
                {
                    if (isOther) DoProviderAuthenticate(authMode, asSomebodyElse: true);
                    // The player may not be logged in to this device's castle yet.
                    else OnClickGuest();
                });
            else Close(error);
        }, asSomebodyElse: asSomebodyElse);
    }

    public static bool IsPlatformFailure(Error error) => error is GameError { m_GameCode: GameErrorCode.AUTH_PROVIDER_LOGIN_ERROR };

    void Close(Error? error)
    {
        Hide();
        Answer(error);
    }

    void Answer(Error? error)
    {
        Action<Error?>? waiting = m_CallbackFinish;
        m_CallbackFinish = null;
        waiting?.Invoke(error);
    }

    /// <summary>The back key does nothing: without a login there is no game.</summary>
    protected internal override void RequestHideWithAndroidBackButton() { }
}
