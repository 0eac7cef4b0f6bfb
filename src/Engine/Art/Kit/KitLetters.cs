/*
 * Draws the parts of a letter: a folded sheet, the front of its envelope, a wax seal and a stamp.
 * They are independent pictures that share the colours below, and each builds its outline from the
 * box it is given. Envelope, Seal and Stamp work out points or paths first and then paint them in
 * layers with the KitBrush. The shapes use no random numbers, so the same box gives the same
 * outline each time.
 */
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>What a letter is made of: the sheet, the envelope it sticks in, a stamp and a seal.</summary>
static class KitLetters
{
    /// <summary>
    /// Envelope colours serve as gradient ends and as bases for further steps, so changing one also
    /// shifts the shades derived from it.
    /// </summary>
    static readonly SKColor
        s_Shade = new(0x8a, 0x62, 0x38), s_Light = new(0xff, 0xfe, 0xf8), s_Sheet = new(0xf8, 0xee, 0xd6),
        s_Envelope = new(0xef, 0xcb, 0x92), s_EnvelopeDark = new(0xd2, 0x9b, 0x5c), s_Wax = new(0xd8, 0x3a, 0x46);

    /// <summary>It was folded twice to fit into its envelope.</summary>
    public static void Paper(KitBrush b, SKRect box)
    {
        const float Fold = 26;
        b.Shadow(box, 5, 5, 7, 0.35f);
        b.Round(box, 5, b.Fill(s_Shade.Step(0.4f)));
        SKRect face = KitBrush.Inner(box, 1.5f);
        b.Round(face, 4, b.Gradient(face, s_Light, s_Light, s_Sheet));
        for (int i = 1; i <= 2; i++)
        {
            // The folds lie at one and two thirds of the face: 100 and 200 below the top if it is
            // 300 high. Rounding puts the change from shade to light on a whole coordinate, which
            // keeps it sharp.
            float y = MathF.Round(face.Top + face.Height * i / 3);
            SKRect above = new(face.Left, y - Fold, face.Right, y), below = new(face.Left, y, face.Right, y + Fold);
            // The shade grows towards the fold from above and the light fades away below it, so
            // the paper seems to bend there.
            b.Canvas.DrawRect(above, b.Gradient(above, s_Shade.Fade(0), s_Shade.Fade(0.09f)));
            b.Canvas.DrawRect(below, b.Gradient(below, SKColors.White.Fade(0.8f), SKColors.White.Fade(0)));
        }
    }

    /// <summary>The front of an open envelope. A letter that reaches into it disappears behind it.</summary>
    public static void Envelope(KitBrush b, SKRect box)
    {
        const float Corner = 14;
        // The opening is 42% of the height but at most 58 deep: a height of 100 gives 42, a height
        // of 200 gives 58.
        float mouth = MathF.Min(58, box.Height * 0.42f);
        SKPoint notch = new(box.MidX, box.Top + mouth);
        using SKPathBuilder path = new();
        path.MoveTo(box.Left, box.Top);
        path.LineTo(notch.X - 18, notch.Y - 6);
        // The notch is only the control point, so the curve doesn't touch it: its ends are 6
        // higher and its lowest point is 3 above the notch.
        path.QuadTo(notch, new SKPoint(notch.X + 18, notch.Y - 6));
        path.LineTo(box.Right, box.Top);
        path.LineTo(box.Right, box.Bottom - Corner);
        path.QuadTo(new SKPoint(box.Right, box.Bottom), new SKPoint(box.Right - Corner, box.Bottom));
        path.LineTo(box.Left + Corner, box.Bottom);
        path.QuadTo(new SKPoint(box.Left, box.Bottom), new SKPoint(box.Left, box.Bottom - Corner));
        path.Close();
        using SKPath front = path.Detach();
        using (new SKAutoCanvasRestore(b.Canvas))
        {
            // The shadow goes upwards, onto the letter that sticks out of the envelope. The block
            // around it takes the shift back before the front itself is drawn.
            b.Canvas.Translate(0, -4);
            b.Canvas.DrawPath(front, b.Blurred(new SKColor(0x4a, 0x2a, 0x1c).Fade(0.4f), 5));
        }
        b.Canvas.DrawPath(front, b.Line(b.Ink, 5));
        b.Canvas.DrawPath(front, b.Gradient(box, s_Envelope, s_EnvelopeDark));
        using SKAutoCanvasRestore restore = new(b.Canvas);
        b.Canvas.ClipPath(front, SKClipOperation.Intersect, true);
        // The lower flap lies over the two at the sides.
        using SKPath flap = Paths.Polygon(new(box.Left - 20, box.Bottom + 12), new(notch.X, notch.Y + 10), new(box.Right + 20, box.Bottom + 12));
        b.Canvas.DrawPath(flap, b.Gradient(box, s_Envelope.Step(0.5f), s_Envelope));
        b.Canvas.DrawPath(flap, b.Line(s_EnvelopeDark.Step(-0.6f).Fade(0.6f), 2.5f));
    }

