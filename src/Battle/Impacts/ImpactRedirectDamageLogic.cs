namespace Tyrmoria.Battle;

public static class ImpactRedirectDamageLogic
{
    /// <summary>The unit that the ability is aimed at takes the share; for that unit itself the caster does.</summary>
    public static void Apply(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact, AbilityEntity ability)
    {
        int? receiver = !impact.hasAbilityTarget ? null : impact.abilityTarget.UnitId == unit.id.Value ? ability.owner.UnitId : impact.abilityTarget.UnitId;
        // Whoever stands among those he guards would suffer each blow as two, and both sides would gain mana for each.
        if (receiver is not { } other || other == unit.id.Value)
        {
            impact.isDestroyed = true;
            return;
        }
        impact.AddRedirectDamage(other, ((AbilityImpactRedirectDamageData)impact.impactInfo.Data).m_DamagePercent.Value(ability.abilityInfo.Level));
        ImpactOverTimeLogic.Apply(contexts, unit, impact, ability);
    }
}
