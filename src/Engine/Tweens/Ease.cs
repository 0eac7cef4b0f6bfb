namespace Tyrmoria.Engine;

/// <summary>How a movement gathers speed (In) and loses it (Out).</summary>
public enum Ease
{
    Linear,
    InSine, OutSine, InOutSine,
    InQuad, OutQuad, InOutQuad,
    InCubic, OutCubic, InOutCubic,
    InQuint, OutQuint, InOutQuint,
    /// <summary>Swings back before it starts, or past the end before it arrives.</summary>
    InBack, OutBack, InOutBack,
}

public static class Easing
{
    const float Swing = 1.70158f, SwingBoth = Swing * 1.525f;

    /// <summary>The share of the way done after this share of the time.</summary>
    public static float At(this Ease ease, float t) => ease switch
    {
        Ease.InSine => Sine(t),
        Ease.OutSine => 1 - Sine(1 - t),
        Ease.InOutSine => (1 - MathF.Cos(MathF.PI * t)) / 2,
        Ease.InQuad => t * t,
        Ease.OutQuad => 1 - Power(1 - t, 2),
        Ease.InOutQuad => Both(t, 2),
        Ease.InCubic => Power(t, 3),
        Ease.OutCubic => 1 - Power(1 - t, 3),
        Ease.InOutCubic => Both(t, 3),
        Ease.InQuint => Power(t, 5),
        Ease.OutQuint => 1 - Power(1 - t, 5),
        Ease.InOutQuint => Both(t, 5),
        Ease.InBack => Back(t, Swing),
        Ease.OutBack => 1 - Back(1 - t, Swing),
        Ease.InOutBack => t < 0.5f ? Back(2 * t, SwingBoth) / 2 : 1 - Back(2 - 2 * t, SwingBoth) / 2,
        _ => t,
    };

    static float Sine(float t) => 1 - MathF.Cos(MathF.PI * t / 2);
    static float Back(float t, float swing) => t * t * ((swing + 1) * t - swing);
    static float Both(float t, int power) => t < 0.5f ? Power(2 * t, power) / 2 : 1 - Power(2 - 2 * t, power) / 2;

    static float Power(float t, int power)
    {
        float result = t;
        for (; power > 1; power--) result *= t;
        return result;
    }
}
