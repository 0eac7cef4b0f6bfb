using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Layers that multiply the colours of all they hold. Steps are coarse, so that a fade needs few of them.</summary>
static class TintLayers
{
    static readonly Dictionary<uint, SKPaint> s_Paints = [];

    /// <summary>Takes the colours away and leaves a little violet.</summary>
    public static SKPaint Grey { get; } = new()
    {
        ColorFilter = SKColorFilter.CreateColorMatrix([.24f, .4f, .1f, 0, .06f, .22f, .38f, .1f, 0, .05f, .24f, .4f, .14f, 0, .1f, 0, 0, 0, 1, 0]),
    };

    public static SKPaint Paint(SKColor colour)
    {
        SKColor step = new(Coarse(colour.Red), Coarse(colour.Green), Coarse(colour.Blue), Coarse(colour.Alpha));
        if (s_Paints.TryGetValue((uint)step, out SKPaint? paint)) return paint;
        using SKColorFilter filter = SKColorFilter.CreateBlendMode(step, SKBlendMode.Modulate);
        return s_Paints[(uint)step] = new SKPaint { ColorFilter = filter };
    }

    static byte Coarse(byte value) => (byte)Math.Min(255, (value + 8) / 17 * 17);
}
