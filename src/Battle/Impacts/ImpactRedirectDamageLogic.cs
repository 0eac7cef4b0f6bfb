namespace Tyrmoria.Battle;

public static class ImpactRedirectDamageLogic
{
    /// <summary>The target of the ability takes the share of the damage. For the target itself, the caster takes it.</summary>
    public static void Apply(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact, AbilityEntity ability)
    {
        int? receiver = !impact.hasAbilityTarget ? null : impact.abilityTarget.UnitId == unit.id.Value ? ability.owner.UnitId : impact.abilityTarget.UnitId;
        // A unit can't protect itself: it would suffer each blow as two, and both sides would gain mana for each of them.
        if (receiver is not { } other || other == unit.id.Value)
        {
            impact.isDestroyed = true;
            return;
        }
        impact.AddRedirectDamage(other, ((AbilityImpactRedirectDamageData)impact.impactInfo.Data).m_DamagePercent.Value(ability.abilityInfo.Level));
        ImpactOverTimeLogic.Apply(contexts, unit, impact, ability);
    }
}
