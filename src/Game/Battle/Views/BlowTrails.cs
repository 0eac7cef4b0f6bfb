using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>Leads from whoever strikes to the one who is struck, in the colour of the side, so that no blow is without its author.</summary>
sealed class BlowTrails : Node
{
    const float Seconds = 0.5f, Width = 11, HeadLength = 17, HeadWidth = 24, Outline = 3;

    /// <summary>More than these at once are a diagram and no fight: earlier ones step back.</summary>
    const int MostClear = 3;
    const float Faint = 0.3f;

    /// <summary>It begins before the attacker's hands and ends before the struck one's chest, so that both stay in sight.</summary>
    const float FromAttacker = 26, ToStruck = 16, Shortest = 24;

    static readonly SKColor s_Own = Theme.Colour("bar-health"), s_Enemy = Theme.Colour("bar-enemy");

    readonly SKPaint m_Paint = new() { IsAntialias = true }, m_Edge = new() { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = Outline, StrokeJoin = SKStrokeJoin.Round };
    readonly List<Blow> m_Blows = [];

    public BlowTrails(Node parent) : base("blows", parent) { }

    /// <summary>Its arrow is made once and stays where the blow fell.</summary>
    readonly record struct Blow(UnitViewController From, UnitViewController To, double Begun, SKPath Arrow)
    {
        public float Left => 1 - (float)((GameTime.Time - Begun) / Seconds);
    }

    public static SKColor ColourOf(bool isOwn) => isOwn ? s_Own : s_Enemy;

    /// <summary>Two have one trail, however fast the blows follow each other.</summary>
    public void Add(UnitViewController from, UnitViewController to)
    {
        for (int i = m_Blows.Count - 1; i >= 0; i--)
        {
            if (m_Blows[i].Left > 0 && (m_Blows[i].From != from || m_Blows[i].To != to)) continue;
            m_Blows[i].Arrow.Dispose();
            m_Blows.RemoveAt(i);
        }
        Vector2 start = from.Chest, way = to.Chest - start;
        float length = way.Length() - FromAttacker - ToStruck;
        if (length < Shortest) return;
        way = Vector2.Normalize(way);
        m_Blows.Add(new Blow(from, to, GameTime.Time, Arrow(start + way * FromAttacker, way, length)));
    }

    protected override void Draw(SKCanvas canvas, float alpha)
    {
        // The newest are last.
        int newer = 0;
        for (int i = m_Blows.Count - 1; i >= 0; i--)
        {
            Blow blow = m_Blows[i];
            if (blow.Left <= 0) continue;
            float seen = alpha * MathF.Min(1, 2 * blow.Left) * (newer++ < MostClear ? 1 : Faint);
            m_Edge.Color = SKColors.White.Fade(seen);
            m_Paint.Color = ColourOf(blow.From.Unit.isSidePlayer).Fade(seen);
            canvas.DrawPath(blow.Arrow, m_Edge);
            canvas.DrawPath(blow.Arrow, m_Paint);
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
        foreach (Blow blow in m_Blows) blow.Arrow.Dispose();
        m_Paint.Dispose();
        m_Edge.Dispose();
    }
}
