namespace Tyrmoria.Client;

/// <summary>Reads the rewards of a reply. What the balance doesn't know is logged and left out; the rest is kept.</summary>
public static class RewardReplies
{
    extension(Helper)
    {
        /// <summary>Adds to the lists that are given. One list may serve for both materials and equipment.</summary>
        public static void ParseRewardsResponse(JsonObject content, ref List<UnitInfo>? newHeroes, out int gold, out int crystals,
            ref List<LootboxContentItemInfo>? newMaterials, ref List<LootboxContentItemInfo>? newEquipment)
        {
            newHeroes ??= [];
            newMaterials ??= [];
            newEquipment ??= [];
            int known = newHeroes.Count;
            ReadHeroes(content, newHeroes);
            (gold, crystals) = (content.GetInt("gold", 0), content.GetInt("crystals", 0));
            foreach (JsonObject told in content.Objects("materials"))
            {
                int amount = told.GetInt("amount");
                if (Material(told) is not { } material) continue;
                if (material.Receipt == Receipt.Gold) gold = FormulaHelper.Sum(gold, amount);
                else if (material.Receipt == Receipt.Crystals) crystals = FormulaHelper.Sum(crystals, amount);
                else newMaterials.Add(new(LootboxContentItemInfo.Type.Material, amount, material.Id, told.GetBool("is_rare", false)));
            }
            foreach ((EquipmentPlayerItem item, bool isRare) in ReadEquipment(content, newHeroes))
                newEquipment.Add(new(LootboxContentItemInfo.Type.Equipment, 0, item.m_Data!.Id, isRare, item));
            for (int i = known; i < newHeroes.Count; i++)
                if (MaterialsDataStorage.Instance.GetUnitHeroData(newHeroes[i].GameDataId) is { } card)
                    newMaterials.Add(new(LootboxContentItemInfo.Type.Material, 1, card.Id));
        }

        public static PaymentResult ParsePaymentResponse(JsonObject transaction)
        {
            List<UnitInfo>? heroes = null;
            List<LootboxContentItemInfo>? items = [];
            List<LootboxContentItemInfo>? same = items;
            Helper.ParseRewardsResponse(transaction, ref heroes, out int gold, out int crystals, ref items, ref same);
            return new() { Gold = gold, Crystals = crystals, m_NewHeroes = heroes!, m_NewMaterialsAndEquipment = items! };
        }
    }

    static MaterialData? Material(JsonObject told)
    {
        string id = told.Get<string>("id") ?? throw new JsonReadException("A material has no 'id'");
        if (MaterialsDataStorage.Instance.GetById(id) is { } material) return material;
        Log.Error($"unknown material: {id}");
        return null;
    }

    internal static void ReadHeroes(JsonObject content, List<UnitInfo> heroes)
    {
        foreach (JsonObject told in content.Objects("heroes"))
        {
            UnitInfo hero = new(told);
            if (hero.GetData() is null) Log.Error($"unknown hero: {hero.GameDataId}");
            else heroes.Add(hero);
        }
    }

    /// <summary>Puts the equipment of the reply on its heroes. Returns the rest, including items that were replaced.</summary>
    internal static IEnumerable<(EquipmentPlayerItem Item, bool IsRare)> ReadEquipment(JsonObject content, List<UnitInfo> heroes)
    {
        foreach (JsonObject told in content.Objects("equipment"))
        {
            EquipmentPlayerItem? item = new(told);
            if (item.m_Data is null)
            {
                Log.Error($"unknown equipment: {told["reference_id"]}");
                continue;
            }
            if (item.IsEquipped() && heroes.Find(hero => hero.m_DbId == item.HeroOwner) is { } wearer) item = wearer.EquipItem(item);
            if (item is not null) yield return (item, told.GetBool("is_rare", false));
        }
    }
}
