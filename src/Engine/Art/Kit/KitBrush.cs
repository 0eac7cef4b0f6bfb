/*
 * Gives the drawing classes their colours, paints and basic shapes. The paint methods change and
 * return one shared SKPaint, so a result must be used before the next paint method is called. The
 * shape methods draw on Canvas, which has to be set before the first of them runs. Shadow and
 * Plate join both kinds of method into ready-made pieces.
 */
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>What every control is made of: rounded rectangles, gradients and one ink line.</summary>
public sealed class KitBrush(Palettes palettes)
{
    /// <summary>
    /// Made on first use and then kept; two paints with different settings can't be held at the
    /// same time.
    /// </summary>
    SKPaint Paint => field ??= Paints.Round();

    /// <summary>The canvas of the bitmap that is being drawn now.</summary>
    public SKCanvas Canvas { get; set; } = null!;

    public SKColor Ink { get; } = palettes.Interface("ink");
    public SKColor Indigo { get; } = palettes.Interface("indigo");
    public SKColor IndigoDark { get; } = palettes.Interface("indigo_dark");
    public SKColor Gold { get; } = palettes.Interface("gold");
    public SKColor GoldDark { get; } = palettes.Interface("gold_dark");
    public SKColor Cream { get; } = palettes.Interface("cream");
    public SKColor CreamDark { get; } = palettes.Interface("cream_dark");
    public SKColor Green { get; } = palettes.Interface("green");
    public SKColor Orange { get; } = palettes.Interface("orange");
    public SKColor Red { get; } = palettes.Interface("red");
    public SKColor Grey { get; } = palettes.Interface("grey");
    public SKColor Rarity(int rarity) => palettes.Rarity(rarity);

    /// <summary>
    /// The other paint methods start here, because this clears what an earlier call left behind:
    /// shader, blur, path effect, blend mode and stroke style. The stroke width stays, as it has no
    /// effect on a fill and Line sets it anew.
    /// </summary>
    public SKPaint Fill(SKColor colour)
    {
        Paint.Shader = null;
        Paint.MaskFilter = null;
        Paint.PathEffect = null;
        Paint.BlendMode = SKBlendMode.SrcOver;
        Paint.Style = SKPaintStyle.Fill;
        Paint.Color = colour;
        return Paint;
    }

    public SKPaint Line(SKColor colour, float width)
    {
        Fill(colour).Style = SKPaintStyle.Stroke;
        Paint.StrokeWidth = width;
        return Paint;
    }

    /// <summary>From the top of the box to its bottom.</summary>
    public SKPaint Gradient(SKRect box, params ReadOnlySpan<SKColor> colours)
    {
        // The shader is set after Fill, which would clear it. Opaque white keeps the paint's own
        // alpha from weakening the gradient. Without positions the colours are spread evenly:
        // three lie at 0, 1/2 and 1.
        Fill(SKColors.White).Shader = SKShader.CreateLinearGradient(
            new SKPoint(0, box.Top), new SKPoint(0, box.Bottom), colours.ToArray(), null, SKShaderTileMode.Clamp);
        return Paint;
    }

    public SKPaint Radial(SKPoint centre, float radius, params ReadOnlySpan<SKColor> colours)
    {
        Fill(SKColors.White).Shader = SKShader.CreateRadialGradient(centre, radius, colours.ToArray(), null, SKShaderTileMode.Clamp);
        return Paint;
    }

    public SKPaint Blurred(SKColor colour, float softness)
    {
        Fill(colour).MaskFilter = Paints.Blur(softness);
        return Paint;
    }

    public void Round(SKRect box, float radius, SKPaint paint) => Canvas.DrawRoundRect(box, radius, radius, paint);
    public void Circle(SKPoint centre, float radius, SKPaint paint) => Canvas.DrawCircle(centre, radius, paint);

    /// <summary>
    /// A negative border makes the box larger: -3 adds 3 on each side.
    /// </summary>
    public static SKRect Inner(SKRect box, float border) => SKRect.Inflate(box, -border, -border);

    public void Shadow(SKRect box, float radius, float down, float softness, float alpha)
    {
        // SKRect is a struct, so this moves only the local copy and the caller's box stays where
        // it is.
        box.Offset(0, down);
        Round(box, radius, Blurred(new SKColor(0x12, 0x0a, 0x2c).Fade(alpha), softness));
    }

    /// <summary>Until the returned value is disposed, everything stays inside the box.</summary>
    public SKAutoCanvasRestore Within(SKRect box, float radius)
    {
        // Saves the canvas before the clip is set, so disposing undoes the clip and also
        // transforms made in the meantime.
        SKAutoCanvasRestore restore = new(Canvas);
        using SKRoundRect limits = new(box, radius, radius);
        Canvas.ClipRoundRect(limits, SKClipOperation.Intersect, true);
        return restore;
    }

    /// <summary>The usual plate: ink around it, light above, dark below.</summary>
    public void Plate(SKRect box, float radius, float border, SKColor top, SKColor bottom)
    {
        Round(box, radius, Fill(Ink));
        SKRect face = Inner(box, border);
        // The inner corner runs along the outer one: radius 14 with border 2.5 gives 12. It is
        // kept at 1 or more for thick borders.
        Round(face, MathF.Max(1, radius - border + 0.5f), Gradient(face, top, bottom));
    }
}
