/*
 * Takes impacts off a unit by group. Apply handles a cleanse impact: a roll against the chance for
 * the ability's level decides whether ApplyCleanse runs. ApplyCleanse clears by nature for the
 * broad types, then by each kind's own Cleanse value, and both ways end in the TakeAway that
 * handles a single kind.
 */
namespace Tyrmoria.Battle;

public static class ImpactCleanseLogic
{
    public static void Apply(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact, AbilityEntity ability)
    {
        AbilityImpactCleanseData data = (AbilityImpactCleanseData)impact.impactInfo.Data;
        // Set before the roll, so a failed chance uses up the impact too.
        impact.isDestroyed = true;
        if (!contexts.meta.services.value.Random.Chance(data.m_Chance.Value(ability.abilityInfo.Level))) return;
        ApplyCleanse(contexts, unit, data.m_CleanseType);
        FxLogic.PlaySimpleFx(contexts, unit, data.m_ObjectFx);
    }

    public static void ApplyCleanse(Contexts contexts, UnitEntity unit, AbilityCleanseType type)
    {
        if (type is AbilityCleanseType.AllEffects or AbilityCleanseType.AllPositive) ApplyAllPositive(contexts, unit);
        if (type is AbilityCleanseType.AllEffects or AbilityCleanseType.AllNegative) ApplyAllNegative(contexts, unit);
        foreach (ImpactKind kind in ImpactKinds.Cleansed)
            if (kind.Cleanse == type) TakeAway(contexts, unit, kind);
    }

    public static void ApplyAllPositive(Contexts contexts, UnitEntity unit) => TakeAway(contexts, unit, ImpactNature.Good);
    public static void ApplyAllNegative(Contexts contexts, UnitEntity unit) => TakeAway(contexts, unit, ImpactNature.Bad);

    static void TakeAway(Contexts contexts, UnitEntity unit, ImpactNature nature)
    {
        foreach (ImpactKind kind in ImpactKinds.Cleansed)
            if (kind.Nature == nature) TakeAway(contexts, unit, kind);
    }

    static void TakeAway(Contexts contexts, UnitEntity unit, ImpactKind kind)
    {
        // A shield's health sits on the unit, and its impact may already be gone, so destroying
        // impacts by type wouldn't take it away.
        if (kind.Type == AbilityImpactType.Shield) UnitResetLogic.RemoveShield(contexts, unit);
        else UnitLogic.DestroyImpacts(contexts, unit, kind.Type);
    }
}
