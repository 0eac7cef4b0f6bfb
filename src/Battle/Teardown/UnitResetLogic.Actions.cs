namespace Tyrmoria.Battle;

public static partial class UnitResetLogic
{
    public static void DestroyCurrentAction(Contexts contexts, UnitEntity unit) => DoDestroyCurrentAction(contexts, unit);

    /// <summary>Ends what the unit is doing. An interrupted cast still starts its cooldown.</summary>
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

    /// <summary>Ends the unit's action unless the unit is dying: then it goes on falling.</summary>
    static void DestroyNonDeathAction(Contexts contexts, UnitEntity unit)
    {
        if (!unit.hasAction) return;
        bool isDying = contexts.action.GetEntityWithId(unit.action.Id) is { hasActionType: true } action && action.actionType.Value == ActionType.UnitDeath;
        if (!isDying) DoDestroyCurrentAction(contexts, unit);
    }
}
