/*
 * Begins a stun: the unit is reset and stands idle, and the fear, taunt and sleep that a stun
 * excludes are destroyed.
 */
namespace Tyrmoria.Battle;

public static class ImpactStunLogic
{
    public static void OnAdded(Contexts contexts, UnitEntity unit)
    {
        UnitResetLogic.ResetOnProvokeImpacts(contexts, unit);
        unit.ReplaceAnimation(UnitAnimationName.Idle);
        UnitLogic.DestroyImpacts(contexts, unit, AbilityImpactType.Fear);
        UnitLogic.DestroyImpacts(contexts, unit, AbilityImpactType.Taunt);
        UnitLogic.DestroyImpacts(contexts, unit, AbilityImpactType.Sleep);
    }
}
