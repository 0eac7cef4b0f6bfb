/*
 * Holds the samples of a left and a right channel and the operations that work on both alike.
 * Voices and reverbs are mixed in with Add, which makes room as needed; ToInterleaved turns the
 * floats into 16-bit samples at the end.
 */
namespace Tyrmoria.Engine.Synthesis;

/// <summary>Two channels of samples that grow as they are written to.</summary>
public sealed class StereoBuffer(int length)
{
    public const int Rate = 44100;

    /// <summary>
    /// Resize puts new arrays here, so a reference taken before an Add or Resize may point to old
    /// samples.
    /// </summary>
    public float[] Left = new float[length];
    public float[] Right = new float[length];

    public int Length => Left.Length;
    public double Seconds => (double)Length / Rate;

    public void Add(StereoBuffer other, int at, double gain)
    {
        // Grows by at least half, so that many small additions do not copy the whole sound each
        // time: 1000 samples that need 1200 become 1500. The surplus is silence and counts in
        // Length.
        if (at + other.Length > Length) Resize(Math.Max(at + other.Length, Length + Length / 2));
        // With a negative start, the samples that would lie before the beginning are left out.
        for (int i = Math.Max(0, -at); i < other.Length; i++)
        {
            Left[at + i] += (float)(other.Left[i] * gain);
            Right[at + i] += (float)(other.Right[i] * gain);
        }
    }

    public void Resize(int size)
    {
        Array.Resize(ref Left, size);
        Array.Resize(ref Right, size);
    }

    public void Scale(double gain) => Scale(gain, gain);

    public void Scale(double left, double right)
    {
        for (int i = 0; i < Length; i++)
        {
            Left[i] = (float)(Left[i] * left);
            Right[i] = (float)(Right[i] * right);
        }
    }

    public void Apply(Func<double, double> change)
    {
        for (int i = 0; i < Length; i++)
        {
            Left[i] = (float)change(Left[i]);
            Right[i] = (float)change(Right[i]);
        }
    }

    public double Peak()
    {
        double peak = 0;
        for (int i = 0; i < Length; i++) peak = Math.Max(peak, Math.Max(Math.Abs(Left[i]), Math.Abs(Right[i])));
        return peak;
    }

    /// <summary>Left and right by turns, as sound devices and files want them.</summary>
    public short[] ToInterleaved()
    {
        short[] samples = new short[Length * 2];
        for (int i = 0; i < Length; i++)
        {
            samples[2 * i] = ToShort(Left[i]);
            samples[2 * i + 1] = ToShort(Right[i]);
        }
        return samples;
    }

    /// <summary>
    /// Clamped first, since a value beyond 1 would not fit a short. 1 gives 32767 and -1 gives
    /// -32767.
    /// </summary>
    static short ToShort(float value) => (short)MathF.Round(Math.Clamp(value, -1, 1) * short.MaxValue);
}
