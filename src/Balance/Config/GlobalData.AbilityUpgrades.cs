using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A material that raises an ability.</summary>
public sealed class AbilityUpgradeConditions(JsonElement json)
{
    public readonly string m_MaterialId = json.TextOrEmpty("material_id");
    public readonly int m_MaterialRequiredAmount = json.GetInt("material_amount", 0);
    public readonly int m_MinimumLevel = json.GetInt("level_from");

    /// <summary>It serves abilities below this level.</summary>
    public readonly int m_MaximumLevel = json.GetInt("level_to");

    public readonly int m_Price = json.GetInt("gold");

    public bool Serves(int level) => level < m_MaximumLevel;
}

public sealed partial class GlobalData
{
    public AbilityUpgradeConditions[] AbilityUpgradeConditions { get; private set; } = [];

    /// <summary>Gold for raising an ability with a copy of the same hero.</summary>
    public int AbilityUpgradePriceWithHero { get; private set; }

    public int GetAbilityUpgradePriceWithMaterial(string? materialId) => UpgradeWith(materialId)?.m_Price ?? 0;

    public int GetAbilityUpgradeRequiredMaterialAmount(string? materialId) => UpgradeWith(materialId)?.m_MaterialRequiredAmount ?? 0;

    /// <summary>The first rule for a scroll; null for other materials.</summary>
    public AbilityUpgradeConditions? UpgradeWith(string? materialId)
    {
        foreach (AbilityUpgradeConditions condition in AbilityUpgradeConditions)
            if (condition.m_MaterialId == materialId) return condition;
        return null;
    }

    void ReadAbilityUpgrades(JsonElement json)
    {
        AbilityUpgradeConditions = json.Objects("upgrade_conditions", static element => new AbilityUpgradeConditions(element));
        AbilityUpgradePriceWithHero = json.GetInt("unit_ability_fuse_gold");
    }
}
