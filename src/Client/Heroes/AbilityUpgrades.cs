namespace Tyrmoria.Client;

/// <summary>Upgrades of a hero's abilities.</summary>
public static class AbilityUpgrades
{
    extension(AbilityInfo ability)
    {
        public void UpdateMaxLevel(UnitInfo unit)
        {
            if (unit.GetData() is { } data) ability.MaxLevel = GameData.Instance.Global.GetUnitAbilityMaxLevel(unit.Rank, data.Rarity);
        }

        /// <summary>Takes over the level from a reply, if the reply is about this ability.</summary>
        public void UpdateState(JsonObject told)
        {
            if (told.GetInt("type") == (int)ability.m_Data.AbilityType) ability.m_Level = told.GetInt("level", 1);
        }

        public bool CanUpgrade(UnitInfo unit) => !ability.IsMaxLevel() && unit.m_IsAvalable && HasResourceFor(unit, ability.m_Level);
    }

    /// <summary>The player has a second hero of the same kind, or scrolls that can raise an ability of this level.</summary>
    internal static bool HasResourceFor(UnitInfo unit, int level)
    {
        if (PlayerProfile.Instance.HasHeroWithSameReferenceId(unit)) return true;
        foreach (AbilityUpgradeConditions condition in GameData.Instance.Global.AbilityUpgradeConditions)
            if (condition.Serves(level) && PlayerProfile.Instance.Inventory.GetMaterial(condition.m_MaterialId) is not null) return true;
        return false;
    }
}
