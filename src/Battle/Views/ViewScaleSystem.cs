/*
 * Copies a changed scale of a unit, projectile or effect to its view, and passes over entities
 * that have no view when it runs.
 */
namespace Tyrmoria.Battle;

public sealed class ViewScaleSystem(Contexts contexts) : ReactiveSystem<IViewScaleEntity>(
    contexts.unit.CreateCollector(UnitMatcher.Scale),
    contexts.projectile.CreateCollector(ProjectileMatcher.Scale),
    contexts.fx.CreateCollector(FxMatcher.Scale))
{
    protected override bool Filter(IViewScaleEntity entity) => entity is { hasScale: true, hasView: true };

    protected override void Execute(List<IViewScaleEntity> entities)
    {
        foreach (IViewScaleEntity entity in entities) entity.view.Value.Scale = entity.scale.Value;
    }
}
