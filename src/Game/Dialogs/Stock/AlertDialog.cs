namespace Tyrmoria.Game;

/// <summary>Shows a message, and runs a callback when the player has closed it.</summary>
public sealed class AlertDialog : BaseDialog
{
    [FromLayout] Label m_Text = null!;
    [FromLayout] Label m_ErrorText = null!;
    [FromLayout] Label m_ButtonText = null!;

    Action? m_OnHideCallback;

    /// <param name="errorText">an error number for the support</param>
    public void Show(string text, string buttonText, Action? onHideCallback = null, string? errorText = null)
    {
        (m_Text.Text, m_ButtonText.Text) = (text, buttonText);
        m_ErrorText.SetActive(!string.IsNullOrEmpty(errorText));
        m_ErrorText.Text = Localization.Format("error_code", errorText ?? "");
        m_OnHideCallback = onHideCallback;
        Show();
    }

    protected override void OnHide()
    {
        base.OnHide();
        Action? callback = m_OnHideCallback;
        m_OnHideCallback = null;
        callback?.Invoke();
    }
}
