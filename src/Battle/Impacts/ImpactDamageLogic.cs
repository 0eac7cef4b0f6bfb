namespace Tyrmoria.Battle;

public static class ImpactDamageLogic
{
    public static void Apply(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact, AbilityEntity ability)
    {
        AbilityImpactDamageData data = (AbilityImpactDamageData)impact.impactInfo.Data;
        float damage = ImpactLogic.Scale(impact, ImpactLogic.CalculateAttributeValue(
            contexts, unit, data.m_AttributeSource, data.m_Attribute, ability, data.m_Value.Value(ability.abilityInfo.Level)));
        // The chance and strength of a critical hit are those of the unit that is hit: the numbers are tuned to it.
        float critical = UnitLogic.CalculateCritValue(contexts.meta, unit, damage);
        GameRequests.Damage(contexts, ability.owner.UnitId, unit.id.Value, damage + critical, critical > 0, DamageSource.Ability);
        FxLogic.PlaySimpleFx(contexts, unit, data.m_ObjectFx);
        impact.isDestroyed = true;
    }
}
