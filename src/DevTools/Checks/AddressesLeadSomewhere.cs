using System.Text.Json;
using Tyrmoria.Engine;

namespace Tyrmoria.DevTools;

/// <summary>Every address that is written out leads to something of ours: a drawing, a figure, an effect, a sound, a layout.</summary>
sealed class AddressesLeadSomewhere : ICheck
{
    public IEnumerable<string> Run(JsonElement balance)
    {
        HashSet<string> sounds = [.. SoundCatalogue.Names];
        ArtLibrary art = ArtLibrary.Shared;
        foreach ((string address, string name) in Assets.Addresses.Whole)
            if (!art.HasIcon(name) && !art.HasFigure(name) && !art.HasEffect(name)
                && !sounds.Contains(name) && !Layouts.Has(name) && !ContentFolder.Exists(name))
                yield return $"{address}: there is no '{name}'";
    }
}
