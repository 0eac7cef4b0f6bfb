using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A number between two limits, drawn anew for each particle.</summary>
readonly record struct EffectSpread(float From, float To)
{
    public float At(float chance) => From + (To - From) * chance;
    public float Largest => MathF.Max(From, To);

    /// <summary>A single number or [from, to].</summary>
    public static EffectSpread Read(ArtNode? value, float otherwise = 0)
    {
        if (value is null) return new EffectSpread(otherwise, otherwise);
        if (!value.IsList) return new EffectSpread(value.Number, value.Number);
        float[] v = value.Numbers(2);
        return new EffectSpread(v[0], v[1]);
    }
}

/// <summary>A value over a life from 0 to 1: [time, value, time, value ...], straight in between.</summary>
sealed class LifeCurve(float[] keys)
{
    public static LifeCurve Read(ArtNode? value, params float[] otherwise)
    {
        if (value is null) return new LifeCurve(otherwise);
        if (!value.IsList) return new LifeCurve([0, value.Number]);
        float[] keys = value.Numbers(2);
        return keys.Length % 2 == 0 ? new LifeCurve(keys) : throw value.Fault("expected pairs of time (0 to 1) and value");
    }

    public float At(float life)
    {
        if (life <= keys[0]) return keys[1];
        for (int i = 2; i < keys.Length; i += 2)
            if (life <= keys[i]) return keys[i - 1] + (keys[i + 1] - keys[i - 1]) * (life - keys[i - 2]) / MathF.Max(0.0001f, keys[i] - keys[i - 2]);
        return keys[^1];
    }
}

/// <summary>Colours over a life, evenly spaced.</summary>
sealed class LifeColours(SKColor[] colours)
{
    public SKColor At(float life)
    {
        if (colours.Length == 1) return colours[0];
        float place = Math.Clamp(life, 0, 0.9999f) * (colours.Length - 1);
        int i = (int)place;
        return Tone.Mix(colours[i], colours[i + 1], place - i);
    }
}
