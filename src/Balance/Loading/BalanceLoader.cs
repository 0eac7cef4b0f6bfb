using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>Reads a balance document. The start of the game takes the same steps one by one, with a frame between them.</summary>
public static class BalanceLoader
{
    /// <summary>Replaces the balance that was read before.</summary>
    public static void Load(JsonElement balance)
    {
        DataStorageManager.Instance.ResetAll();
        foreach (IDataStorage table in BalanceTables.InOrder) ReadTable(balance, table);
        ReadConfiguration(balance);
        ReadRules(balance);
    }

    public static void ReadTable(JsonElement balance, IDataStorage table) => table.Init(Member(balance, table.GetDeployName()));

    /// <summary>Reads the configuration, after all tables.</summary>
    public static void ReadConfiguration(JsonElement balance)
    {
        GameData.Instance.Init(Member(balance, "config"));
        GameProgressDataStorage.Instance.AddBuildingsMissions();
    }

    /// <summary>Reads the rule tables, after the configuration.</summary>
    public static void ReadRules(JsonElement balance)
    {
        FuseUnitsRulesConfig.Instance.Init(Member(balance, "fuse_units"));
        EquipmentRerollConfig.Instance.Init(Member(balance, "equipment_attributes_reroll"));
        IdleGrindRewardsConfig.Instance.Init(Member(balance, "mission_economic_zones"));
        UnitsDecomposeConfig.Instance.Init(Member(balance, "hero_decomposition"));
    }

    static JsonElement Member(JsonElement balance, string key) => balance.TryGetProperty(key, out JsonElement member) ? member : default;
}
