namespace Tyrmoria.Engine;

public sealed partial class ArtLibrary
{
    readonly Lazy<EffectBook> m_Effects;

    internal EffectBook Effects => m_Effects.Value;

    /// <summary>Reads and draws the glyphs of all effects on a worker thread, so that the first effect doesn't delay a fight.</summary>
    public void PreloadEffects() => Task.Run(() => Effects.Atlas());

    public string[] EffectNames => [.. Effects.Names];
    public bool HasEffect(string name) => Effects.Has(name);
}
