/*
 * Picks a target from a list of enemies in two stages. GetTarget narrows the list to the preferred
 * role, if the unit has one and somebody fills it. Choose then takes the best by attribute, or a
 * random one if no attribute is set. The given list is only read, and the caller keeps it.
 */
namespace Tyrmoria.Battle;

/// <summary>Chooses one of the enemies by the unit's preference: first by their role, then by an attribute, or else at random.</summary>
public static class AttackModifierLogic
{
    public static UnitEntity? GetTarget(MetaContext meta, UnitEntity unit, List<UnitEntity> candidates)
    {
        // No candidate gives null and a single one is taken without a roll, so Choose below can
        // rely on a list that isn't empty.
        if (candidates.Count < 2) return candidates.Count == 0 ? null : candidates[0];
        AttackModifierAttributes attribute = unit.hasAttackModifier ? unit.attackModifier.Data.Attributes : AttackModifierAttributes.Any;
        // Without a preferred role the attribute is applied to all candidates, and no second list
        // is needed.
        if (!unit.hasAttackModifier || unit.attackModifier.Data.Class == AttackModifierClass.Any) return Choose(meta, unit, candidates, attribute);

        ListPool<UnitEntity> pool = meta.listPool.value.Units;
        List<UnitEntity> preferred = pool.Claim();
        BattleRole role = unit.attackModifier.Data.GetClassRole();
        foreach (UnitEntity candidate in candidates)
            if (candidate.unitInfo.Data.BattleRole == role) preferred.Add(candidate);
        // The role is a wish, not a condition. With five enemies of whom two have the role, the
        // attribute decides between those two; if nobody has it, between all five.
        UnitEntity target = Choose(meta, unit, preferred.Count > 0 ? preferred : candidates, attribute);
        pool.Release(preferred);
        return target;
    }

    /// <summary>If several candidates are equal, the first one is chosen.</summary>
    static UnitEntity Choose(MetaContext meta, UnitEntity unit, List<UnitEntity> candidates, AttackModifierAttributes attribute)
    {
        // The result is used as an index, so Range must leave out its upper bound.
        if (attribute == AttackModifierAttributes.Any) return candidates[meta.services.value.Random.Range(0, candidates.Count)];
        UnitEntity best = candidates[0];
        for (int i = 1; i < candidates.Count; i++)
            if (Compare(meta, unit, attribute, candidates[i], best) < 0) best = candidates[i];
        return best;
    }

    /// <summary>
    /// A result below 0 means that a is the better target, for the Max and the Min attributes
    /// alike. An attribute without a case gives 0, which leaves the first candidate chosen.
    /// </summary>
    static int Compare(MetaContext meta, UnitEntity unit, AttackModifierAttributes attribute, UnitEntity a, UnitEntity b) => attribute switch
    {
        AttackModifierAttributes.Farthest => UnitComparers.CompareFarthest(unit.position.Value, a, b, null),
        AttackModifierAttributes.Closest => UnitComparers.CompareNearest(unit.position.Value, a, b, null),
        AttackModifierAttributes.MaxHp => UnitComparers.CompareMaxFullHp(a, b),
        AttackModifierAttributes.MinHp => UnitComparers.CompareMinFullHp(a, b),
        AttackModifierAttributes.MaxAtk => UnitComparers.CompareMaxAtk(a, b),
        AttackModifierAttributes.MinAtk => UnitComparers.CompareMinAtk(a, b),
        AttackModifierAttributes.MaxDef => UnitComparers.CompareMaxDef(a, b),
        AttackModifierAttributes.MinDef => UnitComparers.CompareMinDef(a, b),
        AttackModifierAttributes.MaxDps => UnitComparers.CompareMaxDps(meta, a, b),
        AttackModifierAttributes.MinDps => UnitComparers.CompareMinDps(meta, a, b),
        AttackModifierAttributes.MaxEhp => UnitComparers.CompareMaxEhp(a, b),
        AttackModifierAttributes.MinEhp => UnitComparers.CompareMinEhp(a, b),
        _ => 0
    };
}