    /// <summary>Red wax with the keeper's star.</summary>
    public static void Seal(KitBrush b, SKRect box)
    {
        SKPoint middle = new(box.MidX, box.MidY);
        float radius = box.Width / 2;
        CurvePoint[] rim = new CurvePoint[11];
        for (int i = 0; i < rim.Length; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / rim.Length);
            // Varies between 0.8 and 1 of the radius, which makes the wax uneven but keeps the
            // points within the box's half width.
            float far = radius * (0.9f + 0.1f * MathF.Sin(i * 2.4f));
            rim[i] = new(middle.X + cos * far, middle.Y + sin * far);
        }
        using SKPath wax = SmoothCurve.Closed(rim);
        b.Canvas.DrawPath(wax, b.Line(b.Ink, 5));
        b.Canvas.DrawPath(wax, b.Gradient(box, s_Wax.Step(0.7f), s_Wax, s_Wax.Step(-1)));
        b.Circle(middle, radius * 0.62f, b.Line(s_Wax.Step(-1.4f), 2.4f));
        SKPoint[] star = new SKPoint[10];
        for (int i = 0; i < star.Length; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / star.Length - MathF.PI / 2);
            // Even points are tips at 0.46 of the radius and odd ones are hollows at 0.2, which
            // makes a star with five tips, inside the ring at 0.62.
            star[i] = new(middle.X + cos * radius * (i % 2 == 0 ? 0.46f : 0.2f), middle.Y + sin * radius * (i % 2 == 0 ? 0.46f : 0.2f));
        }
        using SKPath keeper = Paths.Polygon(star);
        b.Canvas.DrawPath(keeper, b.Fill(s_Wax.Step(1.6f)));
    }

    /// <summary>With its perforated edge and the waves of the postmark over it.</summary>
    public static void Stamp(KitBrush b, SKRect box)
    {
        const float Tooth = 8;
        b.Shadow(box, 2, 2, 3, 0.3f);
        b.Canvas.DrawRect(box, b.Fill(SKColors.White));
        // Rounds to a whole number of gaps, so that a hole falls on each corner: a width of 70
        // gives 9 gaps of about 7.8 instead of 8.
        int across = (int)MathF.Round(box.Width / Tooth), down = (int)MathF.Round(box.Height / Tooth);
        // This is the brush's shared paint, kept for both loops. That works because Circle only
        // draws with it; a call to Fill or Line inside the loops would change the holes.
        SKPaint hole = b.Fill(s_Sheet.Step(-0.25f));
        for (int i = 0; i <= across; i++)
            foreach (float y in (ReadOnlySpan<float>)[box.Top, box.Bottom]) b.Circle(new(box.Left + box.Width * i / across, y), Tooth * 0.27f, hole);
        for (int i = 0; i <= down; i++)
            foreach (float x in (ReadOnlySpan<float>)[box.Left, box.Right]) b.Circle(new(x, box.Top + box.Height * i / down), Tooth * 0.27f, hole);
        SKRect picture = KitBrush.Inner(box, 7);
        b.Canvas.DrawRect(picture, b.Gradient(picture, new SKColor(0x8f, 0xc4, 0xee), new SKColor(0xdc, 0xee, 0xf4)));
        b.Canvas.DrawRect(picture, b.Line(s_Shade.Fade(0.5f), 1.5f));
    }
}
