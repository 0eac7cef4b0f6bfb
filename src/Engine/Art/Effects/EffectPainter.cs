using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Draws effects: all particles with the same blending in one call, without allocating memory.</summary>
sealed class EffectPainter : IDisposable
{
    /// <summary>A circle on the ground is seen from the side.</summary>
    const float GroundTilt = 0.4f;

    /// <summary>The drawing call takes whole arrays, so there is one set of arrays for each power of two; unused entries have the size 0.</summary>
    sealed class Batch(int size)
    {
        public readonly SKRect[] Places = new SKRect[size];
        public readonly SKRotationScaleMatrix[] Matrices = new SKRotationScaleMatrix[size];
        public readonly SKColor[] Colours = new SKColor[size];
        public int Filled;
    }

    /// <summary>Particles wider than this are drawn in pieces.</summary>
    const float Large = 48;

    static readonly SKSamplingOptions s_Linear = new(SKFilterMode.Linear), s_Exact = new(SKFilterMode.Nearest);

    readonly Batch[] m_Batches = [.. Enumerable.Range(0, 12).Select(static i => new Batch(4 << i))];
    readonly SKPaint m_Cover = new();
    readonly SKPaint m_Add = new() { BlendMode = SKBlendMode.Screen };
    readonly EffectParticle[] m_Particles = new EffectParticle[4 << 9];
    int m_Count;

    /// <param name="back">true for the particles behind the unit, false for those in front of it</param>
    public void Draw(SKCanvas canvas, GlyphAtlas atlas, Effect effect, float time, float stopped, uint seed, bool back, float alpha)
    {
        for (int i = 0; i < effect.Layers.Length;)
        {
            EffectLayer first = effect.Layers[i];
            bool ground = first.Place == EffectPlace.Ground;
            // Neighbours of the same kind go into one call.
            for (; i < effect.Layers.Length && IsAlike(effect.Layers[i], first); i++)
                Collect(effect, effect.Layers[i], time, stopped, seed + (uint)i * 31u, back);
            if (m_Count > 0) Flush(canvas, atlas, first, ground, alpha);
        }
    }

    static bool IsAlike(EffectLayer one, EffectLayer other) =>
        one.Adds == other.Adds && one.IsFine == other.IsFine && one.Place == EffectPlace.Ground == (other.Place == EffectPlace.Ground);

    void Collect(Effect effect, EffectLayer layer, float time, float stopped, uint seed, bool back)
    {
        if (layer.Place != EffectPlace.Around && layer.Place != EffectPlace.Front != back) return;
        int last = effect.Loops ? (int)(time / effect.Length) : 0;
        int first = effect.Loops ? Math.Max(0, (int)((time - layer.End) / effect.Length)) : 0;
        for (int pass = first; pass <= last; pass++)
            for (int i = 0; i < layer.Count && m_Count < m_Particles.Length; i++)
                if (layer.Get(i, pass, pass * effect.Length, time, stopped, seed, out EffectParticle particle)
                    && (layer.Place != EffectPlace.Around || particle.IsBehind == back))
                    m_Particles[m_Count++] = particle;
    }

    void Flush(SKCanvas canvas, GlyphAtlas atlas, EffectLayer layer, bool ground, float alpha)
    {
        int count = 0, kind = 0, filled = 0;
        SKRect box = SKRect.Empty;
        for (int i = 0; i < m_Count; i++) count += IsLarge(atlas, m_Particles[i]) ? atlas.Pieces(m_Particles[i].Glyph).Length : 1;
        while (m_Batches[kind].Places.Length < count && kind < m_Batches.Length - 1) kind++;
        Batch batch = m_Batches[kind];
        for (int i = 0; i < m_Count; i++)
        {
            ref EffectParticle p = ref m_Particles[i];
            SKRect whole = atlas.Place(p.Glyph);
            SKPoint origin = atlas.Origin(p.Glyph);
            (float sin, float cos) = MathF.SinCos(p.Turn * MathF.PI / 180);
            float size = p.Size / atlas.Scale(p.Glyph), scos = cos * size, ssin = sin * size;
            float reach = size * new Vector2(MathF.Max(origin.X, whole.Width - origin.X), MathF.Max(origin.Y, whole.Height - origin.Y)).Length();
            SKRect around = new(p.X - reach, p.Y - reach, p.X + reach, p.Y + reach);
            box = i == 0 ? around : SKRect.Union(box, around);
            SKColor colour = alpha < 1 ? p.Colour.Fade(alpha) : p.Colour;
            foreach (SKRect place in IsLarge(atlas, p) ? atlas.Pieces(p.Glyph) : new ReadOnlySpan<SKRect>(in whole))
            {
                if (filled == batch.Places.Length) break;
                float x = origin.X - place.Left + whole.Left, y = origin.Y - place.Top + whole.Top;
                batch.Places[filled] = place;
                batch.Matrices[filled] = new SKRotationScaleMatrix(scos, ssin, p.X - scos * x + ssin * y, p.Y - ssin * x - scos * y);
                batch.Colours[filled++] = colour;
            }
        }
        for (int i = filled; i < batch.Filled; i++) batch.Matrices[i] = default;
        batch.Filled = filled;
        int saved = canvas.Save();
        if (ground) canvas.Scale(1, GroundTilt);
        // The box allows a thread that draws another band of the window to skip the whole call.
        canvas.DrawAtlas(atlas.Image, batch.Places, batch.Matrices, batch.Colours,
            SKBlendMode.Modulate, layer.IsFine ? s_Exact : s_Linear, box, layer.Adds ? m_Add : m_Cover);
        canvas.RestoreToCount(saved);
        m_Count = 0;
    }

    static bool IsLarge(GlyphAtlas atlas, in EffectParticle particle) =>
        atlas.Place(particle.Glyph).Width * particle.Size > Large * atlas.Scale(particle.Glyph);

    public void Dispose()
    {
        m_Cover.Dispose();
        m_Add.Dispose();
    }
}
