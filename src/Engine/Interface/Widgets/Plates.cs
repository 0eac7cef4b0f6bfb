using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A cream row or card on a panel.</summary>
public class Card : Box
{
    public Card(string name = "", SceneObject? parent = null) : base(name, parent) => (Gap, Pad) = (8, 12);

    public CardLook Look { get; set; }

    protected override void Paint(SKCanvas canvas, float alpha) => ArtLibrary.Shared.Kit.Card(canvas, Area, Look, alpha);
}

/// <summary>A hollow in a panel that holds cells.</summary>
public class Well : Box
{
    public Well(string name = "", SceneObject? parent = null) : base(name, parent) => (Gap, Pad) = (8, 12);

    protected override void Paint(SKCanvas canvas, float alpha) => ArtLibrary.Shared.Kit.Well(canvas, Area, alpha);
}

/// <summary>A dark plate on a scene or on the dark page.</summary>
public class Slate : Box
{
    public Slate(string name = "", SceneObject? parent = null) : base(name, parent) => (Gap, Pad) = (8, 12);

    public bool Chosen { get; set; }

    private protected override int? PictureKey => Chosen ? 1 : 0;

    protected override void Paint(SKCanvas canvas, float alpha) => ArtLibrary.Shared.Kit.Slate(canvas, Area, Chosen, alpha);
}

/// <summary>A message in a chat.</summary>
public sealed class Bubble : Box
{
    public Bubble(string name = "", SceneObject? parent = null) : base(name, parent) => (Gap, Pad) = (2, new Padding(8, 14, 10, 14));

    /// <summary>Whether it is the player's own message.</summary>
    public bool Own { get; set; }

    protected override void Paint(SKCanvas canvas, float alpha) => ArtLibrary.Shared.Kit.Bubble(canvas, Area, Own, alpha);
}

/// <summary>The plate of a short notice.</summary>
public class Toast : Box
{
    public Toast(string name = "", SceneObject? parent = null) : base(name, parent) =>
        (Flow, Gap, Pad, MinWidth, MaxWidth) = (Flow.Row, 12, new Padding(6, 36, 6, 15), 200, 900);

    protected override Vector2 MeasureContents(float room)
    {
        Vector2 size = base.MeasureContents(room);
        return size with { Y = MathF.Max(54, size.Y) };
    }

    protected override void Paint(SKCanvas canvas, float alpha) => ArtLibrary.Shared.Kit.Toast(canvas, Area, alpha);
}

/// <summary>A dark framed picture in which a hero or a thing stands.</summary>
public class Showcase : Box
{
    public Showcase(string name = "", SceneObject? parent = null) : base(name, parent) => (Flow, Gap, Pad) = (Flow.Stack, 8, 12);

    /// <summary>The race in whose colour it is lit.</summary>
    public string Race { get; set; } = "human";

    protected override void Paint(SKCanvas canvas, float alpha) => ArtLibrary.Shared.Kit.Stage(canvas, Area, ArtLibrary.Shared.Palettes.Race(Race), alpha);
}
