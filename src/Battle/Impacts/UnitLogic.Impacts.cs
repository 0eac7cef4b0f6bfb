/*
 * Keeps a dictionary on each unit from the number of an impact type to a list of impact entity
 * ids, with both containers borrowed from shared pools. Adding claims them when needed. Removal
 * takes out the id, lets ImpactOverTimeLogic undo the effect, then returns an emptied list and an
 * emptied dictionary to their pools. A list got from a unit may therefore belong to someone else
 * after a removal. The remaining methods answer combat questions and keep a pooled invulnerability
 * state in the same manner.
 */
namespace Tyrmoria.Battle;

/// <summary>The lasting impacts on one unit, by their type. Types without impacts have no list, units without impacts no collection.</summary>
public static partial class UnitLogic
{
    /// <summary>
    /// Doesn't look for duplicates, so an id added twice is listed twice. RemoveImpactOverTime
    /// later finds the unit through the impact's own unit component, which isn't set here.
    /// </summary>
    public static void AddImpactOverTime(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact)
    {
        int type = (int)impact.impactInfo.Data.ImpactType;
        Dictionary<int, List<int>> impacts = unit.hasImpactsOverTime ? unit.impactsOverTime.Collection : contexts.meta.dictionaryPool.IntListInt.Claim();
        if (!impacts.TryGetValue(type, out List<int>? ofType)) impacts.Add(type, ofType = contexts.meta.listPool.value.Integers.Claim());
        ofType.Add(impact.id.Value);
        // Stored before OnAddedToUnit runs, so that the handler already finds the new impact on
        // the unit.
        unit.ReplaceImpactsOverTime(impacts);
        ImpactOverTimeLogic.OnAddedToUnit(contexts, unit, impact);
    }

    /// <summary>The impact that was made from the same record, if it is on the unit.</summary>
    public static AbilityImpactEntity? GetImpact(Contexts contexts, UnitEntity unit, AbilityImpactData data)
    {
        if (unit.GetImpactsOfType(data.ImpactType) is not { } ids) return null;
        // An id can outlive its entity, and an entity can be marked destroyed while still listed;
        // both are passed over.
        foreach (int id in ids)
            if (contexts.abilityImpact.GetEntityWithId(id) is { isDestroyed: false } impact && impact.impactInfo.Data.m_InternalId == data.m_InternalId)
                return impact;
        return null;
    }

    /// <summary>Removes an impact from its unit and undoes what it changed. Does nothing if the impact was removed before.</summary>
    public static void RemoveImpactOverTime(Contexts contexts, AbilityImpactEntity? impact)
    {
        if (impact is not { hasUnit: true } || contexts.unit.GetEntityWithId(impact.unit.Id) is not { } unit) return;
        AbilityImpactType type = impact.impactInfo.Data.ImpactType;
        // Taking out the id is also the test for a repeated call: the second time Remove returns
        // false and nothing is undone twice.
        if (unit.GetImpactsOfType(type) is not { } ids || !ids.Remove(impact.id.Value)) return;

        // At this point the id is gone, but its list is still in the collection, even if empty.
        ImpactOverTimeLogic.OnImpactRemoved(contexts, unit, impact);
        // With ids 4 and 9 listed, removing 4 runs only OnImpactRemoved; removing 9 also drops the
        // type and runs OnRemovedFromUnit.
        if (ids.Count == 0)
        {
            DropImpactType(contexts, unit, type, ids);
            ImpactOverTimeLogic.OnRemovedFromUnit(unit, type);
        }
        UpdateImpactsOverTime(contexts, unit);
    }

