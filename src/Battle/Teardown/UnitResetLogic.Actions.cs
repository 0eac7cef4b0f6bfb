namespace Tyrmoria.Battle;

public static partial class UnitResetLogic
{
    public static void DestroyCurrentAction(Contexts contexts, UnitEntity unit) => DoDestroyCurrentAction(contexts, unit);

    /// <summary>Ends what the unit is doing. A cast that is cut off still pays its cooldown.</summary>
    public static void DoDestroyCurrentAction(Contexts contexts, UnitEntity unit)
    {
        if (!unit.hasAction) return;
        if (contexts.action.GetEntityWithId(unit.action.Id) is { } action)
        {
            bool isCasting = action is { hasActionType: true, hasAbility: true, isCompleted: false, isDestroyed: false }
                && action.actionType.Value == ActionType.UnitCastAbility;
            if (isCasting && contexts.ability.GetEntityWithId(action.ability.Id) is { } ability) AbilityLogic.FinalizeAbilityApply(contexts, ability);
            action.isDestroyed = true;
        }
        unit.RemoveAction();
    }

    /// <summary>Who is falling goes on falling.</summary>
    static void DestroyNonDeathAction(Contexts contexts, UnitEntity unit)
    {
        if (!unit.hasAction) return;
        bool isDying = contexts.action.GetEntityWithId(unit.action.Id) is { hasActionType: true } action && action.actionType.Value == ActionType.UnitDeath;
        if (!isDying) DoDestroyCurrentAction(contexts, unit);
    }
}
