/*
 * Turns a heal impact into one heal request from the ability's owner to the unit: 0.2 of an
 * attribute of 500 is 100, and a scale factor of 0.5 leaves 50.
 */
namespace Tyrmoria.Battle;

public static class ImpactHealLogic
{
    public static void Apply(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact, AbilityEntity ability)
    {
        AbilityImpactHealData data = (AbilityImpactHealData)impact.impactInfo.Data;
        float heal = ImpactLogic.CalculateAttributeValue(
            contexts, unit, data.m_AttributeSource, data.m_Attribute, ability, data.m_Value.Value(ability.abilityInfo.Level));
        GameRequests.Heal(contexts, ability.owner.UnitId, unit.id.Value, ImpactLogic.Scale(impact, heal));
        FxLogic.PlaySimpleFx(contexts, unit, data.m_ObjectFx);
        impact.isDestroyed = true;
    }
}
