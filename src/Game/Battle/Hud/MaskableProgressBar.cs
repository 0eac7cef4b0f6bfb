namespace Tyrmoria.Game;

/// <summary>A large bar. What was just lost stays visible for a moment, as a trail.</summary>
sealed class MaskableProgressBar : Behaviour
{
    /// <summary>Seconds in which the trail would cross the whole bar.</summary>
    const float TrailSeconds = 5;

    float m_MaxValue = 1;
    int m_Shown = -1;

    Bar Bar => (Bar)Object;

    /// <summary>Writes the numbers on the bar.</summary>
    [FromLayout] bool m_ShowsNumbers;

    public void Setup(float value, float maxValue)
    {
        m_MaxValue = maxValue;
        m_Shown = -1;
        SetValue(value);
        Bar.Trailing = Bar.Value;
    }

    public void SetValue(float value)
    {
        Bar.Value = m_MaxValue > 0 ? Math.Clamp(value / m_MaxValue, 0, 1) : 0;
        Bar.Trailing = Math.Max(Bar.Trailing, Bar.Value);
        int whole = (int)MathF.Ceiling(Math.Clamp(value, 0, m_MaxValue));
        if (!m_ShowsNumbers || whole == m_Shown) return;
        m_Shown = whole;
        Bar.Text = $"{UIHelper.FormatLongNumber(whole)} / {UIHelper.FormatLongNumber((long)MathF.Ceiling(m_MaxValue))}";
    }

    protected override void Update()
    {
        if (Bar.Trailing > Bar.Value) Bar.Trailing = Math.Max(Bar.Value, Bar.Trailing - GameTime.DeltaTime / TrailSeconds);
    }
}
