namespace Tyrmoria.Battle;

/// <summary>Applies an ability when its effect hits.</summary>
public sealed class FxHitSystem(Contexts contexts) : ReactiveSystem<FxEntity>(contexts.fx.CreateCollector(FxMatcher.HitCompleted))
{
    protected override bool Filter(FxEntity fx) => fx is { isHitCompleted: true, isDestroyed: false };

    protected override void Execute(List<FxEntity> effects)
    {
        foreach (FxEntity fx in effects) Hit(contexts, fx);
    }

    public static void Hit(Contexts contexts, FxEntity fx)
    {
        if (fx.hasAbility && contexts.ability.GetEntityWithId(fx.ability.Id) is { isDestroyed: false, isDeactivated: false } ability)
            ability.ReplaceAbilityState(AbilityState.Apply);
    }
}
