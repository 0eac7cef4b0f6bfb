namespace Tyrmoria.Battle;

public static class ImpactSleepLogic
{
    public static void Apply(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact, AbilityEntity ability)
    {
        // A unit can't fall asleep through its own cast: the cast would end, and its mana would be lost.
        bool isOwnCast = ability.owner.UnitId == unit.id.Value && UnitLogic.IsCastingAbility(contexts, unit);
        if (isOwnCast || unit.HasStun())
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
