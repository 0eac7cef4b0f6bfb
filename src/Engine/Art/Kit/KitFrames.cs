/*
 * Draws the surfaces that other content lies on, from whole panels down to name plates and
 * dividing lines. Each method paints from back to front: usually a shadow or glow, then an ink
 * shape, then smaller shapes inside it, whose insets set the width of the visible rims. Where
 * light or shade must not leave a shape, the canvas is clipped and restored afterwards. Studs also
 * serves KitCells, and several small plates only choose colours for KitBrush.Plate.
 */
using SkiaSharp;
using static Tyrmoria.Engine.KitBrush;

namespace Tyrmoria.Engine;

/// <summary>What holds other things: panels, cards, plates and ribbons.</summary>
static class KitFrames
{
    /// <summary>
    /// Used for the rim of plain cards, the edge of a well and the darker kind of rule.
    /// </summary>
    static readonly SKColor s_Wood = new(0xb9, 0x8a, 0x56);

    public static void Panel(KitBrush b, SKRect box)
    {
        b.Shadow(box, 22, 8, 10, 0.5f);
        b.Round(box, 22, b.Fill(b.Ink));
        // Seen from the edge, the insets leave 3 of ink, 5 of indigo, 3 of gold and 2 of ink
        // before the cream face begins at 13.
        b.Round(Inner(box, 3), 20, b.Gradient(box, b.Indigo.Step(0.5f), b.Indigo, b.IndigoDark));
        b.Round(Inner(box, 8), 16, b.Gradient(box, b.Gold.Step(0.8f), b.Gold, b.GoldDark));
        b.Round(Inner(box, 11), 13.5f, b.Fill(b.Ink));
        SKRect face = Inner(box, 13);
        b.Round(face, 12, b.Gradient(face, b.Cream, b.Cream, b.CreamDark));
        using (b.Within(face, 12))
        {
            // Blurred returns a filling paint, so it is turned into a stroke here. No other paint
            // method may be called before it is drawn, as that would reset it.
            SKPaint shade = b.Blurred(new SKColor(0x8a, 0x5a, 0x3a).Fade(0.35f), 4);
            shade.Style = SKPaintStyle.Stroke;
            shade.StrokeWidth = 9;
            // The stroke's middle runs 2 outside the face, so of its 9 only 2.5, and the blur,
            // reach inside. The clip hides the rest, which leaves a soft shade along the inner
            // edge.
            b.Round(Inner(face, -2), 13, shade);
        }
        // Comes after the clip has ended, because the studs sit on the frame, outside the face.
        Studs(b, Inner(box, 9), 9);
    }

    /// <summary>A golden stud on each corner.</summary>
    public static void Studs(KitBrush b, SKRect corners, float size)
    {
        Stud(b, corners.Left, corners.Top, size);
        Stud(b, corners.Right, corners.Top, size);
        Stud(b, corners.Left, corners.Bottom, size);
        Stud(b, corners.Right, corners.Bottom, size);
    }

    static void Stud(KitBrush b, float x, float y, float size)
    {
        using SKPath diamond = Paths.Polygon(new(x, y - size), new(x + size, y), new(x, y + size), new(x - size, y));
        // The filling drawn next hides the inner half of this line. At size 9 it is 5.05 wide and
        // about 2.5 of it stays visible.
        b.Canvas.DrawPath(diamond, b.Line(b.Ink, 1 + size * 0.45f));
        b.Canvas.DrawPath(diamond, b.Gradient(diamond.Bounds, b.Gold.Step(1.2f), b.Gold, b.GoldDark));
        b.Circle(new(x + size * 0.18f, y - size * 0.3f), size * 0.2f, b.Fill(SKColors.White.Fade(0.7f)));
    }

    /// <summary>The box is the band; the tails reach out of it by 40 on both sides.</summary>
    public static void Ribbon(KitBrush b, SKRect box, SKColor colour)
    {
        float middle = box.MidY - 1;
        // The tails come first, so that the band covers their inner ends.
        RibbonTail(b, box.Left, middle, -1, colour);
        RibbonTail(b, box.Right, middle, 1, colour);
        using SKPath band = SmoothCurve.Closed(
        [
            new(box.Left, middle - 24, true), new(box.MidX, middle - 29), new(box.Right, middle - 24, true),
            new(box.Right, middle + 26, true), new(box.MidX, middle + 21), new(box.Left, middle + 26, true),
        ]);
        b.Canvas.DrawPath(band, b.Line(b.Ink, 7));
        // Gradient reads only the top and bottom of its box, so the left and right given here
        // don't matter.
        b.Canvas.DrawPath(band, b.Gradient(new SKRect(0, middle - 26, 1, middle + 26), colour.Step(0.9f), colour, colour.Step(-0.7f)));
        using SKAutoCanvasRestore restore = new(b.Canvas);
        b.Canvas.ClipPath(band, SKClipOperation.Intersect, true);
        // The clip stays in place while the drawing moves. Shifted down by 5, the outline shows
        // its top edge inside the band; the next shift by -10 ends 5 above the start and shows the
        // bottom edge.
        b.Canvas.Translate(0, 5);
        b.Canvas.DrawPath(band, b.Line(b.Gold, 2.4f));
        b.Canvas.Translate(0, -10);
        b.Canvas.DrawPath(band, b.Line(b.Gold, 2.4f));
    }

