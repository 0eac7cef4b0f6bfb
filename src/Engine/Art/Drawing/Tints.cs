using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Cache of the colour filters for whole pictures. Similar shades share one filter, so that a fade doesn't create a new one in each frame.</summary>
sealed class Tints
{
    readonly record struct Key(SKColor Tint, SKColor Over, int Amount);

    readonly Dictionary<Key, SKColorFilter?> m_Filters = [];

    /// <param name="tint">multiplied with the picture</param>
    /// <param name="over">falls on the picture as light of this strength: dark lines stay dark, so that it never looks transparent</param>
    public SKColorFilter? Of(SKColor tint, SKColor over, float amount)
    {
        int steps = (int)(Math.Clamp(amount, 0, 1) * 16 + 0.5f);
        Key key = new(Coarse(tint), steps == 0 ? default : over, steps);
        if (m_Filters.TryGetValue(key, out SKColorFilter? filter)) return filter;
        if (m_Filters.Count > 512) Clear();
        return m_Filters[key] = key.Tint == SKColors.White && steps == 0 ? null : Make(key);
    }

    static SKColor Coarse(SKColor colour) => new(Coarse(colour.Red), Coarse(colour.Green), Coarse(colour.Blue));
    static byte Coarse(byte value) => (byte)Math.Min(255, (value + 4) / 8 * 8);

    static SKColorFilter Make(Key key)
    {
        // Much cheaper than a matrix, which the CPU calculates in floating point.
        if (key.Amount == 0) return SKColorFilter.CreateBlendMode(key.Tint, SKBlendMode.Modulate);
        float over = 0.4f * key.Amount / 16, keep = (1 + over) / 255;
        return SKColorFilter.CreateColorMatrix(
        [
            key.Tint.Red * keep, 0, 0, 0, key.Over.Red / 255f * over,
            0, key.Tint.Green * keep, 0, 0, key.Over.Green / 255f * over,
            0, 0, key.Tint.Blue * keep, 0, key.Over.Blue / 255f * over,
            0, 0, 0, 1, 0,
        ]);
    }

    void Clear()
    {
        foreach (SKColorFilter? filter in m_Filters.Values) filter?.Dispose();
        m_Filters.Clear();
    }
}
