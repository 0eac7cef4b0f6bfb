namespace Tyrmoria.Battle;

public sealed class AbilityImpactDestroySystem(Contexts contexts)
    : DestroyedSystem<AbilityImpactEntity>(contexts, contexts.abilityImpact, AbilityImpactMatcher.Destroyed)
{
    protected override void Release(AbilityImpactEntity impact)
    {
        UnitLogic.RemoveImpactOverTime(Contexts, impact);
        if (impact.hasFxId && Contexts.fx.GetEntityWithId(impact.fxId.Value) is { isStopped: false, isDestroyed: false } fx) ReleaseFx(fx);
    }

    /// <summary>Impacts of one kind share an effect. It fades with the last of them.</summary>
    void ReleaseFx(FxEntity fx)
    {
        int references = fx.hasReferences ? fx.references.Count : 0;
        if (references != 1)
        {
            fx.ReplaceReferences(references - 1);
            return;
        }
        fx.isStopped = true;
        fx.ReplaceTime(0);
        fx.ReplaceDuration(Contexts.meta.config.value.Fx.GetById(fx.fxDataId.Value)?.Duration ?? 0);
        fx.RemoveReferences();
    }
}
