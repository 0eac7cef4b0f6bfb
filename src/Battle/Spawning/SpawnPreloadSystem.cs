namespace Tyrmoria.Battle;

/// <summary>Sees to it that a unit's assets are there before the unit is. Nobody waits for them in a fight.</summary>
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
