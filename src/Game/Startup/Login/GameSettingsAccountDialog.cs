/*
 * Shows which sign-in platforms are linked to the castle and links further ones. Platform rows, a
 * new key and an entered key all end in ClickConnectProvider, which signs in through Authenticator
 * and then either redraws the rows or deals with the error. A key has to be given to CastleKeys
 * before that call. If the identity belongs to another castle, the player may restart the game
 * into that one.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>Links the account to sign-in platforms, or gives the castle a key, so that it can be found again on any machine.</summary>
sealed class GameSettingsAccountDialog : BaseDialog
{
    [FromLayout] AuthServiceView[] m_AuthServiceViews = null!;
    [FromLayout] Widget m_Key = null!;
    [FromLayout] Button m_NewKeyButton = null!;

    /// <summary>
    /// The key is left out because it has its own widget. The order matters: a row's index is its
    /// platform's index here.
    /// </summary>
    static AuthMode[] Platforms => [.. Providers.Available.Where(static mode => mode != AuthMode.Vessor)];

    public override bool IsAboutGame => true;

    /// <summary>Without a provider, the settings have no button that opens this dialog.</summary>
    public static bool IsUseful => Providers.Available.Count > 0;

    protected override void InitDialog()
    {
        base.InitDialog();
        for (int i = 0; i < m_AuthServiceViews.Length; i++)
        {
            // The lambda needs its own copy: a captured i would equal the array's length by the
            // time of a click.
            int row = i;
            m_AuthServiceViews[i].Click.Add(() => ClickConnectProvider(Platforms[row]));
        }
    }

    protected override void OnShow()
    {
        base.OnShow();
        UpdateProviderViews();
    }

    void UpdateProviderViews()
    {
        m_AuthServiceViews.Show(Platforms, static (view, mode) => view.UpdateView(mode));
        m_Key.SetActive(Providers.Available.Contains(AuthMode.Vessor));
        m_NewKeyButton.Text = Localization.Get(Providers.IsLinked(AuthMode.Vessor) ? "castle_key_renew_btn" : "castle_key_make_btn");
    }

    void OnClickNewKey()
    {
        // The first key is made at once. Renewing asks first, and MakeKey runs only after the
        // confirmation.
        if (!Providers.IsLinked(AuthMode.Vessor)) MakeKey();
        else UIManager.Instance?.GetDialog<ActionConfirmDialog>()?.Show(
            Localization.Get("castle_key_renew_btn"), Localization.Get("castle_key_renew_text"), "", Localization.Get("castle_key_renew_btn"), MakeKey);
    }

    void MakeKey()
    {
        CastleKey key = CastleKey.New();
        CastleKeys.Instance.Use(key, isNew: true);
        // The key is shown only after the link has succeeded, so the player never writes down one
        // that the server refused.
        ClickConnectProvider(AuthMode.Vessor, () => UIManager.Instance?.GetDialog<CastleKeyDialog>()?.Show(key));
    }

    void OnClickEnterKey() => UIManager.Instance?.GetDialog<CastleKeyInputDialog>()?.Show(() => ClickConnectProvider(AuthMode.Vessor));

    void ClickConnectProvider(AuthMode authMode, Action? linked = null)
    {
        // Both callbacks must end this hold before they open a dialog or a notice.
        Waiting.Hold();
        Authenticator.Instance.AuthenticateWithProvider(authMode, () =>
        {
            Waiting.End();
            UpdateProviderViews();
            linked?.Invoke();
        }, error =>
        {
            Waiting.End();
            if (error.m_ServerErrorCode == ErrorCode.OtherProfile && UIManager.Instance?.GetDialog<ChoseProgressDialog>() is { } question)
                question.Show(authMode, error.m_RequestResponse?.Get<JsonObject>("profile"), isOther =>
                {
                    if (isOther) LoginDialog.RestartWith(authMode);
                    // The platform is still not linked to this castle, so the player is told. With a key there was nothing to link.
                    else if (authMode != AuthMode.Vessor) LoginDialog.NotifyProviderLoginError(authMode);
                });
            else
            {
                LoginDialog.NotifyProviderLoginError(authMode, error);
                // Only errors from the server are logged, and an unknown key is not, since a
                // typing mistake can cause it.
                if (error is ServerError && !LoginDialog.IsWrongKey(error)) RequestsManager.Instance.LogError(error);
            }
        });
    }
}
