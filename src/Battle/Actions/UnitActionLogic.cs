/*
 * Ends the idle, death, victory, resurrection and summoning actions of units; ActionCompleteSystem
 * calls the method that fits the type. Each looks up the unit by the id in the action and does
 * nothing if it is gone. Then it usually clears the unit's current action and sets the marks that
 * lead to its next step.
 */
namespace Tyrmoria.Battle;

/// <summary>What a unit does when one of its actions has ended.</summary>
public static class UnitActionLogic
{
    public static void ResolveIdleFindTargetComplete(Contexts contexts, ActionEntity action)
    {
        // An action that the unit has since replaced has another id, and must not clear the newer
        // one.
        if (Performer(contexts, action) is not { } unit || !unit.IsAlive() || !unit.HasActionId(action.id.Value)) return;
        unit.RemoveAction();
        unit.isAttackFindTarget = true;
    }

    /// <summary>Summoned units disappear. The others stay as corpses, which some abilities need.</summary>
    public static void ResolveDeathComplete(Contexts contexts, ActionEntity action)
    {
        if (Performer(contexts, action) is not { } unit) return;
        if (unit.hasSummon)
        {
            unit.isDestroyed = true;
            unit.isActive = false;
            return;
        }
        // The unit may have no current action by now, and there must be one to remove.
        if (unit.hasAction) unit.RemoveAction();
        unit.isCorpse = true;
        // The corpse mark is set before this call, so the triggered abilities already find a
        // corpse.
        AbilityTriggerLogic.TriggerUnitCorpse(contexts, unit);
    }

    public static void ResolveVictoryComplete(Contexts contexts, ActionEntity action)
    {
        if (Performer(contexts, action) is not { } unit) return;
        if (unit.hasAction) unit.RemoveAction();
        unit.ReplaceAnimation(UnitAnimationName.Idle);
    }

    public static void ResolveResurrectComplete(Contexts contexts, ActionEntity action)
    {
        if (Performer(contexts, action) is not { } unit || !unit.HasActionId(action.id.Value)) return;
        unit.RemoveAction();
        UnitLogic.OnResurrect(contexts, unit);
    }

    public static void ResolveSummonComplete(Contexts contexts, ActionEntity action)
    {
        if (Performer(contexts, action) is not { } unit || !unit.HasActionId(action.id.Value)) return;
        unit.RemoveAction();
        UnitLogic.OnSummon(contexts, unit);
    }

    /// <summary>
    /// An action without a unit and an id without an entity both give null, so one check is enough
    /// for the callers.
    /// </summary>
    static UnitEntity? Performer(Contexts contexts, ActionEntity action) => action.hasUnit ? contexts.unit.GetEntityWithId(action.unit.Id) : null;
}
