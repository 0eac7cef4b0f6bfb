namespace Tyrmoria.Game;

/// <summary>The part that decides which entries are shown, and in which order.</summary>
public sealed partial class LootboxContentDialog
{
    public void ShowLootboxContent(LootboxData lootbox)
    {
        List<Action<LootBoxInfoItem>> entries = [];
        AddCurrency(entries, isGold: true, lootbox.GoldMin, lootbox.GoldMax);
        AddCurrency(entries, isGold: false, lootbox.CrystalsMin, lootbox.CrystalsMax);
        // Order() returns a new sequence: the list of the balance must not be changed.
        foreach (LootboxItemData drop in lootbox.m_LootList.Order(Comparer<LootboxItemData>.Create(Helper.CompareLootboxContentItems)))
            entries.Insert(drop.m_IsRare ? 0 : entries.Count, item => item.InitItem(drop));
        Show(Localization.Get(lootbox.Name ?? ""), Localization.Get("chance_to_get"), entries, lootbox);
    }

    static void AddCurrency(List<Action<LootBoxInfoItem>> entries, bool isGold, int least, int most)
    {
        int average = (int)(((long)least + most) / 2);
        if (average > 0) entries.Add(item => item.InitItem(average, isGold));
    }

    public void ShowSoulstoneContent(SoulStoneData stone)
    {
        List<SoulGroup> groups = SoulGroup.Of(LootsDataStorage.Instance.GetById(stone.LootId));
        float whole = groups.Sum(static group => group.Weight);
        MaterialData? material = MaterialsDataStorage.Instance.GetById(stone.MaterialId);
        Show(Localization.Get(material?.Name ?? ""), Localization.Get("soul_stone_contains"),
            [.. groups.Select(group => (Action<LootBoxInfoItem>)(item => item.InitItem(group, whole)))], stone: material);
    }

    /// <param name="amount">how many of these things the player gets</param>
    public void ShowLootItems(LootData loot, int amount = 1)
    {
        List<Action<LootBoxInfoItem>> entries = [];
        foreach (EquipmentData equipment in EquipmentOf(loot).OrderBy(static item => item.GetIconPath(), StringComparer.Ordinal)
            .ThenBy(static item => item.Id, StringComparer.Ordinal))
            entries.Add(item => item.InitItem(equipment));
        foreach ((MaterialData material, int quantity) in MaterialsOf(loot)) entries.Add(item => item.InitItem(material, quantity));
        Show(Localization.Get(loot.Name ?? ""), Localization.Format("you_will_take_n_of", amount), entries);
    }

    /// <summary>The contents of an alchemist's case, which holds a single loot. The best things come first.</summary>
    public void ShowAlchemyResult(LootboxData lootbox)
    {
        if (LootsDataStorage.Instance.GetById(lootbox.m_LootList.FirstOrDefault()?.m_Id) is not { } loot) return;
        List<Action<LootBoxInfoItem>> entries = [];
        foreach (EquipmentData equipment in EquipmentOf(loot).OrderByDescending(static item => item.Quality)) entries.Add(item => item.InitItem(equipment));
        foreach ((MaterialData material, int quantity) in MaterialsOf(loot).OrderBy(static entry => PlaceOf(entry.Material))
            .ThenByDescending(static entry => entry.Material.Quality).ThenByDescending(static entry => entry.Quantity))
            entries.Add(item => item.InitItem(material, quantity));
        Show(Localization.Get(lootbox.Name ?? ""), Localization.Get("chance_to_get"), entries, lootbox);
    }

    static int PlaceOf(MaterialData material) => material.MaterialType switch
    {
        MaterialType.Soul => 0,
        MaterialType.Sand or MaterialType.EnergyConsumeTicket => 2,
        _ => 1,
    };

    static IEnumerable<EquipmentData> EquipmentOf(LootData loot) =>
        loot.m_Equipment.Select(static entry => EquipmentDataStorage.Instance.GetById(entry.m_EquipmentId)).OfType<EquipmentData>();

    static IEnumerable<(MaterialData Material, int Quantity)> MaterialsOf(LootData loot)
    {
        foreach (LootItemMaterialData entry in loot.m_Materials)
            if (MaterialsDataStorage.Instance.GetById(entry.m_MaterialId) is { } material) yield return (material, entry.m_Quantity);
    }
}
