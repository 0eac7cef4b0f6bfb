/*
 * Derives what players see of a loot from its two lists: the type, the icon, the lowest quality
 * and the chances. FindType runs once, at the end of Init, and its result is the type that
 * GetLootIconPath later switches on; the other results are worked out anew on each call. Records
 * are looked up by id in the equipment and material storages, so both must be read before a loot
 * is. Material and HoldsOnlyWeapons throw on an unknown id, whereas GetLootLowestQuality skips it.
 */
namespace Tyrmoria.Balance;

/// <summary>How a loot is shown before it is given.</summary>
public sealed partial class LootData
{
    /// <summary>The lowest quality that it can give; Legendary when it gives nothing.</summary>
    public ItemQuality GetLootLowestQuality()
    {
        // Starts at BossT2 so that an entry with a lower quality replaces it; an empty loot starts
        // at Legendary and keeps it.
        ItemQuality lowest = m_Equipment.Length + m_Materials.Length > 0 ? ItemQuality.BossT2 : ItemQuality.Legendary;
        foreach (LootItemMaterialData entry in m_Materials)
            if (MaterialsDataStorage.Instance.GetById(entry.m_MaterialId) is { } material && material.Quality < lowest)
                lowest = material.Quality;
        foreach (LootItemEquipmentData entry in m_Equipment)
            if (EquipmentDataStorage.Instance.GetById(entry.m_EquipmentId) is { } item && item.Quality < lowest) lowest = item.Quality;
        return lowest;
    }

    /// <summary>Whether the loot gives one of several things, although a single picture stands for all of them.</summary>
    public bool IsMixed => m_Equipment.Length > 0 || Array.Exists(m_Materials, entry => entry.m_MaterialId != m_Materials[0].m_MaterialId);

    /// <summary>Everything that the loot may give, the likeliest first.</summary>
    public IEnumerable<(string Name, float Share)> GetChances()
    {
        (string Name, float Weight)[] entries =
        [
            .. m_Equipment.Select(static entry => (Localization.Get(EquipmentDataStorage.Instance.GetById(entry.m_EquipmentId)?.Name ?? ""), entry.m_Weight)),
            .. m_Materials.Select(static entry => (Material(entry).GetFullName(), entry.m_Weight)),
        ];
        float whole = entries.Sum(static entry => entry.Weight);
        // Weights 1 and 3 give shares 0.25 and 0.75. The sort is stable, so entries of equal
        // weight keep their order, equipment before materials.
        return entries.OrderByDescending(static entry => entry.Weight).Select(entry => (entry.Name, entry.Weight / whole));
    }

    /// <summary>
    /// The material that the loot gives most often. Its icon is shown: the best one may
    /// come once in a hundred times, and players would take its icon for a promise.
    /// </summary>
    MaterialData? Likeliest => m_Materials.Length == 0 ? null : Material(m_Materials.MaxBy(static entry => entry.m_Weight)!);

    /// <summary>
    /// A single soul can use m_SingleMaterial, since its entries share one unit and souls show the
    /// icon of their unit.
    /// </summary>
    public string? GetLootIconPath() => LootType switch
    {
        LootItemType.OnlySouls => "Art/icon/Loot/random/random_soul_icon",
        LootItemType.OnlyWeapons => RandomItemIcon("weapon"),
        LootItemType.OnlyEquipment => RandomItemIcon("equipment"),
        LootItemType.SingleMaterial => Likeliest?.GetIconPath(),
        LootItemType.SingleSoul => m_SingleMaterial?.GetIconPath(),
        _ => null
    };

    string? RandomItemIcon(string kind)
    {
        // Boss qualities and None have no picture, so they become 0 and the method returns null.
        int number = GetLootLowestQuality() switch
        {
            ItemQuality.Common => 1,
            ItemQuality.Uncommon or ItemQuality.VeryUncommon => 2,
            ItemQuality.Rare => 3,
            ItemQuality.Epic => 4,
            ItemQuality.Legendary => 5,
            _ => 0
        };
        return number == 0 ? null : $"Art/icon/Loot/random/random_{kind}{number}_icon";
    }

    (LootItemType, MaterialData?) FindType()
    {
        // True when both lists are empty or both are filled. Past this line exactly one has
        // entries, so m_Materials[0] exists below.
        if (m_Equipment.Length > 0 == m_Materials.Length > 0) return (LootItemType.Unknown, null);
        if (m_Equipment.Length > 0) return (HoldsOnlyWeapons() ? LootItemType.OnlyWeapons : LootItemType.OnlyEquipment, null);

        MaterialData first = Material(m_Materials[0]);
        MaterialData best = first;
        bool sameUnit = true;
        foreach (LootItemMaterialData entry in m_Materials)
        {
            MaterialData material = Material(entry);
            if (material.MaterialType != first.MaterialType) return (LootItemType.Unknown, null);
            // Strictly greater, so of several materials with the best quality the first one stays.
            if (material.Quality > best.Quality) best = material;
            sameUnit &= material.UnitId == first.UnitId;
        }
        if (first.MaterialType != MaterialType.Soul) return (LootItemType.SingleMaterial, best);
        return (sameUnit ? LootItemType.SingleSoul : LootItemType.OnlySouls, best);
    }

    /// <summary>
    /// Stops at the first item that is no weapon, so the ids after it aren't looked up.
    /// </summary>
    bool HoldsOnlyWeapons()
    {
        foreach (LootItemEquipmentData entry in m_Equipment)
        {
            EquipmentData item = EquipmentDataStorage.Instance.GetById(entry.m_EquipmentId)
                ?? throw new FormatException($"'equipment_id' names no item: '{entry.m_EquipmentId}'");
            if (!item.HasWeaponType()) return false;
        }
        return true;
    }

    static MaterialData Material(LootItemMaterialData entry) => MaterialsDataStorage.Instance.GetById(entry.m_MaterialId)
        ?? throw new FormatException($"'material_id' names no material: '{entry.m_MaterialId}'");
}
