/*
 * Draws item cells, hero portraits, signs and mission markers as stacks of shapes, from the
 * largest at the back to the smallest in front. Most colours are steps of one base colour, which
 * cells and portraits get from the brush by rarity. Nothing is kept between calls; the order of
 * the drawing calls alone decides what stays visible. PortraitFace is the shared measure that
 * keeps Portrait and PortraitFoot in line.
 */
using SkiaSharp;
using static Tyrmoria.Engine.KitBrush;

namespace Tyrmoria.Engine;

/// <summary>Frames of items and heroes, coloured by rarity.</summary>
static class KitCells
{
    public static void Cell(KitBrush b, SKRect box, int rarity, bool chosen, bool studded)
    {
        SKColor colour = b.Rarity(rarity);
        // The glow has the size of the box, so only its blurred edge shows once the cell lies on
        // top.
        if (chosen) b.Round(box, 16, b.Blurred(new SKColor(0xff, 0xe0, 0x70), 7));
        b.Shadow(box, 14, 3, 3, 0.35f);
        b.Round(box, 14, b.Fill(chosen ? b.Gold : b.Ink));
        // The gradient spans the whole box and not the inset shape, so the rim shows almost its
        // full range.
        b.Round(Inner(box, 2.5f), 12, b.Gradient(box, colour.Step(1.3f), colour, colour.Step(-1)));
        SKRect face = Inner(box, 8);
        b.Round(face, 8, b.Fill(colour.Step(-2.4f)));
        SKPoint middle = new(face.MidX, face.MidY);
        b.Round(Inner(face, 1.5f), 7, b.Radial(middle, face.Width * 0.72f, colour.Step(0.9f), colour.Step(-0.4f), colour.Step(-1.9f)));
        // Rarity 4 gets faint rays and 5 stronger ones; lower values get none.
        if (rarity >= 4) Rays(b, face, rarity == 5 ? 0.3f : 0.18f);
        // Studs come last, since their corners lie on the frame, 6 inside the box, and would
        // otherwise be painted over.
        if (studded) KitFrames.Studs(b, Inner(box, 6), 5.5f);
    }

    static void Rays(KitBrush b, SKRect face, float alpha)
    {
        using SKAutoCanvasRestore restore = b.Within(face, 8);
        // Moves the origin to the middle of the face, so that each ray starts there and the
        // rotation turns around it. The restore takes back both, along with the clip.
        b.Canvas.Translate(face.MidX, face.MidY);
        // A full face width reaches beyond the corners of a square face, which are only about 0.71
        // widths away; the clip cuts off the rest.
        float length = face.Width;
        using SKPath ray = Paths.Polygon(new(0, 0), new(-length * 0.09f, -length), new(length * 0.09f, -length));
        for (int i = 0; i < 10; i++)
        {
            b.Canvas.DrawPath(ray, b.Fill(SKColors.White.Fade(alpha)));
            // Ten turns of 36 degrees make one full circle.
            b.Canvas.RotateDegrees(36);
        }
    }

    public static void EmptyCell(KitBrush b, SKRect box, bool dark)
    {
        b.Round(box, 14, b.Fill(new SKColor(0xb9, 0x8a, 0x56).Fade(0.55f)));
        b.Round(Inner(box, 2.5f), 12, b.Fill(dark ? new SKColor(0x2c, 0x23, 0x58) : new SKColor(0xdc, 0xbf, 0x90)));
    }

    /// <summary>Lies over a whole cell or card: done, locked, picked.</summary>
    public static void Dim(KitBrush b, SKRect box) => b.Round(box, 14, b.Fill(new SKColor(0x1e, 0x16, 0x44).Fade(0.57f)));

    /// <summary>The room inside a portrait's frame.</summary>
    public static SKRect PortraitFace(SKRect box) => Inner(box, 10);

