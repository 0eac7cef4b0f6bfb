namespace Tyrmoria.Battle;

/// <summary>The hit and the end of a cast.</summary>
public static class UnitCastAbilityLogic
{
    public static void ResolveHit(Contexts contexts, ActionEntity action)
    {
        if (FindCaster(contexts, action) is null) return;
        if (contexts.ability.GetEntityWithId(action.ability.Id) is { isDeactivated: false, isDestroyed: false } ability)
            AbilityLogic.MoveToApplyState(contexts, ability);
    }

    public static void ResolveComplete(Contexts contexts, ActionEntity action)
    {
        if (FindCaster(contexts, action) is not { } unit) return;
        // A clip that never hits would leave the ability in its cast for good.
        if (!action.isHitCompleted) ResolveHit(contexts, action);
        unit.isChangeState = true;
    }

    static UnitEntity? FindCaster(Contexts contexts, ActionEntity action) =>
        contexts.unit.GetEntityWithId(action.unit.Id) is { isKilled: false } unit && unit.HasActionId(action.id.Value) ? unit : null;
}
