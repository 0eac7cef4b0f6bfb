namespace Tyrmoria.Battle;

/// <summary>
/// Which units come first when more of them qualify than an ability reaches: first by the order of
/// kinds, if there is one, then by the priority. Units that are equal in both keep their order.
/// </summary>
readonly struct UnitPriority(
    Contexts contexts, AbilityEffectSubjectPriorityType priority, AbilityPriorityModifierData? modifier, Vector3D from = default) : IComparer<UnitEntity>
{
    public int Compare(UnitEntity? a, UnitEntity? b)
    {
        int order = modifier?.Compare(a!.unitInfo.Data.DefaultUnitKind, b!.unitInfo.Data.DefaultUnitKind) ?? 0;
        return order != 0 ? order : ByPriority(a!, b!);
    }

    int ByPriority(UnitEntity a, UnitEntity b) => priority switch
    {
        AbilityEffectSubjectPriorityType.Nearest => UnitComparers.CompareNearest(from, a, b),
        AbilityEffectSubjectPriorityType.Farthest => UnitComparers.CompareFarthest(from, a, b),
        AbilityEffectSubjectPriorityType.MinFullHp => UnitComparers.CompareMinFullHp(a, b),
        AbilityEffectSubjectPriorityType.MaxFullHp => UnitComparers.CompareMaxFullHp(a, b),
        AbilityEffectSubjectPriorityType.MinHp => UnitComparers.CompareMinHpPercent(a, b),
        AbilityEffectSubjectPriorityType.MaxHp => UnitComparers.CompareMaxHpPercent(a, b),
        AbilityEffectSubjectPriorityType.MinPower => UnitComparers.CompareMinPower(contexts, a, b),
        AbilityEffectSubjectPriorityType.MaxPower => UnitComparers.CompareMaxPower(contexts, a, b),
        AbilityEffectSubjectPriorityType.MinDps => UnitComparers.CompareMinDps(contexts.meta, a, b),
        AbilityEffectSubjectPriorityType.MaxDps => UnitComparers.CompareMaxDps(contexts.meta, a, b),
        AbilityEffectSubjectPriorityType.MinAcc => UnitComparers.CompareMinAcc(a, b),
        AbilityEffectSubjectPriorityType.MaxAcc => UnitComparers.CompareMaxAcc(a, b),
        AbilityEffectSubjectPriorityType.MinDef => UnitComparers.CompareMinDef(a, b),
        AbilityEffectSubjectPriorityType.MaxDef => UnitComparers.CompareMaxDef(a, b),
        AbilityEffectSubjectPriorityType.MinFort => UnitComparers.CompareMinFort(a, b),
        AbilityEffectSubjectPriorityType.MaxFort => UnitComparers.CompareMaxFort(a, b),
        AbilityEffectSubjectPriorityType.MinCrit => UnitComparers.CompareMinCritChance(a, b),
        AbilityEffectSubjectPriorityType.MaxCrit => UnitComparers.CompareMaxCritChance(a, b),
        AbilityEffectSubjectPriorityType.MinAs => UnitComparers.CompareMinAttackSpeed(a, b),
        AbilityEffectSubjectPriorityType.MaxAs => UnitComparers.CompareMaxAttackSpeed(a, b),
        AbilityEffectSubjectPriorityType.MinMultPower => UnitComparers.CompareMinMultPower(contexts, a, b),
        AbilityEffectSubjectPriorityType.MaxMultPower => UnitComparers.CompareMaxMultPower(contexts, a, b),
        _ => 0
    };

    /// <summary>Sorts a list of candidates. For a random choice it is shuffled first.</summary>
    public void Sort(List<UnitEntity> units)
    {
        if (priority == AbilityEffectSubjectPriorityType.Random)
        {
            Utils.ShuffleList(units, contexts.meta.services.value.Random);
            if (modifier is null) return;
        }
        if (priority > AbilityEffectSubjectPriorityType.MaxMultPower) return;
        UnitComparers.Sort(units, this);
    }
}
