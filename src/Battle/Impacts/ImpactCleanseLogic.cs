namespace Tyrmoria.Battle;

public static class ImpactCleanseLogic
{
    public static void Apply(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact, AbilityEntity ability)
    {
        AbilityImpactCleanseData data = (AbilityImpactCleanseData)impact.impactInfo.Data;
        impact.isDestroyed = true;
        if (!contexts.meta.services.value.Random.Chance(data.m_Chance.Value(ability.abilityInfo.Level))) return;
        ApplyCleanse(contexts, unit, data.m_CleanseType);
        FxLogic.PlaySimpleFx(contexts, unit, data.m_ObjectFx);
    }

    public static void ApplyCleanse(Contexts contexts, UnitEntity unit, AbilityCleanseType type)
    {
        switch (type)
        {
            case AbilityCleanseType.AllEffects:
                ApplyAllPositive(contexts, unit);
                ApplyAllNegative(contexts, unit);
                break;
            case AbilityCleanseType.AllPositive: ApplyAllPositive(contexts, unit); break;
            case AbilityCleanseType.AllNegative: ApplyAllNegative(contexts, unit); break;
            case AbilityCleanseType.Shield: UnitResetLogic.RemoveShield(contexts, unit); break;
            default:
                if (ImpactOf(type) is { } impact) UnitLogic.DestroyImpacts(contexts, unit, impact);
                break;
        }
    }

    public static void ApplyAllPositive(Contexts contexts, UnitEntity unit)
    {
        UnitLogic.DestroyImpacts(contexts, unit, AbilityImpactType.Hot);
        UnitLogic.DestroyImpacts(contexts, unit, AbilityImpactType.Buff);
        UnitLogic.DestroyImpacts(contexts, unit, AbilityImpactType.RedirectDamage);
        UnitLogic.DestroyImpacts(contexts, unit, AbilityImpactType.CounterAttack);
        UnitLogic.DestroyImpacts(contexts, unit, AbilityImpactType.Block);
        UnitLogic.DestroyImpacts(contexts, unit, AbilityImpactType.Dodge);
        UnitResetLogic.RemoveShield(contexts, unit);
        UnitLogic.DestroyImpacts(contexts, unit, AbilityImpactType.Vampirism);
        UnitLogic.DestroyImpacts(contexts, unit, AbilityImpactType.Invulnerability);
    }

    public static void ApplyAllNegative(Contexts contexts, UnitEntity unit)
    {
        UnitLogic.DestroyImpacts(contexts, unit, AbilityImpactType.Dot);
        UnitLogic.DestroyImpacts(contexts, unit, AbilityImpactType.Debuff);
        UnitLogic.DestroyImpacts(contexts, unit, AbilityImpactType.Stun);
        UnitLogic.DestroyImpacts(contexts, unit, AbilityImpactType.Silence);
        UnitLogic.DestroyImpacts(contexts, unit, AbilityImpactType.Taunt);
        UnitLogic.DestroyImpacts(contexts, unit, AbilityImpactType.Sleep);
        UnitLogic.DestroyImpacts(contexts, unit, AbilityImpactType.Fear);
    }

    static AbilityImpactType? ImpactOf(AbilityCleanseType type) => type switch
    {
        AbilityCleanseType.Dot => AbilityImpactType.Dot,
        AbilityCleanseType.Hot => AbilityImpactType.Hot,
        AbilityCleanseType.Buff => AbilityImpactType.Buff,
        AbilityCleanseType.Debuff => AbilityImpactType.Debuff,
        AbilityCleanseType.Stun => AbilityImpactType.Stun,
        AbilityCleanseType.Silence => AbilityImpactType.Silence,
        AbilityCleanseType.RedirectDamage => AbilityImpactType.RedirectDamage,
        AbilityCleanseType.Taunt => AbilityImpactType.Taunt,
        AbilityCleanseType.CounterAttack => AbilityImpactType.CounterAttack,
        AbilityCleanseType.Sleep => AbilityImpactType.Sleep,
        AbilityCleanseType.Block => AbilityImpactType.Block,
        AbilityCleanseType.Dodge => AbilityImpactType.Dodge,
        AbilityCleanseType.Fear => AbilityImpactType.Fear,
        AbilityCleanseType.Vampirism => AbilityImpactType.Vampirism,
        AbilityCleanseType.Invulnerability => AbilityImpactType.Invulnerability,
        _ => null
    };
}
