/*
 * Draws buttons, tabs, chips, toggles, fields, sliders, scroll bars and badges. The state of a
 * control comes in as a ControlLook or as flags, and it changes colours, offsets or extra layers;
 * nothing is remembered between calls. Button and RoundButton share Shown for their base colour,
 * and Toggle draws its handle with Knob. Most shapes start with a darker plate, on which a smaller
 * face leaves a rim.
 */
using SkiaSharp;
using static Tyrmoria.Engine.KitBrush;

namespace Tyrmoria.Engine;

/// <summary>What is pressed, typed into or moved.</summary>
static class KitControls
{
    /// <summary>
    /// How much of the darker base stays visible under a button's face, raised and pressed.
    /// </summary>
    const float Lip = 7, PressedLip = 2;

    public static void Button(KitBrush b, SKRect box, SKColor colour, ControlLook look)
    {
        // Replaced before anything is drawn, so that the base, face and edge light below are all
        // steps of the same state colour.
        colour = Shown(b, colour, look);
        bool pressed = look == ControlLook.Pressed;
        // Low buttons get smaller corners: a height of 40 gives 12.8, and from 50 upwards it is
        // 16.
        float radius = MathF.Min(16, box.Height * 0.32f);
        // Only the top moves and the bottom edge stays, so a pressed button gets lower in height;
        // the thinner lip and shorter shadow go with it.
        if (pressed) box.Top += Kit.PressDepth;
        // This ring stands out 3 beyond the box and is drawn before the shadow and the ink, which
        // cover its middle.
        if (look == ControlLook.Selected) b.Round(Inner(box, -3), radius + 3, b.Fill(b.Gold));
        b.Shadow(box, radius, pressed ? 2 : 5, 4, 0.45f);
        b.Round(box, radius, b.Fill(b.Ink));
        SKRect face = Inner(box, 3);
        b.Round(face, radius - 2, b.Fill(colour.Step(-1.5f)));
        // Shortening the face after the base was drawn is what uncovers the lip.
        face.Bottom -= pressed ? PressedLip : Lip;
        b.Round(face, radius - 2, b.Gradient(face, colour.Step(0.75f), colour, colour.Step(-0.35f)));
        using SKAutoCanvasRestore restore = b.Within(face, radius - 2);
        // The centre lies 12% of the face's height above its top and the oval reaches down 58%, so
        // the light ends 46% below the top edge. The clip cuts off what is outside the face.
        b.Canvas.DrawOval(face.MidX, face.Top - face.Height * 0.12f, face.Width * 0.62f, face.Height * 0.58f, b.Fill(SKColors.White.Fade(0.22f)));
        b.Round(Inner(face, 1), radius - 3, b.Line(colour.Step(2).Fade(0.8f), 2));
    }

    /// <summary>
    /// Looks that aren't named here, such as Pressed, keep the colour they were given.
    /// </summary>
    static SKColor Shown(KitBrush b, SKColor colour, ControlLook look) => look switch
    {
        ControlLook.Disabled => b.Grey,
        ControlLook.Hover or ControlLook.Selected => colour.Step(0.5f),
        _ => colour,
    };

    public static void RoundButton(KitBrush b, SKRect box, SKColor colour, ControlLook look)
    {
        colour = Shown(b, colour, look);
        // A pressed button moves down by 2 as a whole, while Button lowers only its top edge.
        SKPoint centre = new(box.MidX, box.MidY + (look == ControlLook.Pressed ? 2 : 0));
        float radius = MathF.Min(box.Width, box.Height) / 2;
        b.Shadow(box, radius, look == ControlLook.Pressed ? 1 : 4, 4, 0.4f);
        b.Circle(centre, radius, b.Fill(b.Ink));
        b.Circle(centre, radius - 3, b.Gradient(box, colour.Step(0.8f), colour.Step(-0.4f)));
        b.Circle(centre, radius - 4, b.Line(colour.Step(2).Fade(0.45f), 1.6f));
    }

    /// <summary>Tabs stand behind their panel and reach 14 below their box: draw them first.</summary>
    public static void Tab(KitBrush b, SKRect box, bool active, bool hover)
    {
        // An inactive tab starts 7 lower but ends at the same depth: with a box 40 high, the
        // active one is 54 high and the others 47.
        if (!active) box.Top += 7;
        box.Bottom += 14;
        b.Round(box, 14, b.Fill(b.Ink));
        SKRect face = Inner(box, 3);
        b.Round(face, 12, active
            ? b.Gradient(face, b.Gold.Step(0.9f), b.Gold, b.Orange.Step(-0.2f))
            : b.Gradient(face, b.Indigo.Step(hover ? 1 : 0.45f), b.IndigoDark));
    }

