/*
 * Translates the shapes of one slot into a list of paint calls, using the colours of one set. The
 * constructor fills the list, Add may append to it, and Finish then cuts the calls, drops empty
 * ones and measures Bounds, which stays empty until then. Drawing puts the outline down first and
 * the calls over it in list order. All drawing shares the caller's SKPaint.
 */
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A slot of a part in its final colours: how every shape of the game is shaded.</summary>
sealed class PartSkin
{
    readonly List<PaintCall> m_Calls = [];

    public PartSkin(PartSlot slot, ColourSet colours, float tone = 0)
    {
        Slot = slot.Name;
        Outline = slot.Outline;
        // Must be set before the shapes are added, because AddShape mixes it into their inner
        // lines.
        Ink = colours["ink"];
        foreach (PartShape shape in slot.Shapes)
            if (!shape.Path.IsEmpty) AddShape(shape, colours, tone);
    }

    public string Slot { get; }
    public bool IsLiving => Slot is PartSlot.Flame or PartSlot.Flag;

    /// <summary>
    /// The slot's own cached path, shared by every skin made from that slot.
    /// </summary>
    public SKPath Outline { get; }
    public SKColor Ink { get; }

    /// <summary>Something that a whole figure adds: a shadow from another part, a light edge.</summary>
    public void Add(PaintCall call) => m_Calls.Add(call);

    /// <summary>Call after the last addition.</summary>
    public void Finish()
    {
        // Cutting comes before the removal, so that calls left empty by their cut are dropped too.
        foreach (PaintCall call in m_Calls) call.CutNow();
        m_Calls.RemoveAll(static call => call.Path.IsEmpty);
        // Fire has no outline: its empty box at 0,0 would make the bounds reach from the top of a tower to its foot.
        SKRect? all = Outline.IsEmpty ? null : Outline.TightBounds;
        foreach (PaintCall call in m_Calls)
        {
            // What is still cut is painted only inside another shape, so it isn't measured.
            if (call.CutTo is not null) continue;
            // Room for the stroke and the blur: a call with Blur 5 and no line grows by 15 on each
            // side.
            SKRect own = SKRect.Inflate(call.Path.Bounds, call.Line + 3 * call.Blur, call.Line + 3 * call.Blur);
            all = all is { } others ? SKRect.Union(others, own) : own;
        }
        Bounds = all ?? SKRect.Empty;
    }

    /// <summary>Everything that it paints, without the outline's width.</summary>
    public SKRect Bounds { get; private set; }

    /// <summary>
    /// Fills as well as strokes, so it must come before DrawPaint, which covers the inner half. A
    /// width of 4 leaves 2 visible outside. Shader and mask filter are cleared because earlier
    /// drawing may have left them in the shared paint.
    /// </summary>
    public void DrawOutline(SKCanvas canvas, SKPaint paint, float width)
    {
        paint.Shader = null;
        paint.MaskFilter = null;
        paint.Color = Ink;
        paint.Style = SKPaintStyle.StrokeAndFill;
        paint.StrokeWidth = width;
        canvas.DrawPath(Outline, paint);
    }

    public void DrawPaint(SKCanvas canvas, SKPaint paint)
    {
        foreach (PaintCall call in m_Calls) call.Draw(canvas, paint);
    }

    void AddShape(PartShape shape, ColourSet colours, float tone)
    {
        // The skin's tone shifts every shape except glowing ones, which keep their brightness.
        SKColor colour = ColourOf(shape, colours).Step(shape.Step + (shape.Glows ? 0 : tone)).Fade(shape.Alpha);
        if (shape.Glows)
        {
            AddGlow(shape, colour);
            return;
        }
        // Goes by the colour's name after any recolouring, not by its value; these names get
        // stronger contrast.
        bool metal = shape.Colour is "metal" or "trim" or "steel" or "gold";
        SKPath? cut = shape.CutTo?.Path;
        Shading shade = shape.Shade;
        bool shaded = shade != Shading.None;
        m_Calls.Add(new PaintCall
        {
            Path = shape.Path,
            CutTo = cut,
            Colour = colour,
            Line = shape.Line,
            Shader = shaded ? Gradient(shade.Bounds, colour, metal) : null,
        });
        if (shaded)
        {
            // Both sides lie over the base shape and keep its cut, or the shading of a "<" shape
            // would spill over its edge.
            m_Calls.Add(new PaintCall { Path = shade.Dark, CutTo = cut, Colour = colour.Step(metal ? -1.3f : -1f).Fade(0.85f) });
            m_Calls.Add(new PaintCall { Path = shade.Light, CutTo = cut, Colour = colour.Step(metal ? 2f : 1.1f).Fade(metal ? 0.95f : 0.7f) });
        }
        if (shape is { IsCut: false, HasOutline: true, Line: 0 })
        {
            // Separates touching shapes within one outline.
            SKColor inner = Tone.Mix(colour.Step(-2.4f), Ink, 0.35f).Fade(0.9f);
            m_Calls.Add(new PaintCall { Path = shape.Path, Colour = inner, Line = 1.5f });
        }
    }

    /// <summary>
    /// An unknown name is noticed only here, so the fault is given the part file's line kept in
    /// Origin.
    /// </summary>
    static SKColor ColourOf(PartShape shape, ColourSet colours)
    {
        try { return colours[shape.Colour]; }
        catch (ArgumentException fault) { throw new ArtException(shape.Origin.File, shape.Origin.Line, fault.Message); }
    }

    void AddGlow(PartShape shape, SKColor colour)
    {
        SKPath? cut = shape.CutTo?.Path;
        m_Calls.Add(new PaintCall { Path = shape.Path, CutTo = cut, Colour = colour.Fade(0.55f), Blur = 5 });
        m_Calls.Add(new PaintCall { Path = shape.Path, CutTo = cut, Colour = colour, Line = shape.Line });
        // The white core is held inside a filled shape by cutting it to that shape's own path. An
        // open line has no such area and keeps the cut it came with.
        m_Calls.Add(new PaintCall { Path = shape.Path, CutTo = shape.Line > 0 ? cut : shape.Path, Colour = SKColors.White.Fade(0.35f), Blur = 1.6f });
    }

    static SKShader Gradient(SKRect box, SKColor colour, bool metal)
    {
        SKColor top = colour.Step(metal ? 0.55f : 0.28f);
        SKColor bottom = colour.Step(metal ? -0.7f : -0.5f);
        // Tilts the gradient so that light comes from the upper right: in a box from 0 to 40 it
        // runs from x 26 at the top to x 14 at the bottom.
        float lean = box.Width * 0.15f;
        return SKShader.CreateLinearGradient(
            new SKPoint(box.MidX + lean, box.Top), new SKPoint(box.MidX - lean, box.Bottom),
            [top, colour, bottom], [0, 0.5f, 1], SKShaderTileMode.Clamp);
    }

    /// <summary>Scenery and icons: every slot with its own outline, back to front.</summary>
    public static void DrawAll(SKCanvas canvas, SKPaint paint, IReadOnlyList<PartSkin> skins, float outline)
    {
        // Each slot is finished before the next begins, so the outline of a front slot covers the
        // slots behind it.
        for (int i = 0; i < skins.Count; i++)
        {
            if (outline > 0) skins[i].DrawOutline(canvas, paint, outline);
            skins[i].DrawPaint(canvas, paint);
        }
    }
}
