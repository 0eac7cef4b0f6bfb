using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>Links the account to sign-in platforms, so that it can be found again on any device.</summary>
sealed class GameSettingsAccountDialog : BaseDialog
{
    [FromLayout] AuthServiceView[] m_AuthServiceViews = null!;

    public override bool IsAboutGame => true;

    /// <summary>Without a platform the settings have no button that leads here.</summary>
    public static bool IsUseful => Providers.Available.Count > 0;

    protected override void InitDialog()
    {
        base.InitDialog();
        for (int i = 0; i < m_AuthServiceViews.Length; i++)
        {
            int row = i;
            m_AuthServiceViews[i].Click.Add(() => ClickConnectProvider(Providers.Available[row]));
        }
    }

    protected override void OnShow()
    {
        base.OnShow();
        UpdateProviderViews();
    }

    void UpdateProviderViews()
    {
        IReadOnlyList<AuthMode> modes = Providers.Available;
        m_AuthServiceViews.Show(modes, static (view, mode) => view.UpdateView(mode));
    }

    void ClickConnectProvider(AuthMode authMode)
    {
        Waiting.Hold();
        Authenticator.Instance.AuthenticateWithProvider(authMode, () =>
        {
            Waiting.End();
            UpdateProviderViews();
        }, error =>
        {
            Waiting.End();
            if (error.m_ServerErrorCode == ErrorCode.OtherProfile && UIManager.Instance?.GetDialog<ChoseProgressDialog>() is { } question)
                question.Show(authMode, error.m_RequestResponse?.Get<JsonObject>("profile"), isOther =>
                {
                    if (isOther) LoginDialog.RestartWith(authMode);
                    else LoginDialog.NotifyProviderLoginError(authMode);
                });
            else
            {
                LoginDialog.NotifyProviderLoginError(authMode);
                if (error is ServerError) RequestsManager.Instance.LogError(error);
            }
        });
    }
}
