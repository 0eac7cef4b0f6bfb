namespace Tyrmoria.Client;

/// <summary>The order in which rewards are shown. Equal rewards keep the order in which they came.</summary>
public static class LootOrder
{
    extension(Helper)
    {
        public static void LootboxItemsSort(List<LootboxContentItemInfo> items, bool isRareFirst)
        {
            LootboxContentItemInfo[] sorted = [.. items.OrderBy(item => Place(item, isRareFirst))];
            items.Clear();
            items.AddRange(sorted);
        }

        /// <summary>For the list of what a chest may contain.</summary>
        public static int CompareLootboxContentItems(LootboxItemData a, LootboxItemData b) => Place(a).CompareTo(Place(b));
    }

    static (int Group, bool ByRarity, int Kind, int Order, int Type, int Quality) Place(LootboxContentItemInfo item, bool isRareFirst)
    {
        if (item.m_Type is LootboxContentItemInfo.Type.Gold or LootboxContentItemInfo.Type.Crystals) return ((int)item.m_Type, false, 0, 0, 0, 0);
        const int Things = 2;
        bool late = item.m_IsRare != isRareFirst;
        if (item.m_Type == LootboxContentItemInfo.Type.Equipment)
            return (Things, late, 1, 0, 0, (int)(EquipmentDataStorage.Instance.GetById(item.m_Id)?.Quality ?? ItemQuality.None));
        if (MaterialsDataStorage.Instance.GetById(item.m_Id) is not { } material)
        {
            Log.Error($"Unknown material: {item.m_Id}");
            return (Things + 1, false, 0, 0, 0, 0);
        }
        return (Things, late, material.HasPriorityInLootboxSorting() ? 0 : 2,
            -material.GetTypeSortOrderInLootboxes(), (int)material.MaterialType, (int)material.Quality);
    }

    static (int Kind, int Order, int Type, int Quality) Place(LootboxItemData item)
    {
        if (LootsDataStorage.Instance.GetById(item.m_Id) is not { LootType: not LootItemType.Unknown } loot) return (int.MaxValue, 0, 0, 0);
        int quality = (int)loot.GetLootLowestQuality();
        return loot.LootType switch
        {
            LootItemType.OnlyWeapons => (1, 0, 0, quality),
            LootItemType.OnlyEquipment => (2, 0, 0, quality),
            LootItemType.SingleSoul => (4, 0, 0, quality),
            LootItemType.OnlySouls => (5, 0, 0, quality),
            _ when loot.m_SingleMaterial is { } material =>
                (material.HasPriorityInLootboxSorting() ? 0 : 3, -material.GetTypeSortOrderInLootboxes(), (int)material.MaterialType, quality),
            _ => (3, 0, 0, quality),
        };
    }
}
