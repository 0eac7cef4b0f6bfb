namespace Tyrmoria.Game;

/// <summary>Updates dialogs, so that the player sees what has changed while a dialog lay below another one or stayed open overnight.</summary>
public sealed partial class UIManager
{
    readonly TurnWatch m_Turns = new();
    readonly HashSet<BaseDialog> m_Due = [];
    readonly Action m_RenewDue;

    /// <summary>Updates the dialog late in the frame, because code that closes one dialog often opens or closes the next one at once.</summary>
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
    /// Other players may change what the top dialog shows, so it asks the server again after each answered ping. While the connection is down it doesn't ask:
    /// the player would get an error and could do nothing about it.
    /// </summary>
    [Listens(typeof(RequestsManager), nameof(RequestsManager.OnServerAnswered))]
    void AskAgain()
    {
        if (GetTopDialog() is { } top && !top.IsLocked()) FrameLoop.Guard(top.AskAgain, $"Asking again for {top.GetType().Name}");
    }

    /// <summary>Updates the dialogs that need it. A locked dialog is busy, and is updated when it is unlocked.</summary>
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
