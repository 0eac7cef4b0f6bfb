using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A hero's head without a frame, for cells that have one already.</summary>
public sealed class Head(string name = "", SceneObject? parent = null) : Widget(name, parent)
{
    const float Corner = 9;

    /// <summary>The hero's name in the art; with null nothing is shown.</summary>
    public string? Figure { get; set; }

    protected override Vector2 MeasureContents(float room) => new(80);

    protected override void Paint(SKCanvas canvas, float alpha) => ArtLibrary.Shared.Kit.DrawHead(canvas, Area, Corner, Figure ?? "", alpha);
}