    /// <summary>A filter: one of several, in a list or a row.</summary>
    public static void Chip(KitBrush b, SKRect box, bool on, bool hover)
    {
        b.Round(box, 12, b.Fill(b.Ink));
        SKRect face = Inner(box, 2.5f);
        b.Round(face, 10, on
            ? b.Gradient(face, b.Gold.Step(0.9f), b.Gold, b.Orange.Step(-0.2f))
            : b.Gradient(face, b.Indigo.Step(hover ? 1 : 0.5f), b.IndigoDark));
    }

    /// <summary>
    /// The knob's centre stays half a height away from the end: in a box of 60 by 30 it stands 15
    /// from the left when off and 15 from the right when on, with a radius of 12.
    /// </summary>
    public static void Toggle(KitBrush b, SKRect box, bool on)
    {
        float radius = box.Height / 2;
        SKRect trough = Inner(box, 3);
        b.Round(box, radius, b.Fill(b.Ink));
        b.Round(trough, radius - 3, on
            ? b.Gradient(trough, b.Green.Step(-0.6f), b.Green)
            : b.Gradient(trough, new SKColor(0x7d, 0x6f, 0x86), new SKColor(0xa8, 0x9b, 0xb0)));
        Knob(b, new SKPoint(on ? box.Right - radius : box.Left + radius, box.MidY), radius - 3);
    }

    public static void Knob(KitBrush b, SKPoint centre, float radius)
    {
        b.Circle(centre, radius, b.Fill(b.Ink));
        // The square around the knob gives the gradient its top and bottom, wherever the knob
        // stands.
        SKRect box = new(centre.X - radius, centre.Y - radius, centre.X + radius, centre.Y + radius);
        b.Circle(centre, radius - 3, b.Gradient(box, SKColors.White, new SKColor(0xe2, 0xd6, 0xc4)));
    }

    /// <summary>A place for a check mark.</summary>
    public static void CheckBox(KitBrush b, SKRect box)
    {
        b.Round(box, 9, b.Fill(new SKColor(0x8a, 0x5a, 0x3a)));
        b.Round(Inner(box, 2.5f), 7, b.Gradient(box, new SKColor(0xe8, 0xd2, 0xa8), new SKColor(0xff, 0xf8, 0xe8)));
    }

    public static void TextField(KitBrush b, SKRect box, bool focused, bool wrong)
    {
        // Focus adds the glow and an error chooses its colour. A wrong field without focus has the
        // red rim but no glow.
        if (focused) b.Round(box, 14, b.Blurred(wrong ? b.Red : b.Gold, 4));
        b.Round(box, 14, b.Fill(wrong ? b.Red : focused ? b.GoldDark : new SKColor(0x8a, 0x5a, 0x3a)));
        b.Round(Inner(box, 2.5f), 12, b.Gradient(box, new SKColor(0xec, 0xd9, 0xb4), new SKColor(0xff, 0xfa, 0xf0)));
    }

    /// <summary>The way of a slider; its green part is drawn as a second one that is cut off at the knob.</summary>
    public static void SliderWay(KitBrush b, SKRect box, bool filled)
    {
        // The way is 14 high around the middle, whatever the height of the box, so the plain and
        // the filled picture match when one lies on the other.
        SKRect way = new(box.Left, box.MidY - 7, box.Right, box.MidY + 7);
        b.Round(way, 7, b.Fill(b.Ink));
        if (filled) b.Round(Inner(way, 2.5f), 4.5f, b.Fill(b.Green));
    }

    /// <summary>
    /// Half the width as radius gives round ends to an upright bar.
    /// </summary>
    public static void ScrollWay(KitBrush b, SKRect box) => b.Round(box, box.Width / 2, b.Fill(new SKColor(0xc9, 0xa8, 0x76).Fade(0.55f)));
    public static void ScrollHandle(KitBrush b, SKRect box) => b.Round(box, box.Width / 2, b.Fill(new SKColor(0x8a, 0x5a, 0x3a)));

    /// <summary>A red dot for a number or "!".</summary>
    public static void Badge(KitBrush b, SKRect box)
    {
        // A square box gives a round dot, and a wider one becomes a pill with room for longer
        // text.
        float radius = box.Height / 2;
        b.Round(box, radius, b.Fill(b.Ink));
        b.Round(Inner(box, 2.5f), radius - 2.5f, b.Gradient(box, b.Red.Step(0.7f), b.Red, b.Red.Step(-0.7f)));
    }
}
