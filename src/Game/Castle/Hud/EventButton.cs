namespace Tyrmoria.Game;

/// <summary>The running event and its remaining time. It has a button because its building, the Portal, is far from where the castle opens.</summary>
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
