using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Kind = Tyrmoria.Client.LootboxContentItemInfo.Type;

namespace Tyrmoria.Client.Tests;

public class RewardTests : PlayerTest
{
    static JsonObject Item(string id, string? wearer) =>
        new() { ["id"] = id, ["reference_id"] = "soup_pot", ["unit_id"] = wearer, ["attributes"] = new JsonArray() };
    static JsonObject Material(string id, int amount) => new() { ["id"] = id, ["amount"] = amount };

    [Fact]
    public void A_reward_is_read_and_booked_whole()
    {
        JsonObject reply = new()
        {
            ["gold"] = 100,
            ["heroes"] = new JsonArray(new JsonObject { ["id"] = "ray-2", ["reference_id"] = "ray" },
                new JsonObject { ["id"] = "x", ["reference_id"] = "nobody" }),
            ["materials"] = new JsonArray(Material(MaterialsDataStorage.Instance.Gold!.Id, 50), Material("essence", 7), Material("moon cheese", 1)),
            ["equipment"] = new JsonArray(Item("worn", "ray-2"), Item("loose", null), Item("for an old hero", "hero-maren"), Item("lost", "nobody")),
        };
        PaymentResult result = Helper.ParsePaymentResponse(reply);
        Assert.Equal((150, 0), (result.Gold, result.Crystals));
        Assert.Equal(["worn"], result.m_NewHeroes.Single().m_Equipment.Values.Select(static item => item.m_Id));
        Assert.Equal([Kind.Material, Kind.Equipment, Kind.Equipment, Kind.Equipment, Kind.Material],
            result.m_NewMaterialsAndEquipment.Select(static item => item.m_Type));
        Assert.Equal("ray", MaterialsDataStorage.Instance.GetById(result.m_NewMaterialsAndEquipment[^1].m_Id)!.UnitId);

        (int gold, int heroes, int essence) = (Player.Gold, Player.PlayerHeroes.Count, Player.Inventory.GetMaterialsAmount("essence"));
        Helper.AddPaymentResultToProfile(result);
        Assert.Equal((gold + 150, heroes + 1, essence + 7), (Player.Gold, Player.PlayerHeroes.Count, Player.Inventory.GetMaterialsAmount("essence")));
        Assert.Equal("for an old hero", Player.GetHero("hero-maren")!.GetEquippedItem(EquipmentType.Head)!.m_Id);
        foreach (string id in (string[])["loose", "lost", "item-helmet_of_the_lower_town"]) Assert.False(Player.Inventory.GetEquipmentItem(id)!.IsEquipped());
        Assert.Equal((true, false),
            (UINotificationsManager.Instance.IsNewEquipment("loose"), UINotificationsManager.Instance.IsNewEquipment("item-helmet_of_the_lower_town")));
    }

    /// <summary>The crown counts if the player had it when the server answered.</summary>
    [Theory, InlineData("2026-05-14T18:00:00Z", true), InlineData("2026-05-14T19:00:00Z", false)]
    public void A_victory_brings_its_chest_and_the_missions_own_gold(string answered, bool hasCrown)
    {
        Enter(static told => told["bonus_gold_end"] = "2026-05-14T18:30:00Z");
        MissionData mission = MissionsDataStorage.Instance.Records.First(static mission => mission.GetDefaultGoldReward(MissionDifficulty.Normal) > 0);
        int gold = Player.Gold, own = mission.GetDefaultGoldReward(MissionDifficulty.Normal),
            withCrown = FormulaHelper.WithGoldBonus(own, GameData.Instance.Global);
        Assert.True(withCrown > own);
        CampaignBattles.BookVictory(mission, MissionDifficulty.Normal, new() { ["timestamp"] = answered, ["reward"] = new JsonObject { ["gold"] = 40 } });
        int all = 40 + (hasCrown ? withCrown : own);
        Assert.Equal((gold + all, all), (Player.Gold, CampaignBattles.LastReward!.Gold));
    }

