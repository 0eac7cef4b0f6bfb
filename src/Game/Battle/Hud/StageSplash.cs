using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>Darkens field and controls between two stages.</summary>
sealed class StageSplash : Behaviour
{
    public const float FadeFromSeconds = 0.75f;
    const float FadeToSeconds = 0.5f, LiftSeconds = 0.15f;

    /// <summary>How far the dark area extends over its widget: more than the HUD's distance from the window's edges.</summary>
    const float Beyond = 64;

    static readonly SKColor s_Night = new(0x14, 0x0c, 0x28);
    static readonly SKPaint s_Paint = new();

    static StageSplash? s_Seen;

    Tween? m_Fade, m_Lifting;
    float m_Lifted;

    Widget Image => (Widget)Object;

    public bool IsCovering => Object.ActiveInTree && Image.Alpha > 0;

    /// <summary>Whether the splash of the open battle hides what lies below it.</summary>
    public static bool IsDark => s_Seen is { } splash && splash.Image.Alpha * (1 - splash.m_Lifted) > 0.5f;

    /// <summary>
    /// Makes the splash transparent while the pause dialog is open, because the player wants to
    /// look at the field. Its fading goes on unseen, for the callbacks that wait for its end.
    /// </summary>
    public void Lift(bool isLifted)
    {
        m_Lifting?.Kill();
        m_Lifting = Tweens.To(LiftSeconds, () => m_Lifted, value => m_Lifted = value, isLifted ? 1 : 0).InRealTime().OwnedBy(Object);
    }

    protected override void OnEnabled() => s_Seen = this;

    protected override void OnDisabled() => s_Seen = null;

    protected override void OnCreated() => _ = new Drawn(Image, Paint);

    /// <summary>Covers the field at once, without fading.</summary>
    public void Cover() => Show(1);

    /// <summary>Uncovers the field at once, without fading.</summary>
    public void Uncover()
    {
        Show(0);
        Object.SetActive(false);
    }

    public void FadeFrom(Action? done = null)
    {
        // The garbage collection makes this frame longer, which isn't noticed while the screen is dark.
        Garbage.ClearUnseen();
        Fade(0, FadeFromSeconds).OnEnd(() =>
        {
            Object.SetActive(false);
            done?.Invoke();
        });
    }

    public void FadeTo()
    {
        Show(0);
        Fade(1, FadeToSeconds);
    }

    void Show(float alpha)
    {
        m_Fade?.Kill();
        Object.SetActive(true);
        Image.Alpha = alpha;
    }

    Tween Fade(float alpha, float seconds)
    {
        m_Fade?.Kill();
        return m_Fade = Image.FadeTo(alpha, seconds);
    }

    void Paint(SKCanvas canvas, SKRect area, float alpha)
    {
        s_Paint.Color = s_Night.WithAlpha((byte)(255 * alpha * (1 - m_Lifted)));
        canvas.DrawRect(SKRect.Inflate(area, Beyond, Beyond), s_Paint);
    }
}
