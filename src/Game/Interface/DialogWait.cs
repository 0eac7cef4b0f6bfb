namespace Tyrmoria.Game;

/// <summary>A dialog that waits for the server, and says so. However often it begins or ends, it counts once.</summary>
sealed class DialogWait(BaseDialog dialog)
{
    bool m_IsHeld;

    /// <summary>The screen fills when the answer comes; the player may leave before.</summary>
    public void Load() => dialog.ShowLoadingIndicator();

    /// <summary>What was pressed has to be decided before anything else is.</summary>
    public void Hold()
    {
        Lock();
        dialog.ShowLoadingIndicator();
    }

    /// <summary>The same without a sign, while something else shows that it is on its way.</summary>
    public void Lock()
    {
        if (!m_IsHeld) dialog.LockDialog();
        m_IsHeld = true;
    }

    public void End()
    {
        if (m_IsHeld) dialog.UnlockDialog();
        m_IsHeld = false;
        dialog.HideLoadingIndicator();
    }

    /// <summary>For the handlers of refusals.</summary>
    /// <returns>that the refusal is dealt with</returns>
    public bool End(string notice, Action? hidden = null)
    {
        End();
        Navigator.Tell(notice, hidden);
        return true;
    }
}
