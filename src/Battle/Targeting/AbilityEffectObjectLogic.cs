namespace Tyrmoria.Battle;

/// <summary>Chooses the units that an effect acts on.</summary>
public static class AbilityEffectObjectLogic
{
    /// <summary>Null without a target; otherwise a list from the pool, which the caller must release.</summary>
    public static List<UnitEntity>? GetObjects(Contexts contexts, AbilityEntity ability, AbilityEffectData effectData, UnitEntity? target)
    {
        if (target is null) return null;
        List<UnitEntity> objects = contexts.meta.listPool.value.Units.Claim();
        if (effectData.m_Shape.m_Type == AbilityEffectShapeType.Point)
        {
            objects.Add(target);
            return objects;
        }
        if (contexts.unit.GetEntityWithId(ability.owner.UnitId) is not { } owner) return objects;

        GroupsComponent groups = contexts.meta.groups.value;
        switch (effectData.m_Object.m_Affiliation)
        {
            case AbilityEffectSubjectAffiliationType.Any:
                AbilityEffectObjectShapeLogic.ResolveObjects(contexts, groups.PlayerActiveUnits, objects, ability, owner, effectData, target);
                AbilityEffectObjectShapeLogic.ResolveObjects(contexts, groups.EnemyActiveUnits, objects, ability, owner, effectData, target);
                break;
            case AbilityEffectSubjectAffiliationType.Ally:
                AbilityEffectObjectShapeLogic.ResolveObjects(contexts, groups.ActiveUnits(owner.isSidePlayer), objects, ability, owner, effectData, target);
                break;
            case AbilityEffectSubjectAffiliationType.Enemy:
                AbilityEffectObjectShapeLogic.ResolveObjects(contexts, groups.ActiveUnits(!owner.isSidePlayer), objects, ability, owner, effectData, target);
                break;
        }
        ApplyPriorityToObjects(contexts, objects, ability, owner, effectData, target);
        return objects;
    }

    public static bool ResolveObject(Contexts contexts, UnitEntity unit, AbilityEntity ability, AbilityEffectSubjectData objectData)
    {
        int level = ability.abilityInfo.Level;
        return AbilityEffectLogic.CheckSubjectStatus(objectData.m_Status, unit, isTarget: false)
            && AbilityEffectLogic.CheckKind(objectData, unit)
            && IsMeant(unit.id.Value, ability, objectData.m_Condition)
            && AbilityEffectLogic.CheckConditionState(contexts, objectData, unit, level)
            && AbilityEffectLogic.CheckConditionRace(objectData.m_ConditionRaces, unit);
    }

    static bool IsMeant(int unitId, AbilityEntity ability, AbilityEffectSubjectConditionType condition) => condition switch
    {
        AbilityEffectSubjectConditionType.AnyUnit => true,
        AbilityEffectSubjectConditionType.Self => ability.owner.UnitId == unitId,
        AbilityEffectSubjectConditionType.CurrentTarget => ability.hasCurrentTarget && ability.currentTarget.UnitId == unitId,
        AbilityEffectSubjectConditionType.TriggeredUnit => ability.hasTriggeredUnit && ability.triggeredUnit.Id == unitId,
        AbilityEffectSubjectConditionType.NotTriggeredUnit => !ability.hasTriggeredUnit || ability.triggeredUnit.Id != unitId,
        _ => false
    };

    /// <summary>If there are too many units, the first ones by priority are kept. Otherwise they keep the order of the group.</summary>
    static void ApplyPriorityToObjects(
        Contexts contexts, List<UnitEntity> objects, AbilityEntity ability, UnitEntity owner, AbilityEffectData effectData, UnitEntity target)
    {
        int most = effectData.m_MaxObjects.Value(ability.abilityInfo.Level);
        if (most <= 0 || effectData.m_IsScalable || most >= objects.Count) return;
        Vector3D from = (effectData.m_Shape.m_Type == AbilityEffectShapeType.Rect ? owner : target).position.Value;
        new UnitPriority(contexts, effectData.m_Object.m_Priority, effectData.m_Object.m_PriorityModifier, from).Sort(objects);
        objects.RemoveRange(most, objects.Count - most);
    }
}
