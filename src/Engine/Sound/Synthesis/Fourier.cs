/*
 * Converts a signal between time and frequency, overwriting its real and imaginary arrays.
 * Transform reorders the values with SwapBits, then merges blocks of 2, 4, 8 up to n, using the
 * tables that MakeWaves computes and s_Waves keeps per size. Neither direction divides by n, so
 * forward and then inverse gives the input times n.
 */
using System.Collections.Concurrent;

namespace Tyrmoria.Engine.Synthesis;

/// <summary>The fast Fourier transform, in place, for sizes that are powers of two.</summary>
static class Fourier
{
    static readonly ConcurrentDictionary<int, (double[] Cos, double[] Sin)> s_Waves = new();

    public static void Transform(double[] re, double[] im, bool inverse)
    {
        int n = re.Length;
        SwapBits(re, im);
        (double[] cos, double[] sin) = s_Waves.GetOrAdd(n, MakeWaves);
        for (int size = 2; size <= n; size <<= 1)
        {
            // The stride picks this block size's angles from the table for n: with n = 8 and size
            // = 4, t is 0 and 2, or 0 and 90 degrees.
            int half = size / 2, stride = n / size;
            for (int start = 0; start < n; start += size)
                for (int k = 0, t = 0; k < half; k++, t += stride)
                {
                    double wr = cos[t], wi = inverse ? sin[t] : -sin[t];
                    int a = start + k, b = a + half;
                    double xr = re[b] * wr - im[b] * wi, xi = re[b] * wi + im[b] * wr;
                    re[b] = re[a] - xr;
                    im[b] = im[a] - xi;
                    re[a] += xr;
                    im[a] += xi;
                }
        }
    }

    static void SwapBits(double[] re, double[] im)
    {
        int n = re.Length;
        for (int i = 1, j = 0; i < n; i++)
        {
            int bit = n >> 1;
            // Counts j up from its top bit, so it is i with the bits reversed: 4, 2, 6, 1, 5, 3, 7
            // for n = 8.
            for (; (j & bit) != 0; bit >>= 1) j ^= bit;
            j ^= bit;
            // Swaps each pair once; a second swap would undo it.
            if (i >= j) continue;
            (re[i], re[j]) = (re[j], re[i]);
            (im[i], im[j]) = (im[j], im[i]);
        }
    }

    static (double[], double[]) MakeWaves(int n)
    {
        double[] cos = new double[n / 2], sin = new double[n / 2];
        for (int i = 0; i < n / 2; i++) (sin[i], cos[i]) = Math.SinCos(2 * Math.PI * i / n);
        return (cos, sin);
    }
}
