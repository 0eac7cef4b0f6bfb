namespace Tyrmoria.Game;

/// <summary>
/// A dialog that waits for the server, and says so. However often it begins or ends, it counts once.
/// The view that the answer will fill is invisible until then, and &lt;pale&gt; cells in the same &lt;stack&gt; stand in its place.
/// </summary>
sealed class DialogWait(BaseDialog dialog)
{
    bool m_IsHeld;
    Widget? m_View;

    /// <summary>The player may close the dialog before the answer comes.</summary>
    /// <param name="view">what the answer will fill</param>
    public void Load(Widget? view = null)
    {
        if (view is not null) Conceal(view);
        dialog.ShowLoadingIndicator();
    }

    /// <summary>Nothing in the dialog can be pressed before the answer comes.</summary>
    /// <inheritdoc cref="Load"/>
    public void Hold(Widget? view = null)
    {
        Lock();
        Load(view);
    }

    /// <summary>The same without the loading sign, while something else shows that the answer is on its way.</summary>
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

    /// <summary>For the handlers of refusals.</summary>
    /// <returns>that the refusal is dealt with</returns>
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

    /// <summary>By its alpha, so that nothing around it moves.</summary>
    void ShowView(bool isFilled)
    {
        if (m_View is not { IsDestroyed: false } view) return;
        view.Alpha = isFilled ? 1 : 0;
        foreach (SceneObject beside in view.Parent!.Children)
            if (beside is PaleCells cells) cells.SetActive(!isFilled);
    }
}
