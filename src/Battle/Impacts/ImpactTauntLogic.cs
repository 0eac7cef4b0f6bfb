namespace Tyrmoria.Battle;

public static class ImpactTauntLogic
{
    public static void Apply(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact, AbilityEntity ability)
    {
        if (unit.HasStun() || unit.HasFear() || !impact.hasAbilityTarget)
        {
            impact.isDestroyed = true;
            return;
        }
        impact.AddTaunt(impact.abilityTarget.UnitId);
        ImpactOverTimeLogic.Apply(contexts, unit, impact, ability);
    }

    public static void OnAdded(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact)
    {
        UnitResetLogic.ResetOnProvokeImpacts(contexts, unit);
        UnitLogic.DestroyOtherImpacts(contexts, unit, impact);
        unit.ReplaceAttackTarget(impact.taunt.UnitId);
        UnitLogic.DestroyImpacts(contexts, unit, AbilityImpactType.Sleep);
    }
}
