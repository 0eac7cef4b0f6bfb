using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>The sheet that a letter is written on.</summary>
public sealed class Paper : Box
{
    public Paper(string name = "", SceneObject? parent = null) : base(name, parent) => (Gap, Pad) = (8, new Padding(24, 28, 24, 28));

    protected override void Paint(SKCanvas canvas, float alpha) => ArtLibrary.Shared.Kit.Paper(canvas, Area, alpha);
}

/// <summary>The front of an open envelope; the letter stands behind it.</summary>
public sealed class Envelope : Box
{
    public Envelope(string name = "", SceneObject? parent = null) : base(name, parent) => (Flow, Gap) = (Flow.Stack, 8);

    protected override void Paint(SKCanvas canvas, float alpha) => ArtLibrary.Shared.Kit.Envelope(canvas, Area, alpha);
}

public sealed class Seal(string name = "", SceneObject? parent = null) : Widget(name, parent)
{
    protected override Vector2 MeasureContents(float room) => new(52);
    protected override void Paint(SKCanvas canvas, float alpha) => ArtLibrary.Shared.Kit.Seal(canvas, Area, alpha);
}

/// <summary>A postage stamp: a small picture.</summary>
public sealed class PostStamp : Box
{
    public PostStamp(string name = "", SceneObject? parent = null) : base(name, parent) => (Flow, Width, Height) = (Flow.Stack, 64, 76);

    protected override void Paint(SKCanvas canvas, float alpha) => ArtLibrary.Shared.Kit.PostStamp(canvas, Area, alpha);
}
