using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>All effects by name. They are read together, because they share one bitmap.</summary>
sealed class EffectBook : IDisposable
{
    readonly ArtLibrary m_Art;
    readonly Dictionary<string, Effect> m_Effects = [];
    readonly List<string> m_Glyphs = [];
    readonly EffectPainter m_Painter = new();
    readonly Effect m_StandIn;
    readonly Lock m_Gate = new();
    GlyphAtlas? m_Atlas;
    float m_Scale;

    public EffectBook(ArtLibrary art, IEnumerable<string> files)
    {
        m_Art = art;
        m_StandIn = new Effect("", ArtNode.Parse("the effect for missing ones", Effect.StandIn), art.Palettes.Common, GlyphNumber);
        foreach (string file in files)
        {
            string name = Path.GetFileNameWithoutExtension(file);
            if (art.Try(() => new Effect(name, ArtNode.ReadFile(file), art.Palettes.Common, GlyphNumber), name) is { } effect) m_Effects[name] = effect;
        }
    }

    public IReadOnlyCollection<string> Names => m_Effects.Keys;

    public bool Has(string name) => m_Effects.ContainsKey(name);

    public Effect Find(string name)
    {
        if (m_Effects.TryGetValue(name, out Effect? effect)) return effect;
        m_Art.TellOnce($"Art: there is no effect '{name}'");
        return m_StandIn;
    }

    int GlyphNumber(string name)
    {
        int at = m_Glyphs.IndexOf(name);
        if (at >= 0) return at;
        if (LightGlyphs.Find(name) is null && !m_Art.Parts.Has(name)) throw new ArgumentException($"there is no glyph '{name}'");
        m_Glyphs.Add(name);
        return m_Glyphs.Count - 1;
    }

    public void Draw(SKCanvas canvas, Effect effect, float time, float stopped, uint seed, bool back, float alpha) =>
        m_Painter.Draw(canvas, Atlas(), effect, time, stopped, seed, back, alpha);

    /// <summary>The bitmap for the window's present size. It may be asked for on another thread, before it is needed.</summary>
    public GlyphAtlas Atlas()
    {
        lock (m_Gate)
        {
            float scale = MathF.Min(1.5f, m_Art.PixelScale);
            if (m_Atlas is not null && m_Scale == scale) return m_Atlas;
            m_Atlas?.Dispose();
            return m_Atlas = new GlyphAtlas(m_Art, m_Glyphs, m_Scale = scale);
        }
    }

    public void Dispose()
    {
        m_Atlas?.Dispose();
        m_Painter.Dispose();
    }
}
