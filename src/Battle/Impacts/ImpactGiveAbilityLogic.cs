/*
 * Grants a timed ability, or restarts the one that the same impact data gave before. The impact is
 * spent at once, because the given ability carries its own time, duration and source data.
 * TryUpdateDuration recognises it by the m_InternalId of that source.
 */
namespace Tyrmoria.Battle;

/// <summary>The unit has another ability for a while.</summary>
public static class ImpactGiveAbilityLogic
{
    public static void Apply(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact, AbilityEntity ability)
    {
        impact.isDestroyed = true;
        AbilityImpactGiveAbilityData data = (AbilityImpactGiveAbilityData)impact.impactInfo.Data;
        if (TryUpdateDuration(contexts, unit, data)) return;

        int level = ability.abilityInfo.Level;
        if (AbilityLogic.CreateAbility(contexts, unit, data.m_AbilityId, data.m_Level.Value(level), allowUltimate: false) is not { } given) return;
        given.AddSourceImpact(data);
        given.AddTime(0);
        given.AddDuration(data.m_Duration.Value(level));

        // A unit without abilities gets a list claimed from the pool; otherwise the unit's own
        // list grows in place and is then set again.
        List<int> abilities = unit.hasAbilities ? unit.abilities.List : contexts.meta.listPool.value.Integers.Claim();
        abilities.Add(given.id.Value);
        unit.ReplaceAbilities(abilities);
        FxLogic.PlaySimpleFx(contexts, unit, data.m_ObjectFx);
    }

    /// <summary>Whether the unit still has the ability from the same impact. If so, the time of the ability begins again.</summary>
    public static bool TryUpdateDuration(Contexts contexts, UnitEntity unit, AbilityImpactData impactData)
    {
        if (!unit.hasAbilities) return false;
        foreach (int id in unit.abilities.List)
        {
            if (contexts.ability.GetEntityWithId(id) is not { isDeactivated: false, isDestroyed: false, hasSourceImpact: true } given) continue;
            if (given.sourceImpact.Data.m_InternalId != impactData.m_InternalId) continue;
            // Ends the search, so that Apply creates a new ability in place of one that has run
            // out.
            if (!given.hasTime || given.isCompleted) return false;
            // Only the time restarts; the duration stays that of the first grant, even if the
            // level has changed since.
            given.ReplaceTime(0);
            return true;
        }
        return false;
    }
}
