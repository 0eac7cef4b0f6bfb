using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>The identity already has a castle: go there, or stay in this one?</summary>
sealed class ChoseProgressDialog : BaseDialog
{
    [FromLayout] Label m_TitleText = null!;
    [FromLayout] Label m_InfoText = null!;

    Action<bool>? m_OnHideCallback;
    AuthMode m_AuthMode;

    /// <param name="playerInfo">the other account as the server describes it</param>
    /// <param name="onHideCallback">true to load the other account; called once</param>
    public void Show(AuthMode authMode, JsonObject? playerInfo, Action<bool> onHideCallback)
    {
        (m_OnHideCallback, m_AuthMode) = (onHideCallback, authMode);
        m_TitleText.Text = Localization.Format("progress_alert_title", Helper.AuthModeToString(authMode));
        string name = playerInfo?.Get<string>("player_name") ?? "Lord";
        string level = Localization.Format("lord_level", playerInfo?.GetInt("level", 1) ?? 1);
        m_InfoText.Text = Localization.Format("chose_progress", Green(UIHelper.EscapeRichText(name)), Green(level));
        Show();
    }

    static string Green(string text) => UIHelper.SetTextColor(text, TextColors.DarkGreen);

    void OnClickYes() => Answer(true);

    void OnClickCancel()
    {
        // Else he would stay logged in there as somebody whom this castle doesn't belong to.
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
