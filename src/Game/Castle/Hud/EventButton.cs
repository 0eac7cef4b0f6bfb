namespace Tyrmoria.Game;

/// <summary>The event that is on, and the time that is left: its Portal stands far from where the castle opens.</summary>
sealed class EventButton : HudButton
{
    [FromLayout] Icon m_Picture = null!;
    [FromLayout] Countdown m_TimeLeftText = null!;

    public override void Refresh()
    {
        base.Refresh();
        if (EventsManager.Instance.GetActiveEvent() is not { } info)
        {
            Object.SetActive(false);
            return;
        }
        m_Picture.Drawing = ResourcesHelper.GetSprite(info.GetEventSpritePath());
        m_TimeLeftText.Show(info.EndTime, over: Refresh);
    }
}
