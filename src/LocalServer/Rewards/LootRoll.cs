namespace Tyrmoria.LocalServer;

/// <summary>Opens chests by the balance's tables.</summary>
static class LootRoll
{
    public static void Open(LootboxData box, Reward reward, Random dice)
    {
        reward.Gold += Between(box.GoldMin, box.GoldMax, dice);
        reward.Crystals += Between(box.CrystalsMin, box.CrystalsMax, dice);
        foreach (LootboxItemData place in box.m_LootList)
            if (dice.NextSingle() < place.m_Chance && LootsDataStorage.Instance.GetById(place.m_Id) is { } loot) Add(loot, reward, place.m_IsRare, dice);
    }

    public static void Add(LootData loot, Reward reward, bool isRare, Random dice)
    {
        (string? itemId, LootItemMaterialData? stack) = Pick(loot, dice);
        if (EquipmentDataStorage.Instance.GetById(itemId) is { } item) reward.Add(NewItem.Make(item, dice), isRare);
        if (MaterialsDataStorage.Instance.GetById(stack?.m_MaterialId) is { } material) reward.Add(material, stack!.m_Quantity, isRare);
    }

    /// <summary>One entry of the table: an item, or a stack of a material.</summary>
    public static (string? ItemId, LootItemMaterialData? Stack) Pick(LootData loot, Random dice)
    {
        float items = loot.m_Equipment.Sum(static entry => entry.m_Weight), stacks = loot.m_Materials.Sum(static entry => entry.m_Weight);
        return items > 0 && (stacks <= 0 || dice.NextDouble() * (items + stacks) < items)
            ? (Weighted.Pick(loot.m_Equipment, static entry => entry.m_Weight, dice)?.m_EquipmentId, null)
            : (null, Weighted.Pick(loot.m_Materials, static entry => entry.m_Weight, dice));
    }

    static int Between(int least, int most, Random dice) => most > least ? dice.Next(least, most + 1) : least;
}

static class Weighted
{
    /// <summary>Draws an entry in proportion to its weight; null when no entry has a weight.</summary>
    public static T? Pick<T>(IReadOnlyList<T> entries, Func<T, float> weight, Random dice) where T : class
    {
        double sum = 0;
        foreach (T entry in entries) sum += Math.Max(0, weight(entry));
        double at = dice.NextDouble() * sum;
        foreach (T entry in entries)
            if (weight(entry) > 0 && (at -= weight(entry)) < 0) return entry;
        return null;
    }
}