    [Theory]
    [InlineData("heroes", 1, 0)]
    [InlineData("equipment", 0, 1)]
    public void New_heroes_and_their_things_may_come_alone(string list, int heroes, int items)
    {
        JsonObject one = list == "heroes" ? new() { ["id"] = "ray-2", ["reference_id"] = "ray" } : Item("loose", null);
        int before = Player.Inventory.GetEquipmentItems(false, false).Count;
        Assert.Equal(heroes, Helper.AddNewHeroesToProfile(new() { [list] = new JsonArray(one) }).Count);
        Assert.Equal(before + items, Player.Inventory.GetEquipmentItems(false, false).Count);
    }

    [Theory]
    [InlineData("""{}""", """{"reward":{"gold":7}}""", """{"reward":{"gold":7}}""")]
    [InlineData("""{"reward":{"gold":7}}""", """{"x":1}""", """{"x":1,"reward":{"gold":7}}""")]
    [InlineData("""{"reward":{"gold":5,"materials":[{"id":"a","amount":1}]}}""",
        """{"reward":{"gold":7,"materials":[{"id":"a","amount":2},{"id":"b","amount":1}]}}""",
        """{"reward":{"gold":12,"materials":[{"id":"a","amount":3},{"id":"b","amount":1}]}}""")]
    [InlineData("""{"reward":{"crystals":4000000000,"equipment":[{"id":"a"}],"materials":[{"id":"c","amount":1}]}}""",
        """{"reward":{"crystals":1,"equipment":[{"id":"b"}],"materials":[]}}""",
        """{"reward":{"crystals":4000000001,"equipment":[{"id":"b"},{"id":"a"}],"materials":[{"id":"c","amount":1}]}}""")]
    public void Two_rewards_become_one(string from, string to, string merged) =>
        Assert.Equal(merged, Helper.WriteJson(RewardResponseMerger.Merge(Helper.ParseJson(from), Helper.ParseJson(to))));

    [Fact]
    public void Rewards_stand_in_order_and_equal_ones_stay_as_they_came()
    {
        LootboxContentItemInfo gold = new(Kind.Gold, 1, null), moreGold = new(Kind.Gold, 2, null), crystals = new(Kind.Crystals, 1, null),
            gem = new(Kind.Material, 1, "deep_gem"), pot = new(Kind.Equipment, 0, "soup_pot"), pot2 = new(Kind.Equipment, 0, "soup_pot"),
            hammer = new(Kind.Equipment, 0, "hammer_that_woke_hills", isRare: true),
            dust = new(Kind.Material, 1, "iron_dust"), odd = new(Kind.Material, 1, "moon cheese", isRare: true);
        List<LootboxContentItemInfo> items = [odd, dust, pot, gem, hammer, crystals, pot2, gold, moreGold];
        Helper.LootboxItemsSort(items, isRareFirst: true);
        Assert.Equal([gold, moreGold, crystals, hammer, gem, pot, pot2, dust, odd], items);
        Helper.LootboxItemsSort(items, isRareFirst: false);
        Assert.Equal([gold, moreGold, crystals, gem, pot, pot2, dust, hammer, odd], items);
    }

    [Fact]
    public void What_a_chest_may_hold_has_one_order()
    {
        LootboxItemData[] loots = [.. LootboxesDataStorage.Instance.Records.SelectMany(static box => box.m_LootList)];
        foreach (LootboxItemData a in loots.Take(60))
            foreach (LootboxItemData b in loots.Take(60))
                Assert.Equal(Math.Sign(Helper.CompareLootboxContentItems(a, b)), -Math.Sign(Helper.CompareLootboxContentItems(b, a)));
        LootItemType[] kinds = [.. loots.Order(Comparer<LootboxItemData>.Create(Helper.CompareLootboxContentItems))
            .Select(static loot => LootsDataStorage.Instance.GetById(loot.m_Id)!.LootType)];
        Assert.True(Array.LastIndexOf(kinds, LootItemType.OnlyWeapons) < Array.IndexOf(kinds, LootItemType.OnlyEquipment));
        // Mixtures of items and materials come after all others.
        int mixed = kinds.Count(static kind => kind == LootItemType.Unknown);
        Assert.All(kinds[^mixed..], static kind => Assert.Equal(LootItemType.Unknown, kind));
        Assert.Equal(LootItemType.OnlySouls, kinds[^(mixed + 1)]);
    }
}
