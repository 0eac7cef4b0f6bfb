namespace Tyrmoria.Battle;

/// <summary>Removes the sectors when the army is arranged.</summary>
public sealed class TacticsCompleteSystem(Contexts contexts)
    : ReactiveSystem<SpawnSectorEntity>(contexts.spawnSector.CreateCollector(SpawnSectorMatcher.ClearSectors))
{
    protected override bool Filter(SpawnSectorEntity entity) => entity.isClearSectors;

    protected override void Execute(List<SpawnSectorEntity> entities)
    {
        foreach (SpawnSectorEntity sector in contexts.spawnSector.GetEntities([]))
            if (sector.hasView)
            {
                sector.view.Value.OnEntityDestroy();
                sector.RemoveView();
            }
        contexts.spawnSector.DestroyAllEntities();
    }
}
