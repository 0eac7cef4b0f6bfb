namespace Tyrmoria.Game;

/// <summary>Nobody comes back to a screen as it was: it shows what has changed while it lay below another one, or stood open overnight.</summary>
public sealed partial class UIManager
{
    readonly TurnWatch m_Turns = new();
    readonly Action m_RenewUncovered;
    BaseDialog? m_Uncovered;

    /// <summary>Late in the frame: whoever closes one screen often opens the next one at once.</summary>
    void ComeBackTo(BaseDialog? dialog)
    {
        m_Uncovered = dialog;
        if (dialog is not null) FrameLoop.OncePerFrame(m_RenewUncovered);
    }

    void RenewUncovered()
    {
        if (m_Uncovered is { } dialog && dialog.IsShown() && dialog == GetTopDialog()) Renew(dialog);
        m_Uncovered = null;
    }

    void RenewWithTime()
    {
        if (!m_Turns.HasTurned()) return;
        foreach (BaseDialog dialog in m_Dialogs.Values.Where(static dialog => dialog.IsShown()).OrderBy(static dialog => dialog.SortingOrder).ToArray())
            if (dialog.IsShown()) Renew(dialog);
    }

    static void Renew(BaseDialog dialog) => FrameLoop.Guard(dialog.Renew, $"Renewing {dialog.GetType().Name}");
}
