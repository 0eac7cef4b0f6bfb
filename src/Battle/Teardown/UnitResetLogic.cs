namespace Tyrmoria.Battle;

/// <summary>
/// What a unit loses when it dies, casts, changes the stage or goes for good. The steps that these have in common
/// stand in the files beside this one.
/// </summary>
public static partial class UnitResetLogic
{
    /// <summary>The unit goes: everything that belongs to it goes too.</summary>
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

    /// <summary>The unit has died. It keeps its own abilities for the case that somebody brings it back.</summary>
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

    /// <summary>The fight is over. Health, mana and the unit's own abilities stay.</summary>
    public static void ResetOnStageOver(Contexts contexts, UnitEntity unit)
    {
        AbilityEntity? cutShort = GiveBackUltimate(contexts, unit);
        DestroyNonDeathAction(contexts, unit);
        // The end of its action counts as a use, after which it would have to cool down.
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

    /// <summary>The unit goes on to the next stage.</summary>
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

    /// <summary>The unit stops whatever it does and casts.</summary>
    public static void ResetForAbilityCast(Contexts contexts, UnitEntity unit)
    {
        DoDestroyCurrentAction(contexts, unit);
        unit.isAttackFindTarget = false;
        unit.isChangeState = false;
        StopMoving(unit);
    }

    /// <summary>It neither walks, nor has it a target or an attacker to answer.</summary>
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
