using Tyrmoria.Core;

namespace Tyrmoria.Engine;

public sealed partial class ArtLibrary
{
    internal EffectBook Effects => field ??= new EffectBook(this, ContentFolder.Files($"{Folder}/effects", "*.json"));

    public string[] EffectNames => [.. Effects.Names];
    public bool HasEffect(string name) => Effects.Has(name);
}
