namespace Tyrmoria.Battle;

/// <summary>What a unit stops doing when an impact holds it.</summary>
public static partial class UnitResetLogic
{
    /// <summary>A stun, fear, taunt or sleep interrupts whatever the unit was doing.</summary>
    public static void ResetOnProvokeImpacts(Contexts contexts, UnitEntity unit)
    {
        DoDestroyCurrentAction(contexts, unit);
        DoRemoveTriggeredAbilities(contexts, unit, true);
        unit.isAttackFindTarget = false;
        unit.isChangeState = false;
        StopMoving(unit);
    }

    /// <summary>A silence ends a cast, but not an attack.</summary>
    public static void ResetOnSilence(Contexts contexts, UnitEntity unit)
    {
        if (UnitLogic.IsCastingAbility(contexts, unit)) DoDestroyCurrentAction(contexts, unit);
        DoRemoveTriggeredAbilities(contexts, unit, true);
    }

    public static void RemoveShield(Contexts contexts, UnitEntity unit)
    {
        if (!unit.hasShield) return;
        if (contexts.abilityImpact.GetEntityWithId(unit.shield.ImpactId) is { } impact) impact.isDestroyed = true;
        unit.RemoveShield();
    }

    public static void ResetOnResurrect(UnitEntity unit)
    {
        unit.isCorpse = false;
        unit.isKilled = false;
        unit.isActive = false;
    }
}
