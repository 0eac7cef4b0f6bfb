using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>Makes the view that belongs to an address of the balance: "Prefabs/Fx/…", "Prefabs/Projectiles/…", a sector of the field.</summary>
static class ViewTemplates
{
    public const string SpawnSector = "Prefabs/Battle/SpawnSector";
    const string Effects = "Prefabs/Fx/", Projectiles = "Prefabs/Projectiles/";

    /// <summary>None for an address that stands for nothing.</summary>
    public static EntityView? Create(string address, FieldLayers layers)
    {
        if (address == SpawnSector) return SpawnSectorViewController.Create(layers);
        string effect = Assets.Addresses.NameOf(address);
        if (address.StartsWith(Projectiles, StringComparison.Ordinal)) return ProjectileViewController.Create(effect, layers);
        return address.StartsWith(Effects, StringComparison.Ordinal) ? FxViews.Create(effect, layers) : null;
    }
}
