using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Eats holes into everything that is drawn between its two calls, until nothing is left.</summary>
public static class Dissolve
{
    const int Side = 128, Steps = 64, Softness = 8;

    static readonly SKPaint?[] s_Steps = new SKPaint[Steps];
    static SKShader? s_Noise;

    public static void Begin(SKCanvas canvas, SKRect area) => canvas.SaveLayer(area, null);

    /// <param name="power">From 0, all there, to 1, all gone.</param>
    public static void End(SKCanvas canvas, float power)
    {
        canvas.DrawPaint(Step((int)(Math.Clamp(power, 0, 1) * (Steps - 1) + 0.5f)));
        canvas.Restore();
    }

    /// <summary>Keeps the picture where the noise is brighter than the step. One paint for each step, made when it is first needed.</summary>
    static SKPaint Step(int step)
    {
        if (s_Steps[step] is { } paint) return paint;
        float edge = step / (Steps - 1f);
        using SKColorFilter keep = SKColorFilter.CreateColorMatrix(
        [
            0, 0, 0, 0, 0,
            0, 0, 0, 0, 0,
            0, 0, 0, 0, 0,
            // The edge runs from just below the darkest to just above the brightest noise.
            0, 0, 0, Softness, -edge * (Softness + 1) + 1,
        ]);
        return s_Steps[step] = new() { Shader = s_Noise ??= Noise(), ColorFilter = keep, BlendMode = SKBlendMode.DstIn };
    }

    /// <summary>Soft spots whose brightness is spread evenly, so that equal times eat equal areas.</summary>
    static SKShader Noise()
    {
        Random random = new(7);
        float[] field = new float[Side * Side];
        for (int cells = 8; cells <= 32; cells *= 2)
        {
            float[] corners = new float[cells * cells];
            for (int i = 0; i < corners.Length; i++) corners[i] = random.NextSingle() / cells;
            for (int i = 0; i < field.Length; i++) field[i] += Between(corners, cells, (float)(i % Side) * cells / Side, (float)(i / Side) * cells / Side);
        }
        int[] order = [.. Enumerable.Range(0, field.Length)];
        Array.Sort((float[])field.Clone(), order);
        byte[] alpha = new byte[field.Length];
        for (int rank = 0; rank < order.Length; rank++) alpha[order[rank]] = (byte)(rank * 255L / (order.Length - 1));
        using SKImage image = SKImage.FromPixelCopy(new SKImageInfo(Side, Side, SKColorType.Alpha8, SKAlphaType.Premul), alpha);
        return image.ToShader(SKShaderTileMode.Repeat, SKShaderTileMode.Repeat, new SKSamplingOptions(SKFilterMode.Linear));
    }

    static float Between(float[] corners, int cells, float x, float y)
    {
        int left = (int)x, top = (int)y, right = (left + 1) % cells, bottom = (top + 1) % cells;
        float across = x - left, down = y - top;
        float above = float.Lerp(corners[top * cells + left], corners[top * cells + right], across);
        float below = float.Lerp(corners[bottom * cells + left], corners[bottom * cells + right], across);
        return float.Lerp(above, below, down);
    }
}
