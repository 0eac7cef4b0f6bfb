namespace Tyrmoria.Game;

/// <summary>What the player sees during the start, over the title: the progress, a tip, and buttons for help and the community.</summary>
sealed partial class LoaderView : BehaviourOn<Canvas>
{
    [FromLayout] Bar m_ProgressBar = null!;
    [FromLayout] Label m_TipsText = null!;
    [FromLayout] Label m_VersionText = null!;
    [FromLayout] Button m_ButtonPolicy = null!;
    [FromLayout] Button m_ButtonCommunity = null!;
    [FromLayout] Button m_ButtonSupport = null!;

    /// <summary>When the present tip was shown; 0 before the first.</summary>
    double m_LoadingTime;

    protected override void OnCreated()
    {
        // A button is hidden if the build has no page for it.
        m_ButtonPolicy.SetActive(!string.IsNullOrEmpty(GameConfig.Instance.m_PolicyUrl));
        m_ButtonCommunity.SetActive(CommunityDialog.IsUseful);
        m_ButtonSupport.SetActive(!string.IsNullOrEmpty(GameConfig.Instance.GetSupportEmail()));
    }

    [Listens(typeof(BaseDialog), nameof(BaseDialog.OnDialogShow))]
    void OnDialogShow(BaseDialog dialog) { if (dialog is LoginDialog) m_ProgressBar.SetActive(false); }

    [Listens(typeof(BaseDialog), nameof(BaseDialog.OnDialogHide))]
    void OnDialogHide(BaseDialog dialog) { if (dialog is LoginDialog) m_ProgressBar.SetActive(true); }

    public void SetProgress(float progress)
    {
        m_ProgressBar.Value = Math.Clamp(progress, 0, 1);
        m_ProgressBar.Text = m_ProgressBar.Value.ToString("0%", Localization.Habits);
        double now = GameTime.RealtimeSinceStartup;
        if (m_LoadingTime != 0 && now - m_LoadingTime < Constants.LoadingTooltipsPeriod) return;
        m_LoadingTime = now;
        SetTipsText(Localization.GetLoaderRandomTooltip());
    }

    void SetTipsText(string text) => m_TipsText.Text = text;

    /// <summary>Shown until the next call of <see cref="SetProgress"/>.</summary>
    /// <param name="seconds">how long the game has waited; it changes the number of dots, so that something moves</param>
    public void ShowNetworkWait(int seconds)
    {
        m_LoadingTime = 0;
        SetTipsText($"{Localization.Get("alert_internet_title")}{new string('.', seconds % 3 + 1)}\n{Localization.Get("internet_waiting")}");
    }

    public void SetVersion(string text) => m_VersionText.Text = text;

    void OnClickPolicy() => PlatformPlugins.OpenUrl(GameConfig.Instance.m_PolicyUrl!);
    void OnClickCommunity() => CommunityDialog.Open();
    void OnClickSupport() => Helper.SendBugReport();
}
