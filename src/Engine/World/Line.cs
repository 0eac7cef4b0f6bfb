using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A line through some points, in the node's own units: a beam, a rope, a border.</summary>
public sealed class Line : Node
{
    readonly SKPaint m_Paint = new() { IsAntialias = true, StrokeCap = SKStrokeCap.Round };

    public Line(int points = 2, string name = "", SceneObject? parent = null) : base(name, parent) => Points = new Vector2[points];

    /// <summary>The points may be moved; their number never changes.</summary>
    public Vector2[] Points { get; }

    public float Width { get; set; } = 4;
    public SKColor Colour { get; set; } = SKColors.White;

    /// <summary>Adds its light to what lies below, as a beam does.</summary>
    public bool Glows
    {
        get;
        set
        {
            field = value;
            m_Paint.BlendMode = value ? SKBlendMode.Plus : SKBlendMode.SrcOver;
        }
    }

    protected override void Draw(SKCanvas canvas, float alpha)
    {
        m_Paint.Color = Colour.WithAlpha((byte)(Colour.Alpha * alpha + 0.5f));
        m_Paint.StrokeWidth = Width;
        for (int i = 1; i < Points.Length; i++)
            canvas.DrawLine(Points[i - 1].X, Points[i - 1].Y, Points[i].X, Points[i].Y, m_Paint);
    }

    protected override void OnDestroyed() => m_Paint.Dispose();
}
