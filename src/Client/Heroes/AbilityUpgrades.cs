namespace Tyrmoria.Client;

/// <summary>What an ability has to do with the hero that has it.</summary>
public static class AbilityUpgrades
{
    extension(AbilityInfo ability)
    {
        public void UpdateMaxLevel(UnitInfo unit)
        {
            if (unit.GetData() is { } data) ability.MaxLevel = GameData.Instance.Global.GetUnitAbilityMaxLevel(unit.Rank, data.Rarity);
        }

        /// <summary>Takes the level that a reply tells, when it speaks of this ability.</summary>
        public void UpdateState(JsonObject told)
        {
            if (told.GetInt("type") == (int)ability.m_Data.AbilityType) ability.m_Level = told.GetInt("level", 1);
        }

        public bool CanUpgrade(UnitInfo unit) => !ability.IsMaxLevel() && unit.m_IsAvalable && HasResourceFor(unit, ability.m_Level);
    }

    /// <summary>The player has a second hero of the kind, or some scrolls that serve this level.</summary>
    internal static bool HasResourceFor(UnitInfo unit, int level)
    {
        if (PlayerProfile.Instance.HasHeroWithSameReferenceId(unit)) return true;
        foreach (AbilityUpgradeConditions condition in GameData.Instance.Global.AbilityUpgradeConditions)
            if (condition.Serves(level) && PlayerProfile.Instance.Inventory.GetMaterial(condition.m_MaterialId) is not null) return true;
        return false;
    }
}
