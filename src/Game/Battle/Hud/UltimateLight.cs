using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>
/// The light on a hero's portrait. While the ultimate charges, a gleam passes over the portrait now and then.
/// When it is ready, the portrait flashes and then glows until it is used. During a cooldown it glows only dimly.
/// </summary>
sealed class UltimateLight : Behaviour
{
    public const float IdleSeconds = 4;
    const float GleamSeconds = 0.6f, FlashSeconds = 0.45f, EndSeconds = 0.3f, PulseSeconds = 1.1f;
    const float Radius = 16, Jump = 0.09f, Pressed = 0.06f, PressSeconds = 0.06f;

    enum Phase { Idle, IdleToReady, Ready, End }

    static readonly SKColor s_Gold = new(0xff, 0xd0, 0x4a);
    static readonly SKPaint s_Fill = new() { IsAntialias = true };
    static readonly SKPaint s_Ring = new() { IsAntialias = true, Style = SKPaintStyle.Stroke };
    static readonly SKPaint s_Gleam = new()
    {
        BlendMode = SKBlendMode.Plus,
        Shader = SKShader.CreateLinearGradient(new SKPoint(-14, 0), new SKPoint(14, 0),
            [SKColors.Transparent, new SKColor(255, 255, 255, 80), SKColors.Transparent], SKShaderTileMode.Clamp),
    };

    /// <summary>The portrait with everything that lies on it.</summary>
    Widget Card => (Widget)Object.Parent!;

    readonly SKRoundRect m_Limits = new();
    Phase m_Phase;
    float m_Time, m_Press;

    /// <summary>The mana is full, but a press would do nothing yet. When this ends, the portrait flashes once more.</summary>
    public bool IsHeldBack
    {
        get;
        set
        {
            if (field && !value && m_Phase == Phase.Ready) BecomeReady();
            field = value;
        }
    }

    /// <summary>The portrait is a little smaller while it is pressed.</summary>
    public bool IsPressed { get; set; }

    protected override void OnCreated() => _ = new Drawn(Object, Paint);

    /// <summary>Call this while the mana isn't full.</summary>
    /// <param name="start">seconds into the idle phase, so that a row of portraits doesn't gleam in step</param>
    public void Charge(float start) => Begin(Phase.Idle, start);

    public void BecomeReady() => Begin(Phase.IdleToReady, 0);
    public void StayReady() => Begin(Phase.Ready, 0);
    public void End() => Begin(Phase.End, 0);

    void Begin(Phase phase, float start) => (m_Phase, m_Time) = (phase, start);

    protected override void Update()
    {
        m_Time += GameTime.DeltaTime;
        if (m_Phase == Phase.IdleToReady && m_Time >= FlashSeconds) Begin(Phase.Ready, m_Time - FlashSeconds);
        else if (m_Phase == Phase.End && m_Time >= EndSeconds) Begin(Phase.Idle, 0);
        else if (m_Phase == Phase.Idle) m_Time %= IdleSeconds;
    }

    void Paint(SKCanvas canvas, SKRect area, float alpha)
    {
        switch (m_Phase)
        {
            case Phase.Idle:
                if (m_Time < GleamSeconds) PaintGleam(canvas, area, m_Time / GleamSeconds, alpha);
                break;
            case Phase.IdleToReady:
                float done = m_Time / FlashSeconds;
                PaintRing(canvas, area, 3 + 22 * done, 7 * (1 - done), alpha * (1 - done));
                PaintRing(canvas, area, 1.5f, 5, alpha);
                s_Fill.Color = SKColors.White.WithAlpha((byte)(200 * (1 - done) * alpha));
                canvas.DrawRoundRect(area, Radius, Radius, s_Fill);
                break;
            case Phase.Ready when IsHeldBack:
                PaintRing(canvas, area, 1.5f, 3, alpha * 0.45f);
                break;
            case Phase.Ready:
                float pulse = 0.5f - 0.5f * MathF.Cos(m_Time / PulseSeconds * MathF.Tau);
                PaintRing(canvas, area, 6 + 2 * pulse, 6, alpha * (0.2f + 0.35f * pulse));
                PaintRing(canvas, area, 1.5f, 5, alpha);
                float share = m_Time % (2 * PulseSeconds) / GleamSeconds;
                if (share < 1) PaintGleam(canvas, area, share, alpha);
                break;
            case Phase.End:
                PaintRing(canvas, area, 1.5f + 14 * m_Time / EndSeconds, 5, alpha * (1 - m_Time / EndSeconds));
                break;
        }
    }

    /// <param name="beyond">how far outside of the portrait the middle of the line lies</param>
    static void PaintRing(SKCanvas canvas, SKRect area, float beyond, float width, float alpha)
    {
        s_Ring.StrokeWidth = width;
        s_Ring.Color = s_Gold.WithAlpha((byte)(255 * Math.Clamp(alpha, 0, 1)));
        canvas.DrawRoundRect(SKRect.Inflate(area, beyond, beyond), Radius + beyond, Radius + beyond, s_Ring);
    }

    void PaintGleam(SKCanvas canvas, SKRect area, float done, float alpha)
    {
        const float Frame = 9;
        int saved = canvas.Save();
        SKRect face = SKRect.Inflate(area, -Frame, -Frame);
        m_Limits.SetRect(face, Frame, Frame);
        canvas.ClipRoundRect(m_Limits, SKClipOperation.Intersect, true);
        canvas.Translate(face.Left - 40 + done * (face.Width + 80), face.MidY);
        canvas.Skew(-0.4f, 0);
        s_Gleam.Color = SKColors.White.WithAlpha((byte)(255 * alpha));
        canvas.DrawRect(-14, -face.Height, 28, 2 * face.Height, s_Gleam);
        canvas.RestoreToCount(saved);
    }

    protected override void LateUpdate()
    {
        float jump = m_Phase == Phase.IdleToReady ? MathF.Sin(m_Time / FlashSeconds * MathF.PI) * Jump : 0;
        float step = GameTime.UnscaledDeltaTime / PressSeconds;
        m_Press = Math.Clamp(m_Press + (IsPressed ? step : -step), 0, 1);
        Card.Scale = new Vector2(1 + jump - m_Press * Pressed);
    }

    protected override void OnDisabled()
    {
        Card.Scale = Vector2.One;
        (IsPressed, m_Press) = (false, 0);
    }

    protected override void OnDestroyed() => m_Limits.Dispose();
}
