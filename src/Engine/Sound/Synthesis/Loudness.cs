namespace Tyrmoria.Engine.Synthesis;

/// <summary>How loud a sound is to the ear: K-weighted power, in dB below full scale.</summary>
static class Loudness
{
    const int Rate = StereoBuffer.Rate;
    public const int Hop = Rate / 200;

    /// <summary>Its loudest moment, taken over a window of so many seconds.</summary>
    public static double OfLoudest(StereoBuffer sound, double seconds = .05)
    {
        double[] power = Power(sound);
        int window = Math.Max(1, (int)(seconds * 200));
        double best = 0, sum = 0;
        for (int i = 0; i < power.Length; i++)
        {
            sum += power[i];
            if (i >= window) sum -= power[i - window];
            best = Math.Max(best, sum);
        }
        return Decibel(best / (window * Hop));
    }

    /// <summary>The whole piece; passages 10 dB below the average do not count.</summary>
    public static double OfWhole(StereoBuffer sound) => OfWhole(Power(sound));

    /// <param name="power">of each 5 ms, from <see cref="Power"/></param>
    public static double OfWhole(ReadOnlySpan<double> power)
    {
        List<double> blocks = [];
        for (int i = 0; i + 80 <= power.Length; i += 20) blocks.Add(Mean(power.Slice(i, 80)));
        if (blocks.Count == 0) blocks.Add(Mean(power));
        List<double> heard = [.. blocks.Where(block => block > 1e-7).DefaultIfEmpty(1e-12)];
        double gate = heard.Average() / 10;
        return Decibel(heard.Where(block => block > gate).Average());
    }

    public static double Mean(ReadOnlySpan<double> power)
    {
        double sum = 0;
        foreach (double part in power) sum += part;
        return sum / (Math.Max(1, power.Length) * Hop);
    }

    public static double Decibel(double power) => -.691 + 10 * Math.Log10(Math.Max(power, 1e-12));

    /// <summary>Sums of squares for each 5 ms, after the shelf and the high-pass that stand for the ear.</summary>
    public static double[] Power(StereoBuffer sound)
    {
        double[] power = new double[sound.Length / Hop + 1];
        // Most voices sound alike on both sides.
        bool isMono = sound.Left.AsSpan().SequenceEqual(sound.Right);
        double k = Math.Tan(Math.PI * 1681.97 / Rate), top = Math.Pow(10, 3.99984 / 20), middle = Math.Pow(top, .49967), q = .70718;
        double a0 = 1 + k / q + k * k, b0 = (top + middle * k / q + k * k) / a0, b1 = 2 * (k * k - top) / a0, b2 = (top - middle * k / q + k * k) / a0;
        double a1 = 2 * (k * k - 1) / a0, a2 = (1 - k / q + k * k) / a0;
        k = Math.Tan(Math.PI * 38.1355 / Rate);
        q = .50033;
        double c0 = 1 + k / q + k * k, c1 = 2 * (k * k - 1) / c0, c2 = (1 - k / q + k * k) / c0;
        foreach (float[] side in isMono ? (float[][])[sound.Left] : [sound.Left, sound.Right])
        {
            double x1 = 0, x2 = 0, y1 = 0, y2 = 0, z1 = 0, z2 = 0;
            for (int i = 0; i < side.Length; i++)
            {
                double x = side[i], y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
                double z = y - 2 * y1 + y2 - c1 * z1 - c2 * z2;
                (x2, x1, y2, y1, z2, z1) = (x1, x, y1, y, z1, z);
                power[i / Hop] += isMono ? 2 * z * z : z * z;
            }
        }
        return power;
    }
}