    static void RibbonTail(KitBrush b, float x, float y, float side, SKColor colour)
    {
        // Counts dx outwards from the band's end, so one list of points serves both sides: with
        // side -1, a dx of 40 lies 40 to the left of x.
        SKPoint At(float dx, float dy) => new(x + side * dx, y + dy);
        using SKPath tail = Paths.Polygon(At(-24, -12), At(40, -12), At(24, 14), At(40, 40), At(-24, 40));
        b.Canvas.DrawPath(tail, b.Line(b.Ink, 6));
        b.Canvas.DrawPath(tail, b.Gradient(tail.Bounds, colour.Step(-0.5f), colour.Step(-1.3f)));
        using SKPath fold = Paths.Polygon(At(0, 26), At(-24, 40), At(-24, 26));
        b.Canvas.DrawPath(fold, b.Fill(colour.Step(-2.6f)));
    }

    /// <summary>The title of a page: a plate with one tail to the right.</summary>
    public static void Banner(KitBrush b, SKRect box, SKColor colour)
    {
        // The tail hangs 10 lower than the plate, and this is the height of its notch. Its first
        // 20 lie under the plate, which is drawn later, and its tips reach 34 beyond the box.
        float middle = box.Top + 10 + box.Height / 2;
        using SKPath tail = Paths.Polygon(
            new(box.Right - 20, box.Top + 10), new(box.Right + 34, box.Top + 10), new(box.Right + 20, middle),
            new(box.Right + 34, box.Bottom + 10), new(box.Right - 20, box.Bottom + 10));
        b.Canvas.DrawPath(tail, b.Line(b.Ink, 6));
        b.Canvas.DrawPath(tail, b.Gradient(tail.Bounds, colour.Step(-0.5f), colour.Step(-1.3f)));
        b.Round(Inner(box, -3), 11, b.Fill(b.Ink));
        b.Round(box, 8, b.Gradient(box, colour.Step(0.9f), colour, colour.Step(-0.7f)));
        b.Round(Inner(box, 4.5f), 5, b.Line(b.Gold, 2));
    }

    /// <summary>A page at the window's edge.</summary>
    public static void Side(KitBrush b, SKRect box)
    {
        b.Shadow(box, 20, 0, 14, 0.6f);
        b.Round(box, 20, b.Fill(b.Ink));
        b.Round(Inner(box, 3), 18, b.Gradient(box, b.Indigo.Step(0.35f), b.Indigo, b.IndigoDark));
        b.Round(Inner(box, 7), 15, b.Line(b.Gold, 2.4f));
    }

    public static void Card(KitBrush b, SKRect box, CardLook look)
    {
        bool gold = look is CardLook.Ready or CardLook.Chosen;
        if (gold) b.Round(box, 14, b.Blurred(new SKColor(0xff, 0xc8, 0x3a), 5));
        b.Round(box, 14, b.Fill(gold ? b.GoldDark : s_Wood));
        SKRect face = Inner(box, 2.5f);
        // Makes the lower rim 4.5 wide against 2.5 on the other sides, which gives the card some
        // thickness.
        face.Bottom -= 2;
        (uint top, uint bottom) = look switch
        {
            CardLook.Ready or CardLook.Chosen => (0xfffff6cf, 0xffffe39a),
            CardLook.Done or CardLook.Locked => (0xffdfcba6, 0xffd3bb90),
            _ => (0xfffffaf0, 0xfff9e9c8),
        };
        b.Round(face, 12, b.Gradient(face, new SKColor(top), new SKColor(bottom)));
    }

    /// <summary>A hollow in a cream panel.</summary>
    public static void Well(KitBrush b, SKRect box)
    {
        b.Round(box, 14, b.Fill(new SKColor(0xd9, 0xb6, 0x83).Fade(0.42f)));
        b.Round(Inner(box, 1), 13, b.Line(s_Wood.Fade(0.45f), 2));
    }

    public static void Slate(KitBrush b, SKRect box, bool chosen)
    {
        b.Plate(box, 14, 2.5f, b.Indigo.Step(chosen ? 1.1f : 0.4f), b.IndigoDark);
        // The line runs along the border between ink and face, and covers the part from 1 to 4
        // inside the box.
        if (chosen) b.Round(Inner(box, 2.5f), 12, b.Line(b.Gold, 3));
    }

