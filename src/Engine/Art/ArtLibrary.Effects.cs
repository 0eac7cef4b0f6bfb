namespace Tyrmoria.Engine;

public sealed partial class ArtLibrary
{
    readonly Lazy<EffectBook> m_Effects;

    internal EffectBook Effects => m_Effects.Value;

    /// <summary>Reads and draws what all effects consist of beside the game, so that the first one doesn't hold up a fight.</summary>
    public void PreloadEffects() => Task.Run(() => Effects.Atlas());

    public string[] EffectNames => [.. Effects.Names];
    public bool HasEffect(string name) => Effects.Has(name);
}
