namespace Tyrmoria.Game;

/// <summary>
/// Locks a dialog or shows its loading indicator while it waits for the server. Waits aren't counted: one End is enough, however many were begun. The view
/// that the reply will fill is invisible until then, and &lt;pale&gt; cells in the same &lt;stack&gt; are shown in its place.
/// </summary>
sealed class DialogWait(BaseDialog dialog)
{
    bool m_IsHeld;
    Widget? m_View;

    /// <summary>Waits for a reply. The player can close the dialog meanwhile.</summary>
    /// <param name="view">the view that the reply will fill</param>
    public void Load(Widget? view = null)
    {
        if (view is not null) Conceal(view);
        dialog.ShowLoadingIndicator();
    }

    /// <summary>Waits for a reply. Nothing in the dialog can be pressed meanwhile.</summary>
    /// <inheritdoc cref="Load"/>
    public void Hold(Widget? view = null)
    {
        Lock();
        Load(view);
    }

    /// <summary>Only locks the dialog, without the loading indicator, if something else shows that it is waiting.</summary>
    public void Lock()
    {
        if (!m_IsHeld) dialog.LockDialog();
        m_IsHeld = true;
    }

    public void End()
    {
        if (m_IsHeld) dialog.UnlockDialog();
        m_IsHeld = false;
        Reveal();
        dialog.HideLoadingIndicator();
    }

    /// <summary>Ends the wait and shows a notice, for handlers of refused requests.</summary>
    /// <returns>always true: the refusal is handled</returns>
    public bool End(string notice, Action? hidden = null)
    {
        End();
        Navigator.Tell(notice, hidden);
        return true;
    }

    void Conceal(Widget view)
    {
        if (view != m_View) Reveal();
        m_View = view;
        ShowView(false);
    }

    void Reveal()
    {
        ShowView(true);
        m_View = null;
    }

    /// <summary>Changes only the alpha, so that nothing around the view moves.</summary>
    void ShowView(bool isFilled)
    {
        if (m_View is not { IsDestroyed: false } view) return;
        view.Alpha = isFilled ? 1 : 0;
        foreach (SceneObject beside in view.Parent!.Children)
            if (beside is PaleCells cells) cells.SetActive(!isFilled);
    }
}
