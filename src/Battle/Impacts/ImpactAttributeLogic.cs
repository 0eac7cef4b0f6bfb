namespace Tyrmoria.Battle;

/// <summary>Buffs and debuffs. The impact stores the sum of what it added, so that exactly this is removed again.</summary>
public static class ImpactAttributeLogic
{
    public static void ChangeAttribute(Contexts contexts, AbilityImpactEntity impact, AbilityImpactAttributeData data, AbilityEntity ability, UnitEntity unit)
    {
        float bonus = data.m_Value.Value(ability.abilityInfo.Level);
        bool isMana = data.m_Attribute == AttributeType.Mana;
        if (!isMana) bonus = ImpactLogic.CalculateAttributeValue(contexts, unit, data.m_AttributeSource, data.m_Attribute, ability, bonus);

        if (impact.hasAttributeBonus) impact.ReplaceAttributeBonus(impact.attributeBonus.Attribute, impact.attributeBonus.Bonus + bonus);
        else impact.AddAttributeBonus(data.m_Attribute, bonus);

        // A mana buff changes no attribute: it increases each gain of mana instead.
        if (!isMana) ChangeUnitAttribute(unit, data.m_Attribute, SignAttributeValue(data.m_Attribute, bonus, data.ImpactType));
    }

    public static void RestoreUnitAttribute(UnitEntity unit, AbilityImpactEntity impact)
    {
        AbilityImpactType type = impact.impactInfo.Data.ImpactType;
        if (!impact.hasAttributeBonus || type is not (AbilityImpactType.Buff or AbilityImpactType.Debuff)) return;
        AttributeType attribute = impact.attributeBonus.Attribute;
        if (attribute != AttributeType.Mana)
            ChangeUnitAttribute(unit, attribute, -SignAttributeValue(attribute, impact.attributeBonus.Bonus, type));
    }

    /// <summary>A buff adds and a debuff subtracts. For the time of an attack it is the other way round.</summary>
    public static float SignAttributeValue(AttributeType attribute, float value, AbilityImpactType impactType) => attribute switch
    {
        AttributeType.Hp => value,
        AttributeType.As => impactType == AbilityImpactType.Buff ? -value : value,
        _ => impactType == AbilityImpactType.Buff ? value : -value
    };

    /// <summary>A buff of health changes nothing: it only counts as a buff.</summary>
    public static void ChangeUnitAttribute(UnitEntity unit, AttributeType attribute, float value)
    {
        switch (attribute)
        {
            case AttributeType.Atk: unit.ReplaceAttackDamage(unit.attackDamage.Value + value); break;
            case AttributeType.Def: unit.ReplaceDef(unit.def.Value + value); break;
            case AttributeType.Acc: unit.ReplaceAccuracy(unit.accuracy.Value + value); break;
            case AttributeType.Fort: unit.ReplaceFort(unit.fort.Value + value); break;
            case AttributeType.CritChance: unit.ReplaceCrit(unit.crit.Chance + value, unit.crit.Value); break;
            case AttributeType.CritMult: unit.ReplaceCrit(unit.crit.Chance, unit.crit.Value + value); break;
            case AttributeType.As: unit.ReplaceAttackSpeed(unit.attackSpeed.Value + value); break;
            case AttributeType.Ms: unit.ReplaceMoveSpeed(unit.moveSpeed.Value + value); break;
        }
    }
}
