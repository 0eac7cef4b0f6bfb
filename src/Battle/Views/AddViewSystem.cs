/*
 * Reacts when a projectile, effect or sector gets an asset, has the view service load it and
 * attaches the view that comes back.
 */
namespace Tyrmoria.Battle;

/// <summary>Gives projectiles, effects and sectors their view. An entity whose template is missing stays invisible.</summary>
public sealed class AddViewSystem(Contexts contexts) : ReactiveSystem<IViewableEntity>(
    contexts.projectile.CreateCollector(ProjectileMatcher.Asset),
    contexts.fx.CreateCollector(FxMatcher.Asset),
    contexts.spawnSector.CreateCollector(SpawnSectorMatcher.Asset))
{
    protected override bool Filter(IViewableEntity entity) => entity is { hasAsset: true, hasView: false, isDestroyed: false };

    protected override void Execute(List<IViewableEntity> entities)
    {
        foreach (IViewableEntity entity in entities)
        {
            if (contexts.meta.services.value.View.LoadAsset(entity.asset.Path, entity) is { } view) entity.AddView(view);
            // The asset is used up even if nothing was loaded, so one assignment leads to one
            // attempt.
            entity.RemoveAsset();
        }
    }
}
