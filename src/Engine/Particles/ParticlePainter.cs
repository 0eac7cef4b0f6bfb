using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Draws all particles of a system with one call.</summary>
sealed class ParticlePainter : IDisposable
{
    const int Steps = 32;

    static readonly SKSamplingOptions s_Smooth = new(SKFilterMode.Linear);

    readonly ParticleSettings m_Settings;
    readonly SKPaint m_Paint;
    readonly SKColor[] m_Colours = new SKColor[Steps];
    readonly float[] m_Sizes = new float[Steps];

    // The drawing call takes whole arrays: entries without a particle have the size 0.
    SKRect[] m_Pieces = [];
    SKRotationScaleMatrix[] m_Places = [];
    SKColor[] m_Tints = [];

    public ParticlePainter(ParticleSettings settings)
    {
        m_Settings = settings;
        m_Paint = new() { BlendMode = settings.Glows ? SKBlendMode.Plus : SKBlendMode.SrcOver };
        for (int i = 0; i < Steps; i++)
        {
            float age = i / (Steps - 1f);
            m_Colours[i] = At(settings.Colours, age, Tone.Mix, SKColors.White);
            m_Sizes[i] = At(settings.Sizes, age, float.Lerp, 1);
        }
    }

    /// <returns>the box around all of them</returns>
    public SKRect Draw(SKCanvas canvas, ReadOnlySpan<Particle> particles, float alpha)
    {
        SKImage image = ParticleImages.Get(m_Settings.Drawing);
        if (m_Places.Length < particles.Length) MakeRoom(particles.Length, image);
        SKRect box = SKRect.Empty;
        for (int i = 0; i < particles.Length; i++)
        {
            ref readonly Particle particle = ref particles[i];
            int step = (int)(particle.Age * (Steps - 1));
            float turn = particle.Turn * MathF.PI / 180;
            if (m_Settings.FollowsPath) turn += MathF.Atan2(particle.Velocity.Y, particle.Velocity.X);
            m_Places[i] = SKRotationScaleMatrix.Create(particle.Size * m_Sizes[step] / ParticleImages.Side, turn, particle.Position.X, particle.Position.Y,
                image.Width / 2f, image.Height / 2f);
            float reach = particle.Size * m_Sizes[step] / ParticleImages.Side * image.Width;
            SKRect around = new(particle.Position.X - reach, particle.Position.Y - reach, particle.Position.X + reach, particle.Position.Y + reach);
            box = i == 0 ? around : SKRect.Union(box, around);
            SKColor colour = m_Colours[step];
            m_Tints[i] = colour.WithAlpha((byte)(colour.Alpha * alpha + 0.5f));
        }
        Array.Clear(m_Places, particles.Length, m_Places.Length - particles.Length);
        canvas.DrawAtlas(image, m_Pieces, m_Places, m_Tints, SKBlendMode.Modulate, s_Smooth, box, m_Paint);
        return box;
    }

    void MakeRoom(int count, SKImage image)
    {
        int room = Math.Min((int)System.Numerics.BitOperations.RoundUpToPowerOf2((uint)Math.Max(count, 16)), Math.Max(m_Settings.Most, 1));
        m_Pieces = new SKRect[room];
        Array.Fill(m_Pieces, new SKRect(0, 0, image.Width, image.Height));
        m_Places = new SKRotationScaleMatrix[room];
        m_Tints = new SKColor[room];
    }

    static T At<T>(T[] values, float age, Func<T, T, float, T> between, T otherwise)
    {
        if (values.Length < 2) return values.Length == 1 ? values[0] : otherwise;
        float place = age * (values.Length - 1);
        int left = Math.Min((int)place, values.Length - 2);
        return between(values[left], values[left + 1], place - left);
    }

    public void Dispose() => m_Paint.Dispose();
}