    /// <summary>A dark framed picture in which something stands.</summary>
    public static void Stage(KitBrush b, SKRect box, SKColor colour)
    {
        b.Shadow(box, 20, 6, 8, 0.45f);
        b.Round(box, 20, b.Fill(b.Ink));
        SKRect edge = Inner(box, 3);
        b.Round(edge, 17, b.Gradient(edge, b.Gold.Step(0.8f), b.Gold, b.GoldDark));
        b.Round(Inner(edge, 3.5f), 14, b.Fill(b.Ink));
        SKRect face = Inner(edge, 5.5f);
        using SKAutoCanvasRestore restore = b.Within(face, 12);
        // An opaque base for the whole face; the light drawn next is partly transparent and needs
        // it underneath.
        b.Canvas.DrawRect(face, b.Gradient(face, Tone.Mix(colour.Step(-0.6f), b.Indigo, 0.55f), new SKColor(0x21, 0x18, 0x42)));
        SKPoint light = new(face.MidX, face.Top + face.Height * 0.45f);
        // The last colour has zero alpha and goes on beyond the radius, so the base shows
        // unchanged there and the light has no hard edge.
        b.Canvas.DrawRect(face, b.Radial(light, face.Width * 0.62f, colour.Step(1.3f).Fade(0.75f), colour.Step(0.4f).WithAlpha(0)));
    }

    /// <summary>A frame of this look around a picture; the picture itself is drawn into the box made smaller by 2.5.</summary>
    public static void PictureFrame(KitBrush b, SKRect box)
    {
        // Half the line's width as inset makes the frame fill exactly the outer 2.5 of the box.
        b.Round(Inner(box, 1.25f), 12, b.Line(b.Ink, 2.5f));
    }

    /// <param name="side">-1 points to the left, 1 to the right, 0 to nothing</param>
    public static void Popover(KitBrush b, SKRect box, int side)
    {
        b.Shadow(box, 16, 5, 8, 0.55f);
        if (side != 0)
        {
            float x = side < 0 ? box.Left : box.Right;
            // Counted from the top of the canvas and not from the box, so moving the box up or
            // down doesn't move the arrow.
            const float Y = 46;
            using SKPath arrow = Paths.Polygon(new(x, Y - 14), new(x + 16 * side, Y), new(x, Y + 14));
            b.Canvas.DrawPath(arrow, b.Line(b.Ink, 5));
            b.Canvas.DrawPath(arrow, b.Fill(b.Gold));
        }
        b.Round(box, 16, b.Fill(b.Ink));
        b.Round(Inner(box, 2.5f), 14, b.Fill(b.Gold));
        b.Round(Inner(box, 5), 12, b.Fill(b.Ink));
        b.Round(Inner(box, 6.5f), 11, b.Gradient(box, b.Indigo.Step(0.4f), b.IndigoDark));
    }

    public static void Toast(KitBrush b, SKRect box)
    {
        float radius = box.Height / 2;
        b.Shadow(box, radius, 5, 7, 0.5f);
        b.Round(box, radius, b.Gradient(box, b.Gold.Step(0.8f), b.GoldDark));
        b.Round(Inner(box, 2.5f), radius - 2, b.Fill(b.Ink));
        // The gold edge is 2.5 wide, followed by 1.5 of ink; the radii shrink with the insets to
        // keep the ends round.
        b.Round(Inner(box, 4), radius - 4, b.Gradient(box, b.Indigo, b.IndigoDark));
    }

    /// <summary>A resource in the top bar.</summary>
    public static void Counter(KitBrush b, SKRect box)
    {
        b.Round(box, box.Height / 2, b.Fill(b.Ink));
        // The darker indigo is on top here, the reverse of NamePlate, so the counter looks sunken
        // and not raised.
        b.Round(Inner(box, 2.5f), box.Height / 2, b.Gradient(box, b.IndigoDark, b.Indigo));
    }

    /// <summary>The name under a building or an episode.</summary>
    public static void NamePlate(KitBrush b, SKRect box) => b.Plate(box, 12, 2.5f, b.Indigo.Step(0.5f), b.IndigoDark);

    /// <summary>A word on a coloured plate: a level, "new", a state.</summary>
    public static void Plaque(KitBrush b, SKRect box, SKColor colour) => b.Plate(box, 8, 2.5f, colour.Step(0.5f), colour);

    public static void Bubble(KitBrush b, SKRect box, bool own)
    {
        if (own) b.Plate(box, 14, 2.5f, new SKColor(0xdf, 0xf3, 0xc4), new SKColor(0xc6, 0xe6, 0xa2));
        else b.Plate(box, 14, 2.5f, new SKColor(0xff, 0xfa, 0xf0), new SKColor(0xf6, 0xe6, 0xc6));
    }

    public static void Rule(KitBrush b, SKRect box, bool light)
    {
        // The brackets make the fade apply to both colours, not only to the wood.
        b.Canvas.DrawLine(box.Left, box.MidY, box.Right, box.MidY, b.Line((light ? new SKColor(0xc3, 0xba, 0xf0) : s_Wood).Fade(0.5f), 2));
    }
}
