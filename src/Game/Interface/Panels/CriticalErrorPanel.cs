namespace Tyrmoria.Game;

/// <summary>
/// Shows every failure that no other code has handled, above everything that locks the screen, in plain words, and always with a way to go on. After a failed
/// connection the player can try again, after a refusal only restart the game, because the same request would be refused again. A player whose account is
/// closed can only quit: a restart would end here again.
/// </summary>
public sealed partial class CriticalErrorPanel : BehaviourOn<Canvas>
{
    [FromLayout] Label m_Title = null!;
    [FromLayout] Label m_MessageText = null!;
    [FromLayout] Label m_ErrorInfoText = null!;
    [FromLayout] Button m_BugReportButton = null!;
    [FromLayout] Button m_RestartButton = null!;
    [FromLayout] Button m_ReconnectButton = null!;
    [FromLayout] Button m_HomeButton = null!;

    const double LookSeconds = 5;

    Action? m_OnReconnectCallback;
    double m_NextLook;
    bool m_IsLoadingIndicatorShown;

    /// <summary>The error on the screen. It survives a change of the scene, and the new scene shows it again.</summary>
    public static Error? LastActiveError { get; set; }

    public bool IsShown => Object.ActiveInTree;

    static bool IsAccountClosed => LastActiveError?.m_ServerErrorCode == ServerErrorCode.ProfileBlocked;

    bool HasReport => !string.IsNullOrEmpty(GameConfig.Instance.GetSupportEmail());

    /// <param name="onReconnectCallback">repeats what isn't a request to the server, such as a stage of the start</param>
    public void Show(Error error, Action? onReconnectCallback)
    {
        // Only once: with a server that stays closed, the game would restart for ever.
        if (error.m_ServerErrorCode == ServerErrorCode.ServerClosed && AutomaticRestart.Try()) return;
        LastActiveError = error;
        Object.SetActive(true);
        SoundController.Instance?.PlaySound("Sounds/UI/popup_open");
        TryHideLoadingIndicator();
        bool isMaintenance = error.m_ServerErrorCode == ServerErrorCode.Maintenance;
        m_OnReconnectCallback = isMaintenance ? null : onReconnectCallback;
        (m_Title.Text, m_MessageText.Text, m_ErrorInfoText.Text) = ErrorWords.Of(error);
        OwnServerTrouble.TellIn(m_MessageText);
        m_ErrorInfoText.SetActive(m_ErrorInfoText.Text.Length > 0);
        m_ReconnectButton.SetActive(!isMaintenance && CanTryAgain(error));
        m_HomeButton.SetActive(Whereabouts.IsAway);
        m_RestartButton.SetActive(true);
        m_RestartButton.Text = Localization.Get(IsAccountClosed ? "btn_exit" : "btn_error_restart");
        m_RestartButton.Style = m_ReconnectButton.ActiveSelf ? ButtonStyle.Plain : ButtonStyle.Go;
        m_BugReportButton.SetActive(CanBeReported(error));
        m_BugReportButton.Text = Localization.Get(HasReport ? "bug_report" : "btn_copy");
        m_BugReportButton.Interactable = true;
        RequestsManager.Instance.LogError(error);
    }

    public void Hide()
    {
        Object.SetActive(false);
        LastActiveError = null;
        m_OnReconnectCallback = null;
        TryHideLoadingIndicator();
    }

    bool CanTryAgain(Error error)
    {
        if (error.m_ServerErrorCode is ServerErrorCode.NotInvited or ServerErrorCode.InvalidToken or ServerErrorCode.ProfileBlocked
            or ServerErrorCode.ProfileMoved or ServerErrorCode.ServerClosed) return false;
        if (m_OnReconnectCallback is not null) return true;
        return error.FailedRequest is not null && (error is GameError own ? own.CanUseReconnectByDefault() : error.MayPass);
    }

    static bool CanBeReported(Error error) =>
        error is GameError own ? !own.NeedHideBugReportButton()
            : !error.DisableBugReportButton() && LocalGameState.ServerConfig is not { m_DisableSendBugReports: true };

    /// <summary>The failed request has succeeded after all.</summary>
    [Listens(typeof(RequestsManager), nameof(RequestsManager.OnRequestDone))]
    void OnRequestDone(NetworkRequest call)
    {
        if (m_OnReconnectCallback is null && LastActiveError?.FailedRequest == call) Hide();
    }

