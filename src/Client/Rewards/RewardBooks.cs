namespace Tyrmoria.Client;

/// <summary>Books what a reply has brought as soon as it arrives. Dialogs only show it.</summary>
public static class RewardBooks
{
    extension(Helper)
    {
        /// <summary>Gold and crystals are not among the items: the caller adds them.</summary>
        public static void AddRewardsToProfile(IEnumerable<UnitInfo>? newHeroes, IEnumerable<LootboxContentItemInfo>? newMaterialsAndEquipment)
        {
            foreach (UnitInfo hero in newHeroes ?? []) PlayerProfile.Instance.AddUnit(hero);
            foreach (LootboxContentItemInfo item in newMaterialsAndEquipment ?? [])
            {
                if (item.m_UserData is EquipmentPlayerItem equipment) Take(equipment);
                else if (item.m_Type == LootboxContentItemInfo.Type.Material) PlayerProfile.Instance.Inventory.AddMaterial(item.m_Id, item.Value);
            }
        }

        public static void AddPaymentResultToProfile(PaymentResult result)
        {
            Helper.AddRewardsToProfile(result.m_NewHeroes, result.m_NewMaterialsAndEquipment);
            PlayerProfile.Instance.AddGems(result.Crystals);
            PlayerProfile.Instance.AddGold(result.Gold);
        }

        /// <summary>For replies that contain only heroes and what they wear.</summary>
        public static List<UnitInfo> AddNewHeroesToProfile(JsonObject content)
        {
            List<UnitInfo> heroes = [];
            RewardReplies.ReadHeroes(content, heroes);
            List<EquipmentPlayerItem> loose = [.. RewardReplies.ReadEquipment(content, heroes).Select(static found => found.Item)];
            foreach (UnitInfo hero in heroes) PlayerProfile.Instance.AddUnit(hero);
            loose.ForEach(Take);
            return heroes;
        }
    }

    /// <summary>An item may be meant for a hero whom the player already has.</summary>
    static void Take(EquipmentPlayerItem item)
    {
        if (PlayerProfile.Instance.GetHero(item.HeroOwner) is { } hero)
        {
            PlayerProfile.Instance.Inventory.AddToInventory(hero.EquipItem(item), isNew: false);
            return;
        }
        item.UnEquip();
        PlayerProfile.Instance.Inventory.AddToInventory(item, isNew: true);
    }
}
