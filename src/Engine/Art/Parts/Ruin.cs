using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// ruin NEW OLD x,y! x,y! ... [/ hole ...]: a building before its repair. The first points are what still stands, the
/// rest of the building is gone; holes show the dark inside.
/// </summary>
static class Ruin
{
    public static IEnumerable<PartSlot> Of(ArtPart whole, string outlines, (string File, int Line) at)
    {
        SKPath[] shapes = [.. outlines.Split(" / ").Select(text => SmoothCurve.Closed(PartWords.Points(text)))];
        SKPath standing = shapes[0];
        yield return Inside(whole, standing, at);
        foreach (SKPath hole in shapes.AsSpan(1).ToArray()) standing = standing.Op(hole, SKPathOp.Difference);
        foreach (PartSlot source in whole.Slots) yield return WhatStands(source, standing);
    }

    /// <summary>The back walls, seen through the holes and a little above the broken edge.</summary>
    static PartSlot Inside(ArtPart whole, SKPath standing, (string File, int Line) at)
    {
        using SKPath raised = Paths.Moved(standing, SKMatrix.CreateTranslation(5, -9));
        PartSlot slot = new("prop");
        slot.Shapes.Add(new PartShape { Colour = "dark", Origin = at, Path = Paths.Common(Paths.Joined(whole.Slots.Select(s => s.Outline)), raised) });
        return slot;
    }

    static PartSlot WhatStands(PartSlot source, SKPath standing)
    {
        PartSlot slot = new("prop");
        Dictionary<PartShape, PartShape> copied = [];
        foreach (PartShape shape in source.Shapes)
        {
            if (shape.Glows) continue;
            PartShape copy = shape.Copy(copied);
            // The windows are dark, and the colours have faded.
            if (copy.Colour == "lit") copy.Colour = "dark";
            copy.Step -= 0.35f;
            if (!copy.IsCut) copy.Replace(Paths.Common(copy.Line > 0 ? Paths.Stroked(copy.Path, copy.Line) : copy.Path, standing));
            slot.Shapes.Add(copy);
        }
        return slot;
    }
}
