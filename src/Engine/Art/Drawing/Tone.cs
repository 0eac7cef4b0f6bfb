using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Colour steps: the only way in which a colour of the game gets darker or lighter.</summary>
public static class Tone
{
    static readonly SKColor s_Violet = new(0x2a, 0x14, 0x48);
    static readonly SKColor s_Cream = new(0xff, 0xf4, 0xcc);

    /// <summary>Part of the way from one colour to another. A movement that swings may ask for a little more than all of it.</summary>
    public static SKColor Mix(SKColor from, SKColor to, float amount)
    {
        return new(Channel(from.Red, to.Red), Channel(from.Green, to.Green), Channel(from.Blue, to.Blue), Channel(from.Alpha, to.Alpha));
        byte Channel(byte a, byte b) => (byte)Math.Clamp(a + (b - a) * amount + 0.5f, 0, 255);
    }

    extension(SKColor colour)
    {
        /// <summary>Lights go to cream, shadows to violet; neither ever ends in white or black.</summary>
        public SKColor Step(float steps)
        {
            if (steps >= 0) return Mix(colour, s_Cream, 1 - MathF.Pow(0.66f, steps));
            float down = -steps;
            colour.ToHsl(out float hue, out float saturation, out float lightness);
            // A darker colour must not look dirty: it stays strong.
            saturation = MathF.Min(100, saturation * (1 + 0.06f * down));
            SKColor darker = SKColor.FromHsl(hue, saturation, lightness * MathF.Pow(0.74f, down), colour.Alpha);
            return Mix(darker, s_Violet, 1 - MathF.Pow(0.87f, down));
        }

        public SKColor Fade(float alpha) => colour.WithAlpha((byte)Math.Clamp(colour.Alpha * alpha + 0.5f, 0, 255));
    }
}
