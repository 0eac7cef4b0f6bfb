namespace Tyrmoria.Battle;

/// <summary>Applies each new impact by the rules of its type.</summary>
public static class AbilityImpactLogic
{
    /// <summary>The highest possible chance to put a status on an enemy.</summary>
    const float MostStatusChance = 0.85f;

    /// <summary>Whether a status takes hold: accuracy against fortitude. Allies do not resist.</summary>
    public static bool IsStatusValid(Contexts contexts, AbilityImpactData impactData, UnitEntity? unit, UnitEntity? owner)
    {
        if (unit is null || owner is null) return false;
        if (UnitLogic.AreAlly(unit, owner) || !impactData.HasStatus()) return true;
        return contexts.meta.services.value.Random.Chance(Math.Min(owner.accuracy.Value - unit.fort.Value, MostStatusChance));
    }

    public static void Apply(Contexts contexts, AbilityImpactEntity impact)
    {
        AbilityImpactType type = impact.impactInfo.Data.ImpactType;
        UnitEntity? unit = contexts.unit.GetEntityWithId(impact.unit.Id);
        bool canBeDead = type is AbilityImpactType.Summon or AbilityImpactType.Resurrect;
        if (unit is null || (!canBeDead && !unit.IsAlive()) || contexts.ability.GetEntityWithId(impact.ability.Id) is not { } ability)
        {
            impact.isDestroyed = true;
            return;
        }

        switch (type)
        {
            case AbilityImpactType.Heal: ImpactHealLogic.Apply(contexts, unit, impact, ability); break;
            case AbilityImpactType.Damage: ImpactDamageLogic.Apply(contexts, unit, impact, ability); break;
            case AbilityImpactType.Shield: ImpactShieldLogic.Apply(contexts, unit, impact, ability); break;
            case AbilityImpactType.Cleanse: ImpactCleanseLogic.Apply(contexts, unit, impact, ability); break;
            case AbilityImpactType.Fear: ImpactFearLogic.Apply(contexts, unit, impact, ability); break;
            case AbilityImpactType.Taunt: ImpactTauntLogic.Apply(contexts, unit, impact, ability); break;
            case AbilityImpactType.Sleep: ImpactSleepLogic.Apply(contexts, unit, impact, ability); break;
            case AbilityImpactType.RedirectDamage: ImpactRedirectDamageLogic.Apply(contexts, unit, impact, ability); break;
            case AbilityImpactType.Summon: ImpactSummonLogic.Apply(contexts, unit, impact, ability); break;
            case AbilityImpactType.Resurrect: ImpactResurrectLogic.Apply(contexts, unit, impact, ability); break;
            case AbilityImpactType.GiveAbility: ImpactGiveAbilityLogic.Apply(contexts, unit, impact, ability); break;
            case AbilityImpactType.Charge: ImpactChargeLogic.Apply(contexts, unit, impact, ability); break;
            default: ImpactOverTimeLogic.Apply(contexts, unit, impact, ability); break;
        }
    }

    /// <summary>Applies one tick of healing or damage over time. If the ability no longer exists, the tick has no source and therefore no effect.</summary>
    public static void ApplyAttributes(Contexts contexts, AbilityImpactEntity impact)
    {
        if (contexts.ability.GetEntityWithId(impact.ability.Id) is not { } ability) return;
        if (impact.hasHeal)
            GameRequests.Heal(contexts, ability.owner.UnitId, impact.unit.Id, impact.heal.Value);
        else if (impact.hasDamage)
            GameRequests.Damage(contexts, ability.owner.UnitId, impact.unit.Id, impact.damage.Value, impact.damage.Critical, impact.damage.Source);
    }
}
