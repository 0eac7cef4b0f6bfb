/*
 * Walks from the abilities of the units on both sides through effects and impacts, and collects
 * the template path of each unit that can be summoned. Granted abilities and the abilities of
 * summoned units are followed in turn, so a summon's own summons are found too. The paths go into
 * the caller's set.
 */
namespace Tyrmoria.Battle;

/// <summary>Finds all units that could be summoned by the units on the field, and reads their animations.</summary>
public static class PreloadAssetsLogic
{
    public static void ParseSummons(Contexts contexts, HashSet<string> assets)
    {
        // Abilities can give one another, so each one is looked at only once.
        HashSet<AbilityData> seen = [];
        foreach (UnitEntity unit in contexts.meta.groups.value.PlayerUnits) Parse(unit);
        foreach (UnitEntity unit in contexts.meta.groups.value.EnemyUnits) Parse(unit);

        void Parse(UnitEntity unit)
        {
            if (!unit.hasAbilities) return;
            foreach (int id in unit.abilities.List)
                if (contexts.ability.GetEntityWithId(id) is { } ability) ParseAbility(contexts.meta, ability.abilityInfo.Data, assets, seen);
        }
    }

    static void ParseAbility(MetaContext meta, AbilityData? ability, HashSet<string> assets, HashSet<AbilityData> seen)
    {
        // Add returns false for an ability already seen, which ends the recursion when two
        // abilities give each other.
        if (ability is null || !seen.Add(ability)) return;
        ConfigComponent config = meta.config.value;
        foreach (AbilityEffectData effect in ability.Effects)
            foreach (AbilityImpactData impact in effect.m_Impacts)
            {
                if (impact is AbilityImpactGiveAbilityData gift) ParseAbility(meta, config.Abilities.GetById(gift.m_AbilityId), assets, seen);
                if (impact is not AbilityImpactSummonData summon || config.Units.GetById(summon.m_UnitId) is not { } unit) continue;
                // The result is ignored on purpose: the call makes the table remember the clips,
                // so UnitSpawnSystem later gets them without reading them again.
                config.Animations.Get(meta.services.value.Game, unit);
                if (!assets.Add(unit.GetTemplateAssetPath())) continue;
                foreach (string id in unit.Abilities) ParseAbility(meta, config.Abilities.GetById(id), assets, seen);
            }
    }
}
