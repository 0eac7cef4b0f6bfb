/*
 * Makes a reverb by building an impulse of filtered, fading noise and convolving the dry sound
 * with it. Answer is the way in: Impulse shapes the noise for both sides, then the outer Convolve
 * picks a transform size and runs the inner one for each channel. The result is longer than the
 * input by the length of the impulse, and the dry sound is left as it was.
 */
namespace Tyrmoria.Engine.Synthesis;

/// <summary>The reverb of a room: convolution with decaying noise that darkens with time. Smooth, never metallic.</summary>
static class Room
{
    const int Rate = StereoBuffer.Rate;

    /// <summary>The reverb alone, without the sound itself; it falls by 60 dB in the given seconds.</summary>
    public static StereoBuffer Answer(StereoBuffer dry, double seconds) => Convolve(dry, Impulse(seconds));

    static StereoBuffer Impulse(double seconds)
    {
        int length = (int)(seconds * Rate);
        // The gap before the reverb grows with the room up to 20 ms: one second gives 12 ms, or
        // 529 samples.
        int delay = (int)(Math.Min(.02, .004 + seconds * .008) * Rate);
        int rise = (int)(.004 * Rate + seconds * 200);
        // The fixed seed gives the same room for the same seconds. Both sides draw from this one
        // generator in turn, so their noise differs and the reverb sounds wide.
        Random dice = new(7);
        StereoBuffer impulse = new(delay + length);
        foreach (float[] side in (float[][])[impulse.Left, impulse.Right])
        {
            StateFilter low = default, high = new(180, .7);
            double energy = 0;
            for (int i = 0; i < length; i++)
            {
                double x = (double)i / length;
                // The cut-off falls from 9000 Hz to 1440 Hz, which it reaches at 62.5 % of the
                // length, and stays there. The first round sets the filter before its first use.
                if (i % 32 == 0) low.Set(9000 * Math.Pow(.16, Math.Min(1, x * 1.6)), .6);
                double y = (dice.NextDouble() + dice.NextDouble() - 1) * Math.Exp(-6.9 * x) * Math.Min(1, (i + 1.0) / rise);
                // The last tenth fades to zero in a straight line, so the tail does not break off.
                y = high.High(low.Low(y)) * Math.Min(1, (1 - x) * 10);
                side[delay + i] = (float)y;
                energy += y * y;
            }
            // Gives each side an energy of 1, so a long room does not come out louder just because
            // it has more samples.
            double norm = 1 / Math.Sqrt(energy);
            for (int i = 0; i < side.Length; i++) side[i] = (float)(side[i] * norm);
        }
        return impulse;
    }

    static StereoBuffer Convolve(StereoBuffer sound, StereoBuffer impulse)
    {
        StereoBuffer result = new(sound.Length + impulse.Length);
        // A power of two at least twice the impulse, so that a block is no shorter than the
        // impulse. It grows further towards the whole output, but not beyond 1 << 17 for that
        // reason alone.
        int size = 1024;
        while (size < impulse.Length * 2 || (size < sound.Length + impulse.Length && size < 1 << 17)) size <<= 1;
        Convolve(sound.Left, impulse.Left, result.Left, size);
        Convolve(sound.Right, impulse.Right, result.Right, size);
        return result;
    }

    static void Convolve(float[] sound, float[] impulse, float[] result, int size)
    {
        // A block and the impulse together fill the transform exactly. A longer block would let
        // its tail wrap round onto its own start.
        int block = size - impulse.Length;
        double[] answerRe = new double[size], answerIm = new double[size], re = new double[size], im = new double[size];
        for (int i = 0; i < impulse.Length; i++) answerRe[i] = impulse[i];
        Fourier.Transform(answerRe, answerIm, false);
        // Two blocks travel at once, one as the real and one as the imaginary part.
        for (int at = 0; at < sound.Length; at += 2 * block)
        {
            Array.Clear(re);
            Array.Clear(im);
            for (int i = 0; i < block; i++)
            {
                if (at + i < sound.Length) re[i] = sound[at + i];
                if (at + block + i < sound.Length) im[i] = sound[at + block + i];
            }
            // The impulse is real, so the product keeps the two blocks apart: the first comes back
            // in re, the second in im. Their tails reach into the following blocks, hence the +=
            // below.
            Fourier.Transform(re, im, false);
            for (int i = 0; i < size; i++)
                (re[i], im[i]) = (re[i] * answerRe[i] - im[i] * answerIm[i], re[i] * answerIm[i] + im[i] * answerRe[i]);
            Fourier.Transform(re, im, true);
            for (int i = 0; i < size; i++)
            {
                if (at + i < result.Length) result[at + i] += (float)(re[i] / size);
                if (at + block + i < result.Length) result[at + block + i] += (float)(im[i] / size);
            }
        }
    }
}
