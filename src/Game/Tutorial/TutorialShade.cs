using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>Darkens the window while only one target can be pressed, but not the target itself.</summary>
sealed class TutorialShade(SceneObject parent) : Widget("shade", parent)
{
    const float Darkness = 0.55f, Paleness = 0.8f, Flash = 0.5f, FadeSeconds = 0.25f, Room = 8, Corner = 20, CallSeconds = 0.6f, CallFrom = 120;

    /// <summary>How quickly the bright area moves to the next target: the share of the way that is left after a second.</summary>
    const float Lag = 1e-6f;

    /// <summary>Takes the colours away: a green button would still look open in the dark.</summary>
    static readonly SKPaint s_Pale = new() { BlendMode = SKBlendMode.Saturation };

    static readonly SKPaint s_Dark = new(), s_Edge = new() { IsAntialias = true, Style = SKPaintStyle.Stroke };

    readonly SKRoundRect m_Shape = new();
    SKRect? m_Wanted;
    SKRect m_WantedLight, m_Thing, m_Light;
    float m_Strength, m_Calling;

    public bool IsSeen => m_Strength > 0;

    /// <param name="thing">the area that can be pressed, in units of the interface; null lets the shade fade out</param>
    /// <param name="light">the area that stays bright, if it is larger than that</param>
    public void Spare(SKRect? thing, SKRect? light)
    {
        m_Wanted = thing;
        if (thing is not { } area) return;
        m_WantedLight = light ?? area;
        if (!IsSeen) (m_Thing, m_Light) = (Around(area), Around(m_WantedLight));
    }

    /// <summary>Attracts attention to the target: a ring closes around it.</summary>
    public void CallBack() => m_Calling = CallSeconds;

    public void Advance(float seconds)
    {
        float step = seconds / FadeSeconds;
        m_Strength = Math.Clamp(m_Strength + (m_Wanted is null ? -step : step), 0, 1);
        m_Calling = Math.Max(0, m_Calling - seconds);
        if (m_Wanted is not { } wanted) return;
        float share = 1 - MathF.Pow(Lag, seconds);
        (m_Thing, m_Light) = (Between(m_Thing, Around(wanted), share), Between(m_Light, Around(m_WantedLight), share));
    }

    static SKRect Between(SKRect from, SKRect to, float share) =>
        new(float.Lerp(from.Left, to.Left, share), float.Lerp(from.Top, to.Top, share),
            float.Lerp(from.Right, to.Right, share), float.Lerp(from.Bottom, to.Bottom, share));

    static SKRect Around(SKRect area) => SKRect.Inflate(area, Room, Room);

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        if (!IsSeen) return;
        float strength = m_Strength * alpha;
        canvas.Save();
        canvas.ClipRoundRect(Shape(m_Light, 0), SKClipOperation.Difference, antialias: true);
        s_Pale.Color = SKColors.Gray.Fade(Paleness * strength);
        canvas.DrawRect(Area, s_Pale);
        s_Dark.Color = Theme.Colour("ink").Fade(Darkness * strength);
        canvas.DrawRect(Area, s_Dark);
        canvas.Restore();
        Edge(canvas, 0, 3, 0.9f * strength);
        if (m_Calling <= 0) return;
        s_Dark.Color = Theme.Colour("gold").Fade(Flash * m_Calling / CallSeconds * strength);
        canvas.DrawRoundRect(Shape(m_Thing, 0), s_Dark);
        float left = Easing.At(Ease.InQuad, m_Calling / CallSeconds);
        Edge(canvas, CallFrom * left, 7, (1 - left) * strength);
    }

    void Edge(SKCanvas canvas, float distance, float width, float alpha)
    {
        (s_Edge.StrokeWidth, s_Edge.Color) = (width, Theme.Colour("gold").Fade(alpha));
        canvas.DrawRoundRect(Shape(m_Thing, distance), s_Edge);
    }

    SKRoundRect Shape(SKRect area, float distance)
    {
        m_Shape.SetRect(SKRect.Inflate(area, distance, distance), Corner + distance / 2, Corner + distance / 2);
        return m_Shape;
    }

    protected override void OnDestroyed()
    {
        m_Shape.Dispose();
        base.OnDestroyed();
    }
}
