/*
 * Builds the coloured drawings of a place's parts on first request and keeps them for later ones.
 * Get looks a part up by name, haze and own colours; on a miss Make starts from the place's
 * colours, applies the changes and the haze, and has the art library build the skins. The static
 * methods take the array that Get returned: Draw paints it around the origin and Bounds measures
 * what Draw may cover.
 */
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Cache of a place's drawings in its colours and mist, for one thread.</summary>
sealed class PlaceSkins(ArtLibrary art, Place place)
{
    static readonly SKColor s_Shadow = new(0x14, 0x18, 0x3c, 70);

    /// <summary>
    /// The place's colours are missing here because they are the same for the whole cache; outline
    /// and shadow are applied only while drawing.
    /// </summary>
    readonly record struct Key(string Part, SKColor Haze, float Amount, string? Colours);

    readonly Dictionary<Key, PartSkin[]> m_Skins = [];

    public PartSkin[] Get(string part, PlaceLook look, string? own)
    {
        Key key = new(part, look.Haze, look.HazeAmount, own);
        if (m_Skins.TryGetValue(key, out PartSkin[]? skins)) return skins;
        // A null result is stored as an empty array, so the part isn't tried again, and Draw and
        // Bounds accept it as nothing to paint.
        return m_Skins[key] = art.Try(() => Make(part, look, own), $"{place.Name}: {part}") ?? [];
    }

    PartSkin[] Make(string part, PlaceLook look, string? own)
    {
        ColourSet colours = new(place.Colours);
        // "a=#123;b=#456" gives two changes and null gives none, but a trailing semicolon leaves
        // an empty piece, which throws below.
        foreach (string change in own?.Split(';') ?? [])
        {
            string[] pair = change.Split('=');
            if (pair.Length != 2) throw new ArgumentException($"expected colour=#hex, not '{change}'");
            colours.Set(pair[0], pair[1]);
        }
        colours.Haze(look.Haze, look.HazeAmount);
        return art.Skins(part, colours);
    }

    /// <summary>Draws it standing on 0,0.</summary>
    /// <param name="withLiving">whether to include flames and flags, which are otherwise drawn over it as moving pictures</param>
    public static void Draw(SKCanvas canvas, SKPaint paint, PartSkin[] skins, PlaceLook look, bool withLiving)
    {
        if (skins.Length == 0) return;
        if (look.HasShadow)
        {
            SKRect box = Outline(skins);
            paint.Shader = null;
            paint.Style = SKPaintStyle.Fill;
            paint.Color = s_Shadow;
            paint.MaskFilter = Paints.Blur(4);
            // The last two sizes are radii: a box 100 wide gets an oval 100 wide and 18 high, its
            // centre 8 left of the middle. The height stops growing at 32.
            canvas.DrawOval(box.MidX - box.Width * 0.08f, 1, box.Width / 2, MathF.Min(16, box.Width * 0.09f), paint);
            paint.MaskFilter = null;
        }
        PartSkin.DrawAll(canvas, paint, withLiving ? skins : Array.FindAll(skins, static skin => !skin.IsLiving), look.Outline);
    }

    /// <summary>
    /// Needs at least one skin, so callers check for an empty array first.
    /// </summary>
    public static SKRect Outline(PartSkin[] skins)
    {
        SKRect box = skins[0].Outline.TightBounds;
        foreach (PartSkin skin in skins.AsSpan(1)) box = SKRect.Union(box, skin.Outline.TightBounds);
        return box;
    }

    /// <summary>Everything that is painted, with outline and shadow.</summary>
    public static SKRect Bounds(PartSkin[] skins, PlaceLook look)
    {
        if (skins.Length == 0) return SKRect.Empty;
        SKRect box = skins[0].Bounds;
        foreach (PartSkin skin in skins.AsSpan(1)) box = SKRect.Union(box, skin.Bounds);
        box = SKRect.Inflate(box, look.Outline / 2 + 1, look.Outline / 2 + 1);
        // The oval reaches at most from -15 to 17 in height; the rest is room for its blur.
        return look.HasShadow ? SKRect.Union(box, new SKRect(box.Left - box.Width * 0.08f - 12, -28, box.Right + 12, 30)) : box;
    }
}
