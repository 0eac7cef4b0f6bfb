namespace Tyrmoria.Game;

/// <summary>A button at the edge of a result dialog, which flies in from outside of the window.</summary>
sealed class EndBattleDialogButton : BehaviourOn<Button>
{
    const float FlySeconds = 0.25f;
    const string Arrived = "Sounds/UI/Buttons/move_button";

    /// <summary>The price, on buttons that start the same fight again for one.</summary>
    [FromLayout] Price? m_Price;

    ResultButton? m_Way;

    public bool IsBack => m_Way is { IsBack: true };

    public void Set(ResultButton? way)
    {
        m_Way = way;
        Home.SetActive(way is not null);
        if (way is null) return;
        (Home.Text, Home.Style) = (Localization.Get(way.Term), way.Style);
        m_Price?.SetActive(!way.Price.IsFree);
        m_Price?.Icon = way.Price.Icon;
        m_Price?.Text = UIHelper.FormatLongNumber(way.Price.Amount);
        m_Price?.TooDear = !way.Price.IsAffordable;
        Home.Interactable = way.Click is not null;
        Home.Click.Replace(way.Click ?? (static () => { }));
    }

    /// <param name="side">-1: from the left, 1: from the right</param>
    public void FlyIn(int side, float delay) => FlyIn(Home, side, delay);

    public static void FlyIn(Widget widget, int side, float delay)
    {
        if (!widget.ActiveSelf) return;
        widget.Offset = new(side * 420, 0);
        Tweens.To(FlySeconds, () => widget.Offset, offset => widget.Offset = offset, default).WithEase(Ease.OutQuad).After(delay).OwnedBy(widget).InRealTime()
            .OnEnd(static () => SoundController.Instance?.PlaySound(Arrived));
    }

    public void Press() => m_Way?.Click?.Invoke();
}
