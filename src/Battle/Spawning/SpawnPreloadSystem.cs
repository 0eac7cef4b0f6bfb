namespace Tyrmoria.Battle;

/// <summary>Loads a unit's assets before the unit is created. A fight doesn't wait for assets: a unit without them is left out.</summary>
public sealed class SpawnPreloadSystem(Contexts contexts) : ReactiveSystem<SpawnEntity>(contexts.spawn.CreateCollector(SpawnMatcher.UnitPreset))
{
    protected override bool Filter(SpawnEntity spawn) => spawn is { hasUnitPreset: true, isPreloaded: false };

    protected override void Execute(List<SpawnEntity> spawns)
    {
        IViewService view = contexts.meta.services.value.View;
        foreach (SpawnEntity spawn in spawns)
        {
            if (contexts.meta.config.value.Units.GetById(spawn.unitPreset.DataId) is not { } data)
            {
                Log.Warning($"A battle asks for the unknown unit '{spawn.unitPreset.DataId}'");
                spawn.isDestroyed = true;
            }
            else if (contexts.gameState.state.Value != BattleState.StageInProgress) view.PreloadUnit(spawn, data);
            else if (view.IsUnitPreloaded(data)) spawn.isPreloaded = true;
            else spawn.isDestroyed = true;
        }
    }
}
