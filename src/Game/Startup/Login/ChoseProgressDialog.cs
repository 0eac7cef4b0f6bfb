using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>Says that the player has another castle, and asks whether to go there or stay in this one.</summary>
sealed class ChoseProgressDialog : BaseDialog
{
    [FromLayout] Label m_TitleText = null!;
    [FromLayout] Label m_InfoText = null!;

    Action<bool>? m_OnHideCallback;
    AuthMode m_AuthMode;

    /// <param name="authMode">
    /// the sign-in platform that the other castle belongs to; <see cref="AuthMode.Guest"/> for a castle that was lost and is there again
    /// </param>
    /// <param name="playerInfo">the other account as the server describes it</param>
    /// <param name="onHideCallback">called once; gets true to load the other account</param>
    public void Show(AuthMode authMode, JsonObject? playerInfo, Action<bool> onHideCallback)
    {
        (m_OnHideCallback, m_AuthMode) = (onHideCallback, authMode);
        string name = Green(UIHelper.EscapeRichText(playerInfo?.Get<string>("player_name") ?? "Lord"));
        string level = Green(Localization.Format("lord_level", playerInfo?.GetInt("level", 1) ?? 1));
        bool isOwn = authMode == AuthMode.Guest;
        m_TitleText.Text = isOwn ? Localization.Get("old_castle_title") : Localization.Format("progress_alert_title", Helper.AuthModeToString(authMode));
        m_InfoText.Text = !isOwn ? Localization.Format("chose_progress", name, level)
            : (playerInfo is null ? "" : UIHelper.List([name, level]) + "\n\n") + Localization.Get("old_castle_found");
        Show();
    }

    static string Green(string text) => UIHelper.SetTextColor(text, TextColors.DarkGreen);

    void OnClickYes() => Answer(true);

    void OnClickCancel()
    {
        // Otherwise the player would stay logged in to a social network account that doesn't belong to this castle.
        if (m_AuthMode == AuthMode.Facebook) FacebookManager.Instance.LogOut();
        Authenticator.Instance.ClearMonkeyBusiness();
        Answer(false);
    }

    void Answer(bool isOther)
    {
        Action<bool>? waiting = m_OnHideCallback;
        m_OnHideCallback = null;
        Hide();
        waiting?.Invoke(isOther);
    }

    protected internal override void OnClickAndroidBackButton() => OnClickCancel();
}
