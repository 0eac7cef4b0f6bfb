namespace Tyrmoria.Battle;

/// <summary>
/// What a unit loses when it dies, casts, changes the stage or is destroyed. The steps that these have in common are in the files beside this one.
/// </summary>
public static partial class UnitResetLogic
{
    /// <summary>Called when the unit is destroyed: removes everything that belongs to it.</summary>
    public static void ResetForDestroy(Contexts contexts, UnitEntity unit)
    {
        DoDestroyCurrentAction(contexts, unit);
        RemoveTriggerHpChanged(contexts, unit);
        DoRemoveTriggeredAbilities(contexts, unit, false);
        DestroyAbilities(contexts, unit);
        RemoveFxList(contexts, unit);
        RemoveShield(contexts, unit);
        DestroyImpacts(contexts, unit);
        RemoveInvulnerability(contexts, unit);
        DestroyTexts(contexts, unit);
    }

    /// <summary>Called when the unit has died. It keeps its own abilities in case it is resurrected.</summary>
    public static void ResetOnKill(Contexts contexts, UnitEntity unit)
    {
        DoDestroyCurrentAction(contexts, unit);
        UnitLogic.DeactivateAbilities(contexts, unit);
        MarkImpactsAsDestroyed(contexts, unit);
        RemoveShield(contexts, unit);
        RemoveTriggerHpChanged(contexts, unit);
        DoRemoveTriggeredAbilities(contexts, unit, false);
        RemoveInvulnerability(contexts, unit);
        DestroyTempAbilities(contexts, unit);
        unit.isAttackFindTarget = false;
        unit.isChangeState = false;
        unit.ReplaceMana(0);
        StopMoving(unit);
        ForgetAttacks(unit);
    }

    /// <summary>Called when the fight of a stage is over. Health, mana and the unit's own abilities stay.</summary>
    public static void ResetOnStageOver(Contexts contexts, UnitEntity unit)
    {
        AbilityEntity? cutShort = GiveBackUltimate(contexts, unit);
        DestroyNonDeathAction(contexts, unit);
        // The end of the action has counted as a use of the ultimate and started its cooldown.
        if (cutShort is { hasCooldown: true }) cutShort.RemoveCooldown();
        UnitLogic.DeactivateAbilities(contexts, unit);
        if (unit.hasMove) unit.RemoveMove();
        unit.isAttackFindTarget = false;
        unit.isChangeState = false;
        MarkImpactsAsDestroyed(contexts, unit);
        RemoveShield(contexts, unit);
        DoRemoveTriggeredAbilities(contexts, unit, false);
        DestroyTempAbilities(contexts, unit);
    }

    /// <summary>Called when the unit goes on to the next stage.</summary>
    public static void ResetOnStageClear(Contexts contexts, UnitEntity unit)
    {
        ClearAbilitiesCastState(contexts, unit);
        DoDestroyCurrentAction(contexts, unit);
        unit.isAttackFindTarget = false;
        unit.shouldAttackTargetInLine = false;
        unit.isChangeState = false;
        RemoveFxList(contexts, unit);
        DestroyImpacts(contexts, unit);
        StopMoving(unit);
        RemoveShield(contexts, unit);
        ForgetAttacks(unit);
        DoRemoveTriggeredAbilities(contexts, unit, false);
        RemoveInvulnerability(contexts, unit);
    }

    /// <summary>Stops whatever the unit is doing, so that it can cast.</summary>
    public static void ResetForAbilityCast(Contexts contexts, UnitEntity unit)
    {
        DoDestroyCurrentAction(contexts, unit);
        unit.isAttackFindTarget = false;
        unit.isChangeState = false;
        StopMoving(unit);
    }

    /// <summary>Removes the unit's movement, its target and the attacker to whom it would reply.</summary>
    static void StopMoving(UnitEntity unit)
    {
        if (unit.hasMove) unit.RemoveMove();
        if (unit.hasAttackMoveToTarget) unit.RemoveAttackMoveToTarget();
        if (unit.hasAttackMoveToTargetOffset) unit.RemoveAttackMoveToTargetOffset();
        if (unit.hasAttackTarget) unit.RemoveAttackTarget();
        if (unit.hasReceivedMeleeAttack) unit.RemoveReceivedMeleeAttack();
    }

    static void ForgetAttacks(UnitEntity unit)
    {
        if (unit.hasTriggerAttacksGivenState) unit.RemoveTriggerAttacksGivenState();
        if (unit.hasTriggerAttacksReceivedState) unit.RemoveTriggerAttacksReceivedState();
        if (unit.hasLastDamage) unit.RemoveLastDamage();
    }
}
