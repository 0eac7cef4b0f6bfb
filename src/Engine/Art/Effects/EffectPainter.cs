using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Draws effects: all particles of a kind of light in one call, without any new memory.</summary>
sealed class EffectPainter : IDisposable
{
    /// <summary>A circle on the ground is seen from the side.</summary>
    const float GroundTilt = 0.4f;

    /// <summary>The drawing call takes whole arrays, so there is one set for each power of two; what is left over has no size.</summary>
    sealed class Batch(int size)
    {
        public readonly SKRect[] Places = new SKRect[size];
        public readonly SKRotationScaleMatrix[] Matrices = new SKRotationScaleMatrix[size];
        public readonly SKColor[] Colours = new SKColor[size];
        public int Filled;
    }

    static readonly SKSamplingOptions s_Linear = new(SKFilterMode.Linear);

    readonly Batch[] m_Batches = [.. Enumerable.Range(0, 10).Select(static i => new Batch(4 << i))];
    readonly SKPaint m_Cover = new();
    readonly SKPaint m_Add = new() { BlendMode = SKBlendMode.Screen };
    readonly EffectParticle[] m_Particles = new EffectParticle[4 << 9];
    int m_Count;

    /// <param name="back">only what lies behind the unit, or only what lies before it</param>
    public void Draw(SKCanvas canvas, GlyphAtlas atlas, Effect effect, float time, float stopped, uint seed, bool back, float alpha)
    {
        for (int i = 0; i < effect.Layers.Length;)
        {
            EffectLayer first = effect.Layers[i];
            bool ground = first.Place == EffectPlace.Ground;
            // Neighbours of the same kind go into one call.
            for (; i < effect.Layers.Length && effect.Layers[i].Adds == first.Adds && effect.Layers[i].Place == EffectPlace.Ground == ground; i++)
                Collect(effect, effect.Layers[i], time, stopped, seed + (uint)i * 31u, back);
            if (m_Count > 0) Flush(canvas, atlas, first.Adds, ground, alpha);
        }
    }

    void Collect(Effect effect, EffectLayer layer, float time, float stopped, uint seed, bool back)
    {
        if (layer.Place != EffectPlace.Around && layer.Place != EffectPlace.Front != back) return;
        int last = effect.Loops ? (int)(time / effect.Length) : 0;
        int first = effect.Loops ? Math.Max(0, (int)((time - layer.End) / effect.Length)) : 0;
        for (int pass = first; pass <= last; pass++)
            for (int i = 0; i < layer.Count && m_Count < m_Particles.Length; i++)
                if (layer.Get(i, pass, pass * effect.Length, time, stopped, seed, out EffectParticle particle) && (layer.Place != EffectPlace.Around || particle.IsBehind == back))
                    m_Particles[m_Count++] = particle;
    }

    void Flush(SKCanvas canvas, GlyphAtlas atlas, bool adds, bool ground, float alpha)
    {
        int kind = 0;
        while (m_Batches[kind].Places.Length < m_Count) kind++;
        Batch batch = m_Batches[kind];
        for (int i = 0; i < m_Count; i++)
        {
            ref EffectParticle p = ref m_Particles[i];
            SKPoint origin = atlas.Origin(p.Glyph);
            (float sin, float cos) = MathF.SinCos(p.Turn * MathF.PI / 180);
            float size = p.Size / atlas.Scale;
            batch.Places[i] = atlas.Place(p.Glyph);
            float scos = cos * size, ssin = sin * size;
            batch.Matrices[i] = new SKRotationScaleMatrix(scos, ssin, p.X - scos * origin.X + ssin * origin.Y, p.Y - ssin * origin.X - scos * origin.Y);
            batch.Colours[i] = alpha < 1 ? p.Colour.Fade(alpha) : p.Colour;
        }
        for (int i = m_Count; i < batch.Filled; i++) batch.Matrices[i] = default;
        batch.Filled = m_Count;
        int saved = canvas.Save();
        if (ground) canvas.Scale(1, GroundTilt);
        canvas.DrawAtlas(atlas.Image, batch.Places, batch.Matrices, batch.Colours, SKBlendMode.Modulate, s_Linear, adds ? m_Add : m_Cover);
        canvas.RestoreToCount(saved);
        m_Count = 0;
    }

    public void Dispose()
    {
        m_Cover.Dispose();
        m_Add.Dispose();
    }
}
