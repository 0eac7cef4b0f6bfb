namespace Tyrmoria.Battle;

public static class ImpactSleepLogic
{
    public static void Apply(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact, AbilityEntity ability)
    {
        if (unit.HasStun())
        {
            impact.isDestroyed = true;
            return;
        }
        unit.ReplaceAnimation(UnitAnimationName.Idle);
        ImpactOverTimeLogic.Apply(contexts, unit, impact, ability);
    }

    public static void OnAdded(Contexts contexts, UnitEntity unit)
    {
        UnitResetLogic.ResetOnProvokeImpacts(contexts, unit);
        UnitLogic.DestroyImpacts(contexts, unit, AbilityImpactType.Taunt);
        UnitLogic.DestroyImpacts(contexts, unit, AbilityImpactType.Fear);
    }
}
