namespace Tyrmoria.Battle;

/// <summary>The tests by which an ability chooses units.</summary>
public static class AbilityEffectLogic
{
    public static bool CheckSubjectType(AbilityEffectSubjectType type, UnitEntity unit)
    {
        UnitKind kind = unit.unitInfo.Data.DefaultUnitKind;
        return type switch
        {
            AbilityEffectSubjectType.AnyUnit => true,
            AbilityEffectSubjectType.Hero => kind == UnitKind.Hero,
            AbilityEffectSubjectType.Mob => kind == UnitKind.CommonEnemy,
            AbilityEffectSubjectType.Boss => kind is UnitKind.BossEnemy or UnitKind.BigBoss,
            AbilityEffectSubjectType.BossOrHero => kind is UnitKind.Hero or UnitKind.BossEnemy or UnitKind.BigBoss,
            AbilityEffectSubjectType.BigBoss => kind == UnitKind.BigBoss,
            AbilityEffectSubjectType.NonBigBoss => kind != UnitKind.BigBoss,
            _ => false
        };
    }

    /// <summary>If the subject has an order of kinds, only the kinds in it count.</summary>
    internal static bool CheckKind(AbilityEffectSubjectData subject, UnitEntity unit) =>
        subject.m_PriorityModifier?.Contains(unit.unitInfo.Data.DefaultUnitKind) ?? CheckSubjectType(subject.m_Type, unit);

    /// <summary>A target may still be falling, an object may not.</summary>
    public static bool CheckSubjectStatus(AbilityEffectSubjectStatusType status, UnitEntity unit, bool isTarget)
    {
        if (!unit.isActive) return false;
        return status switch
        {
            AbilityEffectSubjectStatusType.Alive => unit.IsAlive(),
            AbilityEffectSubjectStatusType.Dead => unit.isCorpse,
            AbilityEffectSubjectStatusType.Any => unit.IsAlive() || unit.isCorpse || (isTarget && unit.isKilled),
            _ => false
        };
    }

    public static bool CheckAffiliation(AbilityEffectSubjectAffiliationType type, UnitEntity from, UnitEntity to) => type switch
    {
        AbilityEffectSubjectAffiliationType.Ally => UnitLogic.AreAlly(from, to),
        AbilityEffectSubjectAffiliationType.Enemy => !UnitLogic.AreAlly(from, to),
        AbilityEffectSubjectAffiliationType.Any => true,
        _ => false
    };

    public static bool CheckConditionRace(UnitRace[] races, UnitEntity unit) =>
        races.Length == 0 || Array.IndexOf(races, unit.unitInfo.Data.Race) >= 0;

    /// <summary>Every state that the subject names must hold.</summary>
    public static bool CheckConditionState(Contexts contexts, AbilityEffectSubjectData subject, UnitEntity unit, int abilityLevel)
    {
        foreach (AbilityConditionState state in subject.m_ConditionStates)
            if (!IsInState(contexts, state, subject, unit, abilityLevel)) return false;
        return true;
    }

    static bool IsInState(Contexts contexts, AbilityConditionState state, AbilityEffectSubjectData subject, UnitEntity unit, int level) => state switch
    {
        AbilityConditionState.NotFullHp => unit.health.Value < unit.maxHealth.Value,
        AbilityConditionState.HpBelow => unit.health.Value / unit.maxHealth.Value <= subject.m_ConditionValue.Value(level),
        AbilityConditionState.Buff => HasConditionAttributeImpact(contexts, unit, AbilityImpactType.Buff, subject.m_BuffCondition),
        AbilityConditionState.Debuff => HasConditionAttributeImpact(contexts, unit, AbilityImpactType.Debuff, subject.m_DebuffCondition),
        AbilityConditionState.Summon => unit.hasSummon,
        AbilityConditionState.Shield => unit.hasShield,
        _ => ImpactKinds.Of(state) is not { } kind || unit.HasImpactsOfType(kind.Type)
    };

    /// <summary>Whether the unit has a buff or debuff of this attribute.</summary>
    public static bool HasConditionAttributeImpact(
        Contexts contexts, UnitEntity unit, AbilityImpactType type, AbilityEffectBuffAttribute conditionAttribute)
    {
        if (unit.GetImpactsOfType(type) is not { } impacts) return false;
        if (conditionAttribute == AbilityEffectBuffAttribute.Any) return true;
        foreach (int id in impacts)
            if (contexts.abilityImpact.GetEntityWithId(id) is { hasAttributeBonus: true } impact
                && impact.attributeBonus.Attribute == AttributeOf(conditionAttribute)) return true;
        return false;
    }

    /// <summary>Null for health: no condition tests a buff of it.</summary>
    static AttributeType? AttributeOf(AbilityEffectBuffAttribute attribute) => attribute switch
    {
        AbilityEffectBuffAttribute.Atk => AttributeType.Atk,
        AbilityEffectBuffAttribute.Def => AttributeType.Def,
        AbilityEffectBuffAttribute.Acc => AttributeType.Acc,
        AbilityEffectBuffAttribute.Fort => AttributeType.Fort,
        AbilityEffectBuffAttribute.CritChance => AttributeType.CritChance,
        AbilityEffectBuffAttribute.CritMult => AttributeType.CritMult,
        AbilityEffectBuffAttribute.AttackSpeed => AttributeType.As,
        AbilityEffectBuffAttribute.MoveSpeed => AttributeType.Ms,
        _ => null
    };
}
