namespace Tyrmoria.Game;

/// <summary>Nobody comes back to a screen as it was: it shows what has changed while it lay below another one, or stood open overnight.</summary>
public sealed partial class UIManager
{
    readonly TurnWatch m_Turns = new();
    readonly HashSet<BaseDialog> m_Due = [];
    readonly Action m_RenewDue;

    /// <summary>Late in the frame: whoever closes one screen often opens or closes the next one at once.</summary>
    void ComeBackTo(BaseDialog? dialog)
    {
        if (dialog is not null && m_Due.Add(dialog)) FrameLoop.OncePerFrame(m_RenewDue);
    }

    void RenewWithTime()
    {
        if (m_Turns.HasTurned()) m_Due.UnionWith(m_Dialogs.Values.Where(static dialog => dialog.IsShown()));
        if (m_Due.Count > 0) RenewDue();
    }

    /// <summary>
    /// Friends play as well. The uppermost screen looks again as often as the server gives a sign of life: while the line is down nobody asks, and gets an
    /// error that he can do nothing about.
    /// </summary>
    [Listens(typeof(RequestsManager), nameof(RequestsManager.OnServerAnswered))]
    void AskAgain()
    {
        if (GetTopDialog() is { } top && !top.IsLocked()) FrameLoop.Guard(top.AskAgain, $"Asking again for {top.GetType().Name}");
    }

    /// <summary>A locked one is in the middle of something, and has its turn afterwards.</summary>
    void RenewDue()
    {
        foreach (BaseDialog dialog in m_Due.Where(static dialog => !dialog.IsShown() || !dialog.IsLocked())
            .OrderBy(static dialog => dialog.SortingOrder).ToArray())
        {
            m_Due.Remove(dialog);
            if (dialog.IsShown()) FrameLoop.Guard(dialog.Renew, $"Renewing {dialog.GetType().Name}");
        }
    }
}
