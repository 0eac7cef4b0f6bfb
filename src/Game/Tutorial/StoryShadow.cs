/*
 * Paints a gradient that is dark at the screen's edge and clear at the other end, with a rounded
 * hole around the spared area. Paint asks for that area on each call, so the hole follows a moving
 * topic. Grow scales the box out from the edge or back into it, which is why the pivot lies there.
 */
using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>Dark towards its edge of the screen, so that the story stands out from what lies behind it.</summary>
public sealed class StoryShadow : BehaviourOn<Box>
{
    const float Strength = 0.95f, SolidPart = 0.4f, Room = 8, Corner = 16;

    readonly SKPaint m_Paint = new();
    float m_PaintedHeight;

    protected override void OnCreated() => _ = new Drawn(Home, Paint);

    /// <summary>The area that stays bright, in units of the interface.</summary>
    public Func<SKRect?>? Spared { get; set; }

    bool IsTop => Home.At is { } at && at.HasFlag(Edges.Top);

    void Paint(SKCanvas canvas, SKRect area, float alpha)
    {
        // The gradient spans the height, so it is built anew only when that changes, and the old
        // shader is disposed of first.
        if (m_PaintedHeight != area.Height)
        {
            m_PaintedHeight = area.Height;
            SKColor ink = Theme.Colour("ink");
            m_Paint.Shader?.Dispose();
            m_Paint.Shader = SKShader.CreateLinearGradient(new SKPoint(0, IsTop ? 0 : area.Height), new SKPoint(0, IsTop ? area.Height : 0),
                [ink.Fade(Strength), ink.Fade(Strength * 0.9f), ink.Fade(0)], [0, SolidPart, 1], SKShaderTileMode.Clamp);
        }
        m_Paint.Color = SKColors.White.Fade(alpha);
        canvas.Save();
        if (Spared?.Invoke() is { } spared)
        {
            // Drawing starts at the box's own top, so for a bottom box 300 high in an interface
            // 1000 high, y = 900 becomes 200.
            spared.Offset(0, IsTop ? 0 : area.Height - Interface.Size.Y);
            using SKRoundRect light = new(SKRect.Inflate(spared, Room, Room), Corner);
            canvas.ClipRoundRect(light, SKClipOperation.Difference, antialias: true);
        }
        canvas.DrawRect(area, m_Paint);
        canvas.Restore();
    }

    public Tween Grow(float from, float to, float seconds)
    {
        Home.Pivot = new Vector2(0.5f, IsTop ? 0 : 1);
        Home.Scale = new Vector2(1, from);
        return Tweens.To(seconds, () => Home.Scale, value => Home.Scale = value, new Vector2(1, to));
    }

    protected override void OnDestroyed()
    {
        m_Paint.Shader?.Dispose();
        m_Paint.Dispose();
    }
}