    public static void Portrait(KitBrush b, SKRect box, int rarity, bool chosen)
    {
        SKColor colour = b.Rarity(rarity);
        if (chosen)
        {
            b.Round(box, 16, b.Blurred(new SKColor(0xff, 0xd0, 0x4a), 7));
            // The negative border lets this gold ring stand out 3.5 beyond the box, so the picture
            // needs room around it.
            b.Round(Inner(box, -3.5f), 19, b.Fill(b.Gold));
        }
        b.Shadow(box, 16, 4, 4, 0.4f);
        b.Round(box, 16, b.Fill(b.Ink));
        b.Round(Inner(box, 3), 14, b.Gradient(box, colour.Step(1.4f), colour, colour.Step(-1.1f)));
        // Lies 1.5 outside the face, which leaves a thin ink line around the picture.
        b.Round(Inner(box, 8.5f), 10, b.Fill(b.Ink));
        SKRect face = PortraitFace(box);
        b.Round(face, 9, b.Gradient(face, colour.Step(0.5f), colour.Step(-2.2f)));
        using SKAutoCanvasRestore restore = b.Within(face, 9);
        // Drawn inside the clip, which lasts until the method returns, so the pale disc can't
        // spill onto the frame.
        b.Circle(new(face.MidX, face.MidY), face.Width * 0.42f, b.Fill(SKColors.White.Fade(0.14f)));
    }

    /// <summary>Darkens the foot of a portrait, so that stars and numbers stand out.</summary>
    public static void PortraitFoot(KitBrush b, SKRect box)
    {
        SKRect foot = PortraitFace(box);
        // Keeps the lowest 34% of the face: a box 120 high has a face of 100 and a foot of 34.
        foot.Top = foot.Bottom - foot.Height * 0.34f;
        // Starts from ink with zero alpha and not from another transparent colour, so the fade
        // keeps the hue of the ink.
        b.Canvas.DrawRect(foot, b.Gradient(foot, b.Ink.WithAlpha(0), b.Ink.Fade(0.85f)));
    }

    public static void RoundPortrait(KitBrush b, SKRect box, int rarity)
    {
        SKColor colour = b.Rarity(rarity);
        SKPoint centre = new(box.MidX, box.MidY);
        // The radii come from the width alone, so the box should be square.
        b.Circle(centre, box.Width / 2, b.Fill(b.Ink));
        b.Circle(centre, box.Width / 2 - 2, b.Gradient(box, colour.Step(1), colour));
        b.Circle(centre, box.Width / 2 - 4.5f, b.Fill(colour.Step(-1.4f)));
    }

    /// <summary>A round plate for a small sign on a corner.</summary>
    public static void Sign(KitBrush b, SKRect box)
    {
        SKPoint centre = new(box.MidX, box.MidY);
        b.Circle(centre, box.Width / 2, b.Fill(b.Ink));
        b.Circle(centre, box.Width / 2 - 3, b.Gradient(box, b.Indigo.Step(0.8f), b.IndigoDark));
    }

    /// <summary>A mission on the campaign's path.</summary>
    public static void Mission(KitBrush b, SKRect box, MissionLook look)
    {
        float radius = box.Width / 2;
        SKPoint centre = new(box.MidX, box.MidY);
        // The glow reaches 6 beyond the box before blurring, and only an open mission has it.
        if (look == MissionLook.Open) b.Circle(centre, radius + 6, b.Blurred(new SKColor(0xff, 0xe0, 0x60), 14));
        SKColor colour = look switch
        {
            MissionLook.Done => new SKColor(0x4f, 0x9f, 0xd8),
            MissionLook.Open => b.Orange,
            _ => new SKColor(0x7f, 0x7a, 0x9c),
        };
        b.Canvas.DrawOval(box.MidX, box.Bottom + 2, radius * 0.9f, 9, b.Fill(new SKColor(0x14, 0x0a, 0x32).Fade(0.4f)));
        // Four discs leave rings between them: a box 80 wide gives radii of 40 for ink, 37 for
        // gold, 32 for ink and 30 for the state's colour.
        b.Circle(centre, radius, b.Fill(b.Ink));
        b.Circle(centre, radius - 3, b.Gradient(box, b.Gold.Step(1), b.Gold, b.GoldDark));
        b.Circle(centre, radius - 8, b.Fill(b.Ink));
        b.Circle(centre, radius - 10, b.Gradient(box, colour.Step(0.8f), colour.Step(-0.7f)));
    }
}
