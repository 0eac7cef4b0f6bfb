namespace Tyrmoria.Battle;

/// <summary>Destroys effects that are completed or marked as destroyed.</summary>
public sealed class FxDestroySystem(Contexts contexts) : ReactiveSystem<FxEntity>(contexts.fx.CreateCollector(FxMatcher.Destroyed, FxMatcher.Completed))
{
    protected override bool Filter(FxEntity fx) => fx.isDestroyed || fx.isCompleted;

    protected override void Execute(List<FxEntity> effects)
    {
        foreach (FxEntity fx in effects)
        {
            if (fx.hasView) fx.view.Value.OnEntityDestroy();
            if (fx.hasTargetUnit && contexts.unit.GetEntityWithId(fx.targetUnit.Id) is { hasFxList: true } unit) RemoveFromUnit(fx, unit);
            fx.Destroy();
        }
    }

    void RemoveFromUnit(FxEntity fx, UnitEntity unit)
    {
        List<int> list = unit.fxList.Value;
        if (!list.Remove(fx.id.Value)) return;
        if (list.Count > 0)
        {
            unit.ReplaceFxList(list);
            return;
        }
        contexts.meta.listPool.value.Integers.Release(list);
        unit.RemoveFxList();
    }
}
