namespace Tyrmoria.Game;

/// <summary>
/// Leads to a screen by its name. It can be seen as soon as that screen exists and the lessons have come so far, and wears
/// the screen's badge.
/// </summary>
class HudButton : BehaviourOn<Widget>
{
    [FromLayout] string m_Screen = "";

    /// <summary>How many lessons of the first hour come before it; left out, all of them.</summary>
    [FromLayout] int? m_Lessons;

    [FromLayout] RedPoint m_Notification = null!;
    [FromLayout] Widget? m_Lock;

    public string Screen => m_Screen;

    public virtual void Refresh()
    {
        Object.SetActive(Navigator.Current.CanOpen(m_Screen) && IsTaught());
        m_Lock?.SetActive(ScreenMarks.Locks.IsShown(m_Screen));
        UpdateNotification();
    }

    bool IsTaught() => TutorialManager.Instance.IsTutorialCompleted(TutorialGroupType.start_n)
        || (m_Lessons is { } lessons && TutorialManager.Instance.GetGroupProgress(TutorialGroupType.start_n) >= lessons);

    /// <summary>A lesson has only one thing to look at.</summary>
    public void UpdateNotification() => m_Notification.Object.SetActive(!TutorialManager.Instance.IsActive() && ScreenMarks.Badges.IsShown(m_Screen));

    void OnClick() => Navigator.Current.Open(m_Screen);
}
