using SkiaSharp;

namespace Tyrmoria.Engine;

static class Colours
{
    /// <summary>The colour at a share of its own alpha.</summary>
    public static SKColor Faded(this SKColor colour, float alpha) => alpha >= 1 ? colour : colour.WithAlpha((byte)(colour.Alpha * MathF.Max(0, alpha) + 0.5f));
}
