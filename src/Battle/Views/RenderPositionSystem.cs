/*
 * Copies a changed position of a unit, projectile, effect or sector to its view.
 */
namespace Tyrmoria.Battle;

public sealed class RenderPositionSystem(Contexts contexts) : ReactiveSystem<IRenderPositionEntity>(
    contexts.unit.CreateCollector(UnitMatcher.Position),
    contexts.projectile.CreateCollector(ProjectileMatcher.Position),
    contexts.fx.CreateCollector(FxMatcher.Position),
    contexts.spawnSector.CreateCollector(SpawnSectorMatcher.Position))
{
    /// <summary>
    /// A position collected while the entity has no view is dropped, and a view added later doesn't
    /// trigger this system.
    /// </summary>
    protected override bool Filter(IRenderPositionEntity entity) => entity is { hasPosition: true, hasView: true };

    protected override void Execute(List<IRenderPositionEntity> entities)
    {
        foreach (IRenderPositionEntity entity in entities) entity.view.Value.Position = entity.position.Value;
    }
}
