namespace Tyrmoria.Battle;

public sealed class AbilityImpactApplySystem(Contexts contexts)
    : ReactiveSystem<AbilityImpactEntity>(contexts.abilityImpact.CreateCollector(AbilityImpactMatcher.ImpactInfo))
{
    protected override bool Filter(AbilityImpactEntity impact) => impact is { hasImpactInfo: true, hasAbility: true, hasUnit: true };

    protected override void Execute(List<AbilityImpactEntity> impacts)
    {
        foreach (AbilityImpactEntity impact in impacts) AbilityImpactLogic.Apply(contexts, impact);
    }
}
