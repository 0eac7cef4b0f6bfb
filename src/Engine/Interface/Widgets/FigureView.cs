using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A living figure inside the interface, standing on the lower edge.</summary>
public sealed class FigureView(string name = "", SceneObject? parent = null) : Widget(name, parent)
{
    const float FootRoom = 10;

    static readonly SKPaint s_Ground = new() { IsAntialias = true };

    FigureNode? m_Node;
    float m_Height;

    /// <summary>How large it is; 1 is a hero 200 high.</summary>
    public float Zoom { get; set { field = value; ArrangeContents(); } } = 1.6f;

    /// <summary>Whether a figure with high hair or a long spear is made smaller, so that it never reaches what stands above it.</summary>
    public bool Fits { get; set; }

    /// <summary>The recipe of the figure; with null nothing is shown.</summary>
    public string? Shown
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            m_Node?.DestroyNow();
            // Ready bitmaps: the same figure drawn from its shapes takes five times as long without a graphics card.
            m_Node = value is null ? null : new FigureNode(ArtLibrary.Shared.NewFigure(value), this) { RealTime = true, Detail = FigureDetail.Bitmaps };
            m_Node?.Figure.Play("idle", loop: true);
            m_Height = m_Node?.Figure.Height ?? 0;
            ArrangeContents();
        }
    }

    [NoAttribute] public Figure? Figure => m_Node?.Figure;

    /// <summary>The light spot on which it stands.</summary>
    public bool HasGround { get; set; } = true;

    protected override Vector2 MeasureContents(float room) => new(120 * Zoom, 200 * Zoom + FootRoom);

    protected override void ArrangeContents()
    {
        if (m_Node is not { } node) return;
        node.Position = new Vector2(Size.X / 2, Size.Y - FootRoom);
        node.Scale = new Vector2(Fits && m_Height > 0 ? MathF.Min(Zoom, (Size.Y - FootRoom) / m_Height) : Zoom);
    }

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        if (!HasGround || m_Node is null) return;
        s_Ground.Color = SKColors.White.Fade(0.18f * alpha);
        canvas.DrawOval(Size.X / 2, Size.Y - FootRoom + 4, 76 * Zoom, 15 * Zoom, s_Ground);
    }
}
