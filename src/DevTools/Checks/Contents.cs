namespace Tyrmoria.DevTools;

/// <summary>
/// What chests and loots give on average, by the names of a price list: a material's id, "item Rare" for equipment and "soul Rare" for a hero's souls.
/// </summary>
static class Contents
{
    static MaterialsDataStorage Materials => MaterialsDataStorage.Instance;

    public static IEnumerable<(string Thing, double Amount)> Of(LootboxData chest) =>
    [
        (Materials.Gold!.Id, (chest.GoldMin + chest.GoldMax) / 2.0),
        (Materials.Crystals!.Id, (chest.CrystalsMin + chest.CrystalsMax) / 2.0),
        .. chest.m_LootList.SelectMany(static loot => Of(LootsDataStorage.Instance.GetById(loot.m_Id)!).Select(one => (one.Thing, one.Amount * loot.m_Chance))),
    ];

    /// <summary>A loot gives one of its entries.</summary>
    public static IEnumerable<(string Thing, double Amount)> Of(LootData loot)
    {
        double all = loot.m_Equipment.Sum(static entry => (double)entry.m_Weight) + loot.m_Materials.Sum(static entry => (double)entry.m_Weight);
        return
        [
            .. loot.m_Equipment.Select(entry => (Name(entry), entry.m_Weight / all)),
            .. loot.m_Materials.Select(entry => (Name(Materials.GetById(entry.m_MaterialId)!), entry.m_Quantity * entry.m_Weight / all)),
        ];
    }

    public static string Name(LootItemEquipmentData clothes) => $"item {EquipmentDataStorage.Instance.GetById(clothes.m_EquipmentId)!.Quality}";

    public static string Name(MaterialData material) => material.MaterialType switch
    {
        MaterialType.Soul => $"soul {UnitsDataStorage.Instance.GetById(material.UnitId)!.Rarity}",
        MaterialType.Unit => $"hero {UnitsDataStorage.Instance.GetById(material.UnitId)!.Rarity}",
        _ => material.Id,
    };
}
