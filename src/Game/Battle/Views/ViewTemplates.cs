using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Creates the view for an address of the balance: "Prefabs/Fx/…", "Prefabs/Projectiles/…", a place of the line-up.</summary>
static class ViewTemplates
{
    const string SpawnSector = "Prefabs/Battle/SpawnSector", Effects = "Prefabs/Fx/", Projectiles = "Prefabs/Projectiles/";

    /// <summary>Returns null for an unknown address.</summary>
    public static EntityView? Create(string address, IViewableEntity entity, BattleViewController scene)
    {
        if (address == SpawnSector) return SpawnSectorViewController.Create(scene.Layers);
        string name = Assets.Addresses.NameOf(address);
        if (address.StartsWith(Projectiles, StringComparison.Ordinal)) return ProjectileViewController.Create(name, scene.Layers);
        return address.StartsWith(Effects, StringComparison.Ordinal) ? FxTemplates.Create(name, scene, RecordOf(entity)) : null;
    }

    static VFxData? RecordOf(IViewableEntity entity) => entity is FxEntity { hasFxDataId: true } fx ? VFxDataStorage.Instance.GetById(fx.fxDataId.Value) : null;
}
