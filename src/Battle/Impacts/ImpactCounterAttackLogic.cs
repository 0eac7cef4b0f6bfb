/*
 * Lets a unit that was hit strike back, once for each counterattack impact whose ability still
 * exists. TryCounterAttack collects these pairs, and Strike turns each into a damage request and
 * two effects. An attacker that is already dead gets no strike.
 */
namespace Tyrmoria.Battle;

public static class ImpactCounterAttackLogic
{
    /// <summary>Called when the unit was hit: each counterattack impact on it strikes back at the attacker.</summary>
    public static void TryCounterAttack(Contexts contexts, UnitEntity unit, UnitEntity target)
    {
        if (unit.GetImpactsOfType(AbilityImpactType.CounterAttack) is not { } ids || !target.IsAlive()) return;
        foreach (int id in ids)
            if (contexts.abilityImpact.GetEntityWithId(id) is { } impact && contexts.ability.GetEntityWithId(impact.ability.Id) is { } ability)
                Strike(contexts, unit, target, (AbilityImpactCounterAttackData)impact.impactInfo.Data, ability);
    }

    static void Strike(Contexts contexts, UnitEntity unit, UnitEntity target, AbilityImpactCounterAttackData data, AbilityEntity ability)
    {
        // AttributeSource.Object takes the attribute from the struck unit itself, not from the
        // ability's owner: a value of 0.5 and an attribute of 80 give 40. An inactive unit gives
        // 0.
        float damage = ImpactLogic.CalculateAttributeValue(
            contexts, unit, AttributeSource.Object, data.m_Attribute, ability, data.m_Value.Value(ability.abilityInfo.Level));
        float critical = UnitLogic.CalculateCritValue(contexts.meta, unit, damage);
        GameRequests.Damage(contexts, unit.id.Value, target.id.Value, damage + critical, critical > 0, DamageSource.Attack);
        UnitData record = unit.unitInfo.Data;
        FxLogic.PlaySimpleFx(contexts, target, unit.isRanged ? record.RangeHitFxId : record.MeleeHitFxId);
        FxLogic.PlaySimpleFx(contexts, unit, FxConstants.CounterAttack);
    }
}
