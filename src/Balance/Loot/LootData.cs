/*
 * Reads a loot from JSON and answers questions about its contents. Init fills the two entry lists
 * first, because FindType then reads them to set LootType and m_SingleMaterial. IsEquipmentLoot
 * and GetItemsCount rely on that type, so they mean something only after Init. The entries keep
 * ids rather than records, and the material or item is looked up when it is needed.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A weighted list of items or of materials, one of which is given.</summary>
public sealed partial class LootData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public string? Name { get; private set; }
    public LootItemEquipmentData[] m_Equipment { get; private set; } = [];
    public LootItemMaterialData[] m_Materials { get; private set; } = [];
    public LootItemType LootType { get; private set; }

    /// <summary>Represents the whole loot if it contains only one kind of material.</summary>
    public MaterialData? m_SingleMaterial { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Name = json.TextOrNone("name");
        m_Equipment = json.Objects("equipments", static element => new LootItemEquipmentData(element));
        m_Materials = json.Objects("materials", static element => new LootItemMaterialData(element));
        (LootType, m_SingleMaterial) = FindType();
        return true;
    }

    public bool IsEquipmentLoot() => LootType is LootItemType.OnlyWeapons or LootItemType.OnlyEquipment;

    /// <summary>
    /// Compares ids without looking the material up; false for an equipment loot, whose material
    /// list is empty.
    /// </summary>
    public bool HasMaterial(string? materialId)
    {
        foreach (LootItemMaterialData entry in m_Materials)
            if (entry.m_MaterialId == materialId) return true;
        return false;
    }

    /// <summary>
    /// Also set for souls of several units, where it is the soul of the best quality; null for
    /// equipment and for the Unknown type.
    /// </summary>
    public MaterialData? GetSingleMaterialData() => m_SingleMaterial;

    /// <summary>The average number of pieces that the loot gives; 0 for equipment.</summary>
    public int GetItemsCount()
    {
        if (IsEquipmentLoot()) return 0;
        float pieces = 0, weights = 0;
        foreach (LootItemMaterialData entry in m_Materials)
        {
            pieces += entry.m_Weight * entry.m_Quantity;
            weights += entry.m_Weight;
        }
        // Without materials, or without any weight, there is nothing to divide by.
        if (weights <= 0) return 0;
        float ratio = pieces / weights;
        // Quantities 5 and 2 with weights 1 and 3 average 11 / 4 = 2.75 and give 2. An average of
        // 0.25 gives 1, so a small chance isn't rounded down to nothing.
        return (int)(ratio < 1 ? MathF.Ceiling(ratio) : MathF.Floor(ratio));
    }
}

public sealed class LootItemEquipmentData(JsonElement json)
{
    public readonly string? m_EquipmentId = json.TextOrNone("equipment_id");
    public readonly float m_Weight = json.GetFloat("weight");
}

public sealed class LootItemMaterialData(JsonElement json)
{
    public readonly string? m_MaterialId = json.TextOrNone("material_id");
    public readonly float m_Weight = json.GetFloat("weight");
    public readonly int m_Quantity = json.GetInt("quantity");
}

public sealed class LootsDataStorage() : BaseDataStorage<LootData, LootsDataStorage>("loots");
