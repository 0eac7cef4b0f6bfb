namespace Tyrmoria.Client;

/// <summary>A reward that was read, ready to be booked and shown.</summary>
public sealed class PaymentResult
{
    public int Gold { get; init; }
    public int Crystals { get; init; }
    public List<UnitInfo> m_NewHeroes { get; init; } = [];

    /// <summary>Materials, then equipment, then the cards of the new heroes.</summary>
    public List<LootboxContentItemInfo> m_NewMaterialsAndEquipment { get; init; } = [];

    /// <summary>A reward that isn't in the reply because both sides know it. Gold and crystals count as money even if they are listed as materials.</summary>
    public static PaymentResult Of(params IEnumerable<(MaterialData Material, int Amount)> rewards)
    {
        (int gold, int crystals) = (0, 0);
        List<LootboxContentItemInfo> items = [];
        foreach ((MaterialData material, int amount) in rewards)
        {
            if (material.Receipt == Receipt.Gold) gold += amount;
            else if (material.Receipt == Receipt.Crystals) crystals += amount;
            else items.Add(new(LootboxContentItemInfo.Type.Material, amount, material.Id));
        }
        return new() { Gold = gold, Crystals = crystals, m_NewMaterialsAndEquipment = items };
    }

    /// <summary>Several rewards as one; of each material there is one stack.</summary>
    public static PaymentResult Sum(IReadOnlyCollection<PaymentResult> rewards)
    {
        List<LootboxContentItemInfo> items = [];
        foreach (LootboxContentItemInfo item in rewards.SelectMany(static reward => reward.m_NewMaterialsAndEquipment))
            if (item.m_Type == LootboxContentItemInfo.Type.Material
                && items.FindIndex(known => known.m_Type == item.m_Type && known.m_Id == item.m_Id) is >= 0 and var i)
                items[i] = new(item.m_Type, items[i].Value + item.Value, item.m_Id, items[i].m_IsRare || item.m_IsRare);
            else items.Add(item);
        return new()
        {
            Gold = rewards.Sum(static reward => reward.Gold), Crystals = rewards.Sum(static reward => reward.Crystals),
            m_NewHeroes = [.. rewards.SelectMany(static reward => reward.m_NewHeroes)], m_NewMaterialsAndEquipment = items,
        };
    }

    /// <summary>A chest that stays closed and waits in the castle.</summary>
    public LootboxData? ClosedLootbox { get; set; }

    /// <summary>Materials and equipment, then the money, and the closed chest last: it is what the player looks forward to.</summary>
    public List<LootboxContentItemInfo> GetAll()
    {
        List<LootboxContentItemInfo> all = [.. m_NewMaterialsAndEquipment];
        if (Gold > 0) all.Add(new(LootboxContentItemInfo.Type.Gold, Gold, null));
        if (Crystals > 0) all.Add(new(LootboxContentItemInfo.Type.Crystals, Crystals, null));
        if (ClosedLootbox is not null) all.Add(new(LootboxContentItemInfo.Type.Lootbox, 1, ClosedLootbox.Id));
        return all;
    }
}