    /// <summary>Ends all impacts of a type at once.</summary>
    public static void DestroyImpacts(Contexts contexts, UnitEntity unit, AbilityImpactType type)
    {
        if (unit.GetImpactsOfType(type) is not { } ids) return;
        ListPool<int> pool = contexts.meta.listPool.value.Integers;
        // RemoveImpactOverTime shortens the list and may release it to the pool, so the loop needs
        // a copy.
        List<int> copy = pool.Claim();
        copy.AddRange(ids);
        foreach (int id in copy)
        {
            if (contexts.abilityImpact.GetEntityWithId(id) is not { } impact) continue;
            // Marked first, so that GetImpact no longer returns it while the removal is handled.
            impact.isDestroyed = true;
            RemoveImpactOverTime(contexts, impact);
        }
        pool.Release(copy);
    }

    /// <summary>Removes all other impacts of the same type. Nothing is undone or reported, because the new impact takes their place.</summary>
    public static void DestroyOtherImpacts(Contexts contexts, UnitEntity unit, AbilityImpactEntity current)
    {
        if (unit.GetImpactsOfType(current.impactInfo.Data.ImpactType) is not { } ids) return;
        // Runs backwards because RemoveAt shifts the later ids, which have been visited already.
        for (int i = ids.Count - 1; i >= 0; i--)
        {
            if (ids[i] == current.id.Value) continue;
            if (contexts.abilityImpact.GetEntityWithId(ids[i]) is { } other) other.isDestroyed = true;
            ids.RemoveAt(i);
        }
        // The list becomes empty only if the current impact hasn't been added to it yet.
        if (ids.Count == 0) DropImpactType(contexts, unit, current.impactInfo.Data.ImpactType, ids);
        UpdateImpactsOverTime(contexts, unit);
    }

    /// <summary>
    /// Leaves the component in place even if the collection is now empty, so UpdateImpactsOverTime
    /// must follow. The list must not be used afterwards.
    /// </summary>
    static void DropImpactType(Contexts contexts, UnitEntity unit, AbilityImpactType type, List<int> ids)
    {
        unit.impactsOverTime.Collection.Remove((int)type);
        contexts.meta.listPool.value.Integers.Release(ids);
    }

    /// <summary>
    /// Keeps the rule that a unit never holds an empty collection: it either stores the dictionary
    /// again or gives it back and removes the component.
    /// </summary>
    static void UpdateImpactsOverTime(Contexts contexts, UnitEntity unit)
    {
        Dictionary<int, List<int>> impacts = unit.impactsOverTime.Collection;
        if (impacts.Count > 0)
        {
            unit.ReplaceImpactsOverTime(impacts);
            return;
        }
        contexts.meta.dictionaryPool.IntListInt.Release(impacts);
        unit.RemoveImpactsOverTime();
    }

    /// <summary>The damage that a critical hit adds; 0 if the hit isn't critical.</summary>
    public static float CalculateCritValue(MetaContext meta, UnitEntity unit, float value) =>
        meta.services.value.Random.Chance(unit.crit.Chance) ? unit.crit.Value * value : 0;

    /// <summary>
    /// False as well when the action's entity no longer exists.
    /// </summary>
    public static bool IsCastingAbility(Contexts contexts, UnitEntity unit) =>
        unit.hasAction && contexts.action.GetEntityWithId(unit.action.Id) is { hasActionType: true, actionType.Value: ActionType.UnitCastAbility };

    public static void AddInvulnerability(Contexts contexts, UnitEntity unit, AbilityInvulnerabilityType type)
    {
        Invulnerability state = unit.hasInvulnerability ? unit.invulnerability.value : contexts.meta.pools.value.Invulnerability.Claim();
        state.Add(type);
        unit.ReplaceInvulnerability(state);
    }

    public static void RemoveInvulnerability(Contexts contexts, UnitEntity unit, AbilityInvulnerabilityType type)
    {
        if (!unit.hasInvulnerability) return;
        unit.invulnerability.value.Remove(type);
        // The component stays as long as another type still protects the unit.
        if (!unit.invulnerability.value.HasAny()) UnitResetLogic.RemoveInvulnerability(contexts, unit);
    }
}
