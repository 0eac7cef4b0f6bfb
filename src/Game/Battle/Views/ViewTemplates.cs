using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Makes the view that belongs to an address of the balance: "Prefabs/Fx/…", "Prefabs/Projectiles/…", a sector of the field.</summary>
static class ViewTemplates
{
    const string SpawnSector = "Prefabs/Battle/SpawnSector", Effects = "Prefabs/Fx/", Projectiles = "Prefabs/Projectiles/";

    /// <summary>None for an address that stands for nothing.</summary>
    public static EntityView? Create(string address, IViewableEntity entity, BattleViewController scene)
    {
        if (address == SpawnSector) return SpawnSectorViewController.Create(scene.Layers);
        string name = Assets.Addresses.NameOf(address);
        if (address.StartsWith(Projectiles, StringComparison.Ordinal)) return ProjectileViewController.Create(name, scene.Layers);
        return address.StartsWith(Effects, StringComparison.Ordinal) ? FxTemplates.Create(name, scene, RecordOf(entity)) : null;
    }

    static VFxData? RecordOf(IViewableEntity entity) => entity is FxEntity { hasFxDataId: true } fx ? VFxDataStorage.Instance.GetById(fx.fxDataId.Value) : null;
}
