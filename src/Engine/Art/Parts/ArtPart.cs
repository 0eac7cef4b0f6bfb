using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A drawing of the part files: what one thing adds to the slots of a figure, an icon or a piece of scenery.</summary>
sealed class ArtPart(string name, List<PartSlot> slots)
{
    public string Name => name;
    public List<PartSlot> Slots => slots;
}

/// <summary>The shapes of a part that belong to one slot, back to front, with the line around all of them.</summary>
sealed class PartSlot(string name)
{
    /// <summary>Slots that move in scenery, see <see cref="Living"/>.</summary>
    public const string Flame = "flame", Flag = "flag";

    public string Name => name;
    public List<PartShape> Shapes { get; } = [];

    public SKPath Outline => field ??= JoinOutline();

    SKPath JoinOutline()
    {
        using SKPathBuilder outline = new() { FillType = SKPathFillType.Winding };
        foreach (PartShape shape in Shapes)
            if (shape is { IsCut: false, HasOutline: true, Glows: false })
                outline.AddPath(shape.Line > 0 ? Paths.Stroked(shape.Path, shape.Line) : shape.Path);
        return outline.Detach();
    }
}

/// <summary>One line of a part file.</summary>
sealed class PartShape
{
    public required string Colour { get; set; }
    public float Step { get; set; }

    /// <summary>The line of the part file that set its colour, for messages about faults.</summary>
    public required (string File, int Line) Origin { get; set; }
    public float Alpha { get; set; } = 1;
    public required SKPath Path { get; set; }

    /// <summary>Width of an open line; 0 is a filled shape.</summary>
    public float Line { get; set; }

    /// <summary>Drawn only where the last uncut shape before it is.</summary>
    public bool IsCut { get; set; }
    public PartShape? CutTo { get; set; }
    public bool IsFlat { get; set; }
    public bool HasOutline { get; set; } = true;
    public bool Glows { get; set; }

    /// <summary>Calculated on first use, because most parts are only copied into others.</summary>
    public Shading Shade => m_Shade ??= Shading.Of(this);
    Shading? m_Shade;

    public PartShape Copy(Dictionary<PartShape, PartShape> copied, in SKMatrix? place = null, float scale = 1)
    {
        PartShape copy = (PartShape)MemberwiseClone();
        if (place is { } matrix)
        {
            copy.Path = Paths.Moved(Path, matrix);
            copy.Line *= scale;
            copy.m_Shade = null;
        }
        copy.CutTo = CutTo is null ? null : copied.GetValueOrDefault(CutTo, CutTo);
        copied[this] = copy;
        return copy;
    }

    public void Replace(SKPath path)
    {
        Path = path;
        Line = 0;
        m_Shade = null;
    }
}

/// <summary>The side away from the light and the side towards it: each is the shape minus itself, moved.</summary>
sealed record Shading(SKRect Bounds, SKPath Dark, SKPath Light)
{
    public static readonly Shading None = new(default, new SKPath(), new SKPath());

    public static Shading Of(PartShape shape)
    {
        if (shape.IsFlat || shape.Glows || shape.Line > 0) return None;
        SKRect bounds = shape.Path.TightBounds;
        float size = MathF.Min(bounds.Width, bounds.Height);
        if (shape.IsCut && size < 5) return None;
        float depth = Math.Clamp(0.17f * size, 1.2f, 9f);
        return new Shading(bounds,
            Paths.MinusMoved(shape.Path, 0.62f * depth, -0.78f * depth),
            Paths.MinusMoved(shape.Path, -0.30f * depth, 0.36f * depth));
    }
}
