namespace Tyrmoria.Battle;

/// <summary>Destroys the entities that have nothing to release.</summary>
public sealed class DestroySystem(Contexts contexts) : ReactiveSystem<IDestroyableEntity>(
    contexts.game.CreateCollector(GameMatcher.Destroyed),
    contexts.action.CreateCollector(ActionMatcher.Destroyed),
    contexts.spawn.CreateCollector(SpawnMatcher.Destroyed))
{
    protected override bool Filter(IDestroyableEntity entity) => entity.isDestroyed;

    protected override void Execute(List<IDestroyableEntity> entities)
    {
        foreach (IDestroyableEntity entity in entities) ((Entity)entity).Destroy();
    }
}
