namespace Tyrmoria.Battle;

/// <summary>Finds whom the units on the field could summon.</summary>
public static class PreloadAssetsLogic
{
    public static void ParseSummons(Contexts contexts, HashSet<string> assets)
    {
        // Abilities can give one another, so each is looked at once.
        HashSet<AbilityData> seen = [];
        foreach (UnitEntity unit in contexts.meta.groups.value.PlayerUnits) Parse(unit);
        foreach (UnitEntity unit in contexts.meta.groups.value.EnemyUnits) Parse(unit);

        void Parse(UnitEntity unit)
        {
            if (!unit.hasAbilities) return;
            foreach (int id in unit.abilities.List)
                if (contexts.ability.GetEntityWithId(id) is { } ability) ParseAbility(contexts.meta.config.value, ability.abilityInfo.Data, assets, seen);
        }
    }

    static void ParseAbility(ConfigComponent config, AbilityData? ability, HashSet<string> assets, HashSet<AbilityData> seen)
    {
        if (ability is null || !seen.Add(ability)) return;
        foreach (AbilityEffectData effect in ability.Effects)
            foreach (AbilityImpactData impact in effect.m_Impacts)
            {
                if (impact is AbilityImpactGiveAbilityData gift) ParseAbility(config, config.Abilities.GetById(gift.m_AbilityId), assets, seen);
                if (impact is not AbilityImpactSummonData summon || config.Units.GetById(summon.m_UnitId) is not { } unit) continue;
                if (!assets.Add(unit.GetTemplateAssetPath())) continue;
                foreach (string id in unit.Abilities) ParseAbility(config, config.Abilities.GetById(id), assets, seen);
            }
    }
}
