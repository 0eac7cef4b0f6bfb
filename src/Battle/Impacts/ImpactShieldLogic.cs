namespace Tyrmoria.Battle;

public static class ImpactShieldLogic
{
    const int NoImpact = -1;

    /// <summary>A second shield adds its health to the first one, which keeps its effect.</summary>
    public static void Apply(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact, AbilityEntity ability)
    {
        float hp = CalculateHp(contexts, unit, (AbilityImpactShieldData)impact.impactInfo.Data, ability);
        if (hp > 0 && !unit.hasShield)
        {
            ImpactOverTimeLogic.PlayFx(contexts, unit, impact);
            unit.AddShield(hp, impact.hasFxId ? impact.id.Value : NoImpact);
            // The impact lives on as the holder of the shield's effect, until the shield is gone.
            if (impact.hasFxId) return;
        }
        else if (hp > 0)
        {
            unit.ReplaceShield(unit.shield.Hp + hp, unit.shield.ImpactId);
        }
        impact.isDestroyed = true;
    }

    static float CalculateHp(Contexts contexts, UnitEntity unit, AbilityImpactShieldData data, AbilityEntity ability)
    {
        float value = data.m_Value.Value(ability.abilityInfo.Level);
        return data.m_ShieldType switch
        {
            AbilityShieldType.Direct => value,
            AbilityShieldType.PercentMaxHpCaster => value * (contexts.unit.GetEntityWithId(ability.owner.UnitId)?.maxHealth.Value ?? 0),
            AbilityShieldType.PercentMaxHpObject => value * unit.maxHealth.Value,
            _ => 0
        };
    }
}
