namespace Tyrmoria.Battle;

/// <summary>Chooses the one unit that an effect is aimed at.</summary>
public static class AbilityEffectTargetLogic
{
    public static UnitEntity? GetTarget(Contexts contexts, AbilityEntity ability, AbilityEffectData effectData)
    {
        if (contexts.unit.GetEntityWithId(ability.owner.UnitId) is not { } owner) return null;
        UnitEntity? triggered = ability.hasTriggeredUnit ? contexts.unit.GetEntityWithId(ability.triggeredUnit.Id) : null;
        AbilityEffectSubjectData subject = effectData.m_Target;
        int level = ability.abilityInfo.Level;
        if (subject.m_Condition == AbilityEffectSubjectConditionType.AnyUnit) return ChooseAny(contexts, owner, triggered, subject, level);

        UnitEntity? named = subject.m_Condition switch
        {
            AbilityEffectSubjectConditionType.Self => owner,
            AbilityEffectSubjectConditionType.CurrentTarget when ability.hasCurrentTarget => contexts.unit.GetEntityWithId(ability.currentTarget.UnitId),
            AbilityEffectSubjectConditionType.TriggeredUnit => triggered,
            _ => null
        };
        return ResolveTarget(contexts, named, owner, triggered, subject, level) ? named : null;
    }

    static UnitEntity? ChooseAny(Contexts contexts, UnitEntity owner, UnitEntity? triggered, AbilityEffectSubjectData subject, int level)
    {
        ListPool<UnitEntity> pool = contexts.meta.listPool.value.Units;
        List<UnitEntity> targets = pool.Claim();
        GroupsComponent groups = contexts.meta.groups.value;
        switch (subject.m_Affiliation)
        {
            case AbilityEffectSubjectAffiliationType.Any:
                ResolveTargetsToList(contexts, groups.EnemyActiveUnits, targets, owner, triggered, subject, level);
                ResolveTargetsToList(contexts, groups.PlayerActiveUnits, targets, owner, triggered, subject, level);
                break;
            case AbilityEffectSubjectAffiliationType.Ally:
                ResolveTargetsToList(contexts, groups.ActiveUnits(owner.isSidePlayer), targets, owner, triggered, subject, level);
                break;
            case AbilityEffectSubjectAffiliationType.Enemy:
                ResolveTargetsToList(contexts, groups.ActiveUnits(!owner.isSidePlayer), targets, owner, triggered, subject, level);
                break;
        }
        UnitEntity? target = GetPriorityTarget(contexts, targets, owner, subject);
        pool.Release(targets);
        return target;
    }

    public static void ResolveTargetsToList(Contexts contexts, Group<UnitEntity> units, List<UnitEntity> result,
        UnitEntity owner, UnitEntity? triggeredUnit, AbilityEffectSubjectData targetData, int abilityLevel)
    {
        foreach (UnitEntity unit in units)
            if (ResolveTarget(contexts, unit, owner, triggeredUnit, targetData, abilityLevel)) result.Add(unit);
    }

    public static bool ResolveTarget(
        Contexts contexts, UnitEntity? target, UnitEntity owner, UnitEntity? triggeredUnit, AbilityEffectSubjectData targetData, int abilityLevel) =>
        target is not null
        && (targetData.m_Condition != AbilityEffectSubjectConditionType.NotTriggeredUnit || target != triggeredUnit)
        && AbilityEffectLogic.CheckKind(targetData, target)
        && AbilityEffectLogic.CheckAffiliation(targetData.m_Affiliation, target, owner)
        && AbilityEffectLogic.CheckSubjectStatus(targetData.m_Status, target, isTarget: true)
        && AbilityEffectLogic.CheckConditionState(contexts, targetData, target, abilityLevel)
        && AbilityEffectLogic.CheckConditionRace(targetData.m_ConditionRaces, target);

    /// <summary>Orders the list and returns its first.</summary>
    public static UnitEntity? GetPriorityTarget(Contexts contexts, List<UnitEntity> targets, UnitEntity owner, AbilityEffectSubjectData targetData)
    {
        if (targets.Count == 0) return null;
        new UnitPriority(contexts, targetData.m_Priority, targetData.m_PriorityModifier, owner.position.Value).Sort(targets);
        return targets[0];
    }
}