    /// <summary>
    /// The server was silent and answers again, so the game goes on without a press. The other buttons stay, in case the server becomes silent again.
    /// </summary>
    [Listens(typeof(RequestsManager), nameof(RequestsManager.OnServerAnswered))]
    void OnServerAnswered()
    {
        if (LastActiveError is not GameError { IsSilence: true } silence) return;
        if (m_OnReconnectCallback is not null) OnClickReconnect();
        else if (RequestsManager.Instance.TryResumeWithRequest(silence.FailedRequest)) m_ReconnectButton.SetActive(false);
    }

    /// <summary>
    /// A friend may open the game at any time. A player who wants to join earlier waits at the start, where the game sends no requests whose replies could tell
    /// that the friend is there. So this panel looks for the friend's server every few seconds.
    /// </summary>
    protected override void Update()
    {
        if (GameTime.RealtimeSinceStartup < m_NextLook || Whereabouts.Joined is not { } friend || m_OnReconnectCallback is null
            || LastActiveError is not GameError { m_GameCode: GameErrorCode.LOADING_NETWORK_ERROR } silence) return;
        m_NextLook = double.MaxValue;
        new HttpTransfer(new Uri(friend.Address + ApiRoute.AllGreekToMe), Client.HttpMethod.Get)
        {
            Completed = transfer =>
            {
                m_NextLook = GameTime.RealtimeSinceStartup + LookSeconds;
                if (transfer.State == HttpTransferState.Finished && LastActiveError == silence) OnClickReconnect();
            },
        }.Send();
    }

    public void OnClickReconnect()
    {
        if (!OwnServer.IsServerInReach)
        {
            PlatformPlugins.ShowAlert(Localization.Get("alert_internet_title"),
                Localization.Get("alert_internet_text"), Localization.Get("alert_internet_button"));
            return;
        }
        if (m_OnReconnectCallback is { } tryAgain)
        {
            Hide();
            tryAgain();
            // This error had taken the place of a failed request, for which all other requests wait.
            if (!IsShown && RequestsManager.Instance.GetPausedRequestError() is { } covered) Show(covered, null);
        }
        else if (!RequestsManager.Instance.TryResumeWithRequest(LastActiveError?.FailedRequest)) Restart();
        else
        {
            TryShowLoadingIndicator();
            HideButtons();
        }
    }

    public void OnClickRestart()
    {
        if (IsAccountClosed)
        {
            FrameLoop.Quit();
            return;
        }
        if (LastActiveError?.m_ServerErrorCode == ServerErrorCode.ProfileMoved) PrefsHelper.MoveClosedServerIdentity();
        Restart();
    }

    /// <summary>
    /// Leads to the player's own castle, whatever has happened to the other server. If that server is only silent, the next start tries it again.
    /// </summary>
    public void OnClickHome()
    {
        bool isShutOut = LastActiveError?.m_ServerErrorCode == ServerErrorCode.NotInvited;
        HideButtons();
        Whereabouts.Go(null, isForNow: !isShutOut);
    }

    /// <summary>Opens a mail to the support. If there is no address for it, the report is copied to the clipboard. Neither contains secrets.</summary>
    public void OnClickBugReport()
    {
        if (HasReport) Helper.SendBugReport(LastActiveError);
        else if (LastActiveError is { } error)
        {
            PlatformPlugins.SetTextToClipboard(error.DumpDebugInfo(false));
            m_BugReportButton.Interactable = false;
        }
    }

    void Restart()
    {
        HideButtons();
        UIManager.Instance?.RestartGame();
    }

    void HideButtons()
    {
        m_RestartButton.SetActive(false);
        m_ReconnectButton.SetActive(false);
        m_BugReportButton.SetActive(false);
        m_HomeButton.SetActive(false);
    }

    void TryShowLoadingIndicator()
    {
        if (!m_IsLoadingIndicatorShown) UIManager.Instance?.ShowGlobalLoadingIndicator();
        m_IsLoadingIndicatorShown = true;
    }

    void TryHideLoadingIndicator()
    {
        if (m_IsLoadingIndicatorShown) UIManager.Instance?.HideGlobalLoadingIndicator();
        m_IsLoadingIndicatorShown = false;
    }
}
