namespace Tyrmoria.Battle;

public static class ImpactRedirectDamageLogic
{
    /// <summary>The unit that the ability is aimed at takes the share; for that unit itself the caster does.</summary>
    public static void Apply(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact, AbilityEntity ability)
    {
        if (!impact.hasAbilityTarget)
        {
            impact.isDestroyed = true;
            return;
        }
        int target = impact.abilityTarget.UnitId;
        AbilityImpactRedirectDamageData data = (AbilityImpactRedirectDamageData)impact.impactInfo.Data;
        impact.AddRedirectDamage(target == unit.id.Value ? ability.owner.UnitId : target, data.m_DamagePercent.Value(ability.abilityInfo.Level));
        ImpactOverTimeLogic.Apply(contexts, unit, impact, ability);
    }
}
