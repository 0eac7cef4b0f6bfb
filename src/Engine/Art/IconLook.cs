using SkiaSharp;

namespace Tyrmoria.Engine;

public enum IconLook
{
    Normal,
    /// <summary>Without colour: not owned, not possible.</summary>
    Grey,
    /// <summary>The dark place of something that is not there yet: a star to earn.</summary>
    Empty,
    /// <summary>One light colour: a hint in an empty place.</summary>
    Pale,
}

static class IconLooks
{
    public static SKPaint? Paint(IconLook look) => Matrix(look) is { } matrix ? new SKPaint { ColorFilter = SKColorFilter.CreateColorMatrix(matrix) } : null;

    static float[]? Matrix(IconLook look) => look switch
    {
        IconLook.Grey => [.24f, .4f, .1f, 0, .06f, .22f, .38f, .1f, 0, .05f, .24f, .4f, .14f, 0, .1f, 0, 0, 0, 1, 0],
        IconLook.Empty => [0, 0, 0, 0, .23f, 0, 0, 0, 0, .18f, 0, 0, 0, 0, .36f, 0, 0, 0, .75f, 0],
        IconLook.Pale => [1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, .28f, 0],
        _ => null,
    };
}
