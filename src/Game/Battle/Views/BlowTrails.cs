using System.Numerics;
using SkiaSharp;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>Leads from whoever strikes to the one who is struck, in the colour of the side, so that no blow is without its author.</summary>
sealed class BlowTrails : Node
{
    const float Seconds = 0.5f, Width = 11, HeadLength = 17, HeadWidth = 24, Outline = 3;

    /// <summary>It begins before the attacker's hands and ends before the struck one's chest, so that both stay in sight.</summary>
    const float FromAttacker = 26, ToStruck = 16, Shortest = 24;

    static readonly SKColor s_Own = Theme.Colour("bar-health"), s_Enemy = Theme.Colour("bar-enemy");

    readonly SKPaint m_Paint = new() { IsAntialias = true }, m_Edge = new() { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = Outline, StrokeJoin = SKStrokeJoin.Round };
    readonly List<(UnitViewController From, UnitViewController To, double Begun)> m_Blows = [];

    public BlowTrails(Node parent) : base("blows", parent) { }

    public static SKColor ColourOf(bool isOwn) => isOwn ? s_Own : s_Enemy;

    /// <summary>Two have one trail, however fast the blows follow each other.</summary>
    public void Add(UnitViewController from, UnitViewController to)
    {
        m_Blows.RemoveAll(blow => IsOver(blow.Begun) || (blow.From == from && blow.To == to));
        m_Blows.Add((from, to, GameTime.Time));
    }

    static bool IsOver(double begun) => GameTime.Time - begun >= Seconds;

    protected override void Draw(SKCanvas canvas, float alpha)
    {
        foreach ((UnitViewController from, UnitViewController to, double begun) in m_Blows)
        {
            if (IsOver(begun) || from.IsDestroyed || to.IsDestroyed) continue;
            Vector2 start = from.Chest, way = to.Chest - start;
            float length = way.Length() - FromAttacker - ToStruck;
            if (length < Shortest) continue;
            way = Vector2.Normalize(way);
            float left = 1 - (float)((GameTime.Time - begun) / Seconds);
            using SKPath arrow = Arrow(start + way * FromAttacker, way, length);
            m_Edge.Color = SKColors.White.Fade(alpha * MathF.Min(1, 2 * left));
            m_Paint.Color = ColourOf(from.Unit.isSidePlayer).Fade(alpha * MathF.Min(1, 2 * left));
            canvas.DrawPath(arrow, m_Edge);
            canvas.DrawPath(arrow, m_Paint);
        }
    }

    /// <summary>A point at the attacker that widens to the head of an arrow.</summary>
    static SKPath Arrow(Vector2 start, Vector2 way, float length)
    {
        using SKPathBuilder path = new();
        Vector2 across = new(-way.Y, way.X), tip = start + way * length, neck = tip - way * MathF.Min(HeadLength, length);
        path.MoveTo(start.X, start.Y);
        To(neck + across * Width / 2);
        To(neck + across * HeadWidth / 2);
        To(tip);
        To(neck - across * HeadWidth / 2);
        To(neck - across * Width / 2);
        path.Close();
        return path.Detach();
        void To(Vector2 point) => path.LineTo(point.X, point.Y);
    }

    protected override void OnDestroyed()
    {
        m_Paint.Dispose();
        m_Edge.Dispose();
    }
}
