namespace Tyrmoria.Game;

/// <summary>Shows the code that links the player to the messenger. The same code is shown again until it expires.</summary>
public sealed class TelegramCodeDialog : BaseDialog
{
    [FromLayout] Label m_CodeText = null!;
    [FromLayout] Countdown m_TimerText = null!;
    [FromLayout] Button m_CopyButton = null!;

    string? m_Code;
    DateTime m_ExpirationTime;

    bool IsValid => !string.IsNullOrEmpty(m_Code) && ServerTime.UtcNow < m_ExpirationTime;

    protected override void OnShow()
    {
        base.OnShow();
        TryDisplayCode();
    }

    protected override void OnHide()
    {
        base.OnHide();
        m_TimerText.Stop();
    }

    void TryDisplayCode()
    {
        m_CodeText.Text = IsValid ? m_Code! : "";
        m_CopyButton.Interactable = IsValid;
        if (IsValid)
        {
            m_TimerText.Show(m_ExpirationTime, over: Hide);
            return;
        }
        m_TimerText.Stop("");
        Waiting.Hold();
        GameRequest.TelegramGetCode(reply =>
        {
            Waiting.End();
            (m_Code, m_ExpirationTime) = (reply.GetString("theCode", null), reply.GetTime("until", DateTime.MinValue));
            if (IsValid) TryDisplayCode();
            else Fail();
        }, error =>
        {
            // After a passing error the request is repeated, so the dialog goes on waiting.
            if (error.MayPass) return false;
            Waiting.End();
            Fail();
            return true;
        });
    }

    void Fail() => Navigator.Tell("critical_error_title", hidden: Hide);

    void OnClickCopyCode()
    {
        PlatformPlugins.SetTextToClipboard(m_Code ?? "");
        Navigator.Tell("tg_copy_code_alert");
    }
}
