using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>The frame of an item, coloured by its rarity, with its contents; or an empty place for one.</summary>
public sealed class Cell(string name = "", SceneObject? parent = null) : Widget(name, parent)
{
    const float Usual = 92;

    /// <summary>1 common to 5 legendary; 0 is an empty place.</summary>
    public int Rarity { get; set; } = 1;

    /// <summary>With a golden stud on each corner: a little more than its rarity.</summary>
    public bool Studded { get; set; }

    /// <summary>With a golden ring that glows.</summary>
    public bool Chosen { get; set; }

    /// <summary>An empty place on a dark ground.</summary>
    public bool OnDark { get; set; }

    protected override Vector2 MeasureContents(float room) => new(Usual);

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        Kit kit = ArtLibrary.Shared.Kit;
        if (Rarity > 0) kit.Cell(canvas, Area, Rarity, Chosen, alpha, Studded);
        else kit.EmptyCell(canvas, Area, OnDark, alpha);
    }
}

/// <summary>Darkens what lies below it: done, locked, picked.</summary>
public sealed class Dimmer(string name = "", SceneObject? parent = null) : Widget(name, parent)
{
    protected override void Paint(SKCanvas canvas, float alpha) => ArtLibrary.Shared.Kit.Dim(canvas, Area, alpha);
}
