namespace Tyrmoria.Battle;

public static class ImpactTauntLogic
{
    public static void Apply(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact, AbilityEntity ability)
    {
        // A target that has died meanwhile can't be attacked: the unit would stand there and wait for it.
        bool canBeAttacked = impact.hasAbilityTarget && contexts.unit.GetEntityWithId(impact.abilityTarget.UnitId).IsAlive();
        if (unit.HasStun() || unit.HasFear() || !canBeAttacked)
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

    /// <summary>The unit keeps its target. If it has lost the target during the taunt, it now chooses another one.</summary>
    public static void OnRemoved(UnitEntity unit)
    {
        if (!unit.hasAttackTarget) unit.isAttackFindTarget = true;
    }
}
