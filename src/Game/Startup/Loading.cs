using System.Collections;

namespace Tyrmoria.Game;

/// <summary>
/// Starts or restarts the game: resets everything that belongs to a player or a server, then runs the stages of <see cref="StartStages"/> until the last one
/// opens the castle.
/// </summary>
sealed class Loading(LoaderView m_LoaderView) : Behaviour
{
    static bool m_IsGameStarted;

    StageDriver? m_Driver;

    public LoadingInfo Info { get; } = new();
    public BalanceDownloadPanel? DownloadPanel => UIManager.Instance?.GetDialog<BalanceDownloadPanel>();

    protected override void OnEnabled() => FrameLoop.IsHurried = true;
    protected override void OnDisabled()
    {
        FrameLoop.IsHurried = false;
        m_Driver?.Abandon();
    }

    protected override void Start() => StartRoutine(Begin());

    IEnumerator Begin()
    {
        m_LoaderView.SetProgress(0);
        ServerTime.Reset();
        RequestsGlobalSettings.ResetToDefault();
        RequestsManager.Instance.StopAndReset();
        Authenticator.Instance.Init();
        if (m_IsGameStarted)
        {
            GenericGameManager.Instance.ResetAll();
            DataStorageManager.Instance.ResetAll();
            LocalGameState.Reset();
        }
        // Creates the updater, which collects the changes of each frame from now on.
        else GameUpdater.Instance.Reset();
        m_IsGameStarted = true;
        UpdateVersionLabel();
        yield return WaitingForInternetConnection();
        m_Driver = new(StartStages.All, row => row.Make(this))
        {
            Failed = Tell, Finished = OnFinished
        };
    }

    static void Tell(Error error, Action tryAgain)
    {
        if (Whereabouts.WayOn(error) is { } invitation && UIManager.Instance?.GetDialog<InvitedDialog>() is { } question)
            question.Show(invitation, InvitedFrom.ClosedDoor, ShowError);
        else ShowError();

        void ShowError() => UIManager.Instance?.TryShowErrorPanel(error, tryAgain);
    }

    /// <summary>
    /// The loading screen itself says that there is no network. A message box of the system would block the game until the player presses a button, even when
    /// the network is back.
    /// </summary>
    IEnumerator WaitingForInternetConnection()
    {
        for (int seconds = 0; !OwnServer.IsServerInReach; seconds++)
        {
            m_LoaderView.ShowNetworkWait(seconds);
            yield return Wait.RealSeconds(1);
        }
    }

    /// <summary>Runs after the replies of this frame were handled, so that a reply is followed by the next request at once.</summary>
    protected override void LateUpdate()
    {
        if (m_Driver is not { IsDone: false } driver) return;
        driver.Advance();
        m_LoaderView.SetProgress(driver.Progress);
    }

    void OnFinished(LoadingStage stage)
    {
        if (stage is LoadDownloadBalance or LoadProfile or LoadServer or LoadLogin) UpdateVersionLabel();
    }

    void UpdateVersionLabel()
    {
        List<string> lines = [LocalGameState.GetBuildDisplayName()];
        if (LocalGameState.CurrentGameServerInfo is { m_Name: { } name }) lines.Add(Localization.Format("current_server_name",
            UIHelper.SetTextColor(UIHelper.EscapeRichText(Localization.Get(name)), TextColors.Yellow, true)));
        if (PlayerProfile.Instance.PlayerId is { } id) lines.Add(Localization.Format("player_id", id));
        m_LoaderView.SetVersion(string.Join('\n', lines));
    }
}
