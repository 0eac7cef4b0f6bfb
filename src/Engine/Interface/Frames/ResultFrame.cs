using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// The screen of a great moment, without any frame: a word, things and buttons
/// over the blurred and darkened scene, with rays of light behind them.
/// </summary>
public sealed class ResultFrame : Canvas
{
    const int Rays = 14;
    const float RayHalfWidth = 0.082f, TurnsPerSecond = 0.01f, Middle = 0.36f;

    /// <summary>The rays begin at this distance from the middle: if they met in a point, they would look like the spokes of a wheel.</summary>
    const float Hub = 0.24f;

    /// <summary>The time in which the scene behind the result gets dark.</summary>
    const float DuskSeconds = 0.4f;

    static readonly SKPaint s_Dim = new(), s_Soft = new();
    static readonly SKPath s_Ray = SKPath.ParseSvgPathData($"M0 0 L-{RayHalfWidth} -1 L{RayHalfWidth} -1 Z");

    readonly Box m_Edges;
    SKImage? m_Scene;
    SKPaint? m_Light, m_RayLight;
    float m_Turned, m_Dusk;

    public ResultFrame() : base("result")
    {
        Hit = true;
        m_Edges = new Box("edges", this) { Flow = Flow.Stack, Pad = new Padding(16, 24, 16, 24) };
        Add(new Turning(this));
    }

    /// <summary>The colour of the light behind the word, by its name in the theme.</summary>
    public string Light
    {
        get;
        set
        {
            Theme.Colour(value);
            if (field == value) return;
            field = value;
            m_Light?.Dispose();
            m_RayLight?.Dispose();
            m_Light = m_RayLight = null;
        }
    } = "gold";

    protected internal override Widget ParentOf(string tag) => m_Edges;

    protected override void PaintSheet(SKCanvas canvas, float alpha)
    {
        alpha *= m_Dusk;
        if (m_Scene is { } scene)
        {
            s_Soft.Color = SKColors.White.Fade(alpha);
            canvas.DrawImage(scene, Area, new SKSamplingOptions(SKCubicResampler.Mitchell), s_Soft);
        }
        s_Dim.Color = new SKColor(0x1e, 0x16, 0x44).Fade(0.62f * alpha);
        canvas.DrawRect(Area, s_Dim);
        PaintRays(canvas, alpha);
    }

    void PaintRays(SKCanvas canvas, float alpha)
    {
        m_Light ??= NewLight(0);
        m_RayLight ??= NewLight(Hub);
        m_Light.Color = m_RayLight.Color = SKColors.White.Fade(alpha);
        int saved = canvas.Save();
        canvas.Translate(Size.X / 2, Size.Y * Middle);
        // The light reaches beyond the window's corners: if it ended within the window, a circle would be visible.
        canvas.Scale(new Vector2(Size.X / 2, Size.Y * (1 - Middle)).Length());
        canvas.RotateDegrees(m_Turned * 360);
        for (int i = 0; i < Rays; i++)
        {
            canvas.DrawPath(s_Ray, m_RayLight);
            canvas.RotateDegrees(360f / Rays);
        }
        canvas.DrawCircle(0, 0, 1, m_Light);
        canvas.RestoreToCount(saved);
    }

    /// <param name="from">distance from the middle at which the light is brightest; nearer to the middle it fades</param>
    SKPaint NewLight(float from)
    {
        SKColor light = Theme.Colour(Light);
        return new SKPaint
        {
            IsAntialias = true,
            BlendMode = SKBlendMode.Screen,
            Shader = SKShader.CreateRadialGradient(default, 1,
                [light.WithAlpha(0), light.WithAlpha(61), light.WithAlpha(22), light.WithAlpha(0)], [0, from, 0.5f, 1], SKShaderTileMode.Clamp),
        };
    }

    protected override void OnDestroyed()
    {
        m_Scene?.Dispose();
        m_Light?.Dispose();
        m_RayLight?.Dispose();
        base.OnDestroyed();
    }

    sealed class Turning(ResultFrame frame) : Behaviour
    {
        /// <summary>The picture below is drawn once, small, and then stretched: this blurs it, and costs nothing afterwards.</summary>
        protected override void OnEnabled()
        {
            frame.m_Dusk = 0;
            FrameLoop.OncePerFrame(TakeScene);
        }

        /// <summary>Late in the frame: by then the screen has its place above the others.</summary>
        void TakeScene()
        {
            frame.m_Scene?.Dispose();
            frame.m_Scene = Interface.SoftPicture(frame.Order);
        }

        protected override void Update()
        {
            frame.m_Turned = (frame.m_Turned + GameTime.UnscaledDeltaTime * TurnsPerSecond) % 1;
            frame.m_Dusk = MathF.Min(1, frame.m_Dusk + GameTime.UnscaledDeltaTime / DuskSeconds);
        }
    }
}
