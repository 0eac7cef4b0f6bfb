/*
 * Checks items and what is made of them: equipment and sets, materials, qualities, loots, fusing,
 * decomposing, and the offers of shop and deals. Most tests load the small balance, some after
 * changing a record or adding loots through AddLoot, and then look at how the storages have linked
 * the records by id. Links that lead nowhere are put in on purpose, to show that the rest of a
 * record survives without them. The test of the quality numbers needs no balance.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Balance.Tests;

public class ItemTests
{
    static LootData Loot(string id) => LootsDataStorage.Instance.GetById(id)!;

    /// <summary>
    /// Appends a loot to the raw document, so it has to run inside the change given to
    /// SmallBalance.Load, before the loader reads it. Items get weight 1 and materials quantity 1;
    /// only the weight of a material can be chosen.
    /// </summary>
    static void AddLoot(JsonObject document, string id, string[] items, (string Id, int Weight)[] materials) =>
        document["loots"]!.AsArray().Add(new JsonObject
        {
            ["id"] = id,
            ["equipments"] = new JsonArray([.. items.Select(item => new JsonObject { ["equipment_id"] = item, ["weight"] = 1 })]),
            ["materials"] = new JsonArray([.. materials.Select(one =>
                new JsonObject { ["material_id"] = one.Id, ["weight"] = one.Weight, ["quantity"] = 1 })])
        });

    [Fact]
    public void An_item_draws_from_the_templates_that_exist()
    {
        // The missing template stands between two that exist, so giving up at the first bad one
        // would lose the last.
        List<string> log = SmallBalance.Logged(() => SmallBalance.Load(document =>
            document.Record("equipments", "sword")["attributes"] = new JsonArray("blade", "gone", "plain")));
        EquipmentData sword = EquipmentDataStorage.Instance.GetById("sword")!;
        Assert.Equal((1, 5, 9),
            (sword.GetStartingAttributes(), sword.GetMinimumAttributeValue(AttributeType.Atk), sword.GetMaximumAttributeValue(AttributeType.Atk)));
        // The average is not the middle of 5 and 9, which would be 7, so it cannot be worked out
        // from the minimum and maximum.
        Assert.Equal(5.25f, sword.GetAverageAttributeValue(AttributeType.Atk));
        // An attribute that no template gives has 0 for its average and its maximum, and no error.
        Assert.Equal((0, 0), (sword.GetAverageAttributeValue(AttributeType.Def), sword.GetMaximumAttributeValue(AttributeType.Ms)));
        Assert.Equal(("Legendary Weapon", 31), (sword.GetItemTypeString(), sword.NormLevel));
        // Exactly one line must match this text; other lines in the log would not matter.
        Assert.Single(log, "Balance 'equipments', record 'sword': no attribute template 'gone'");
        Assert.Equal(EquipmentType.Head, EquipmentDataStorage.Instance.GetById("helmet")!.Type);
    }

    [Fact]
    public void A_set_gives_its_ability_and_only_what_it_raises()
    {
        SmallBalance.Load();
        EquipmentSetData set = EquipmentSetsDataStorage.Instance.GetById("order")!;
        Assert.Equal(("bash", 1), (set.BonusAbility!.DataId(), set.BonusAbility.Level()));
        Assert.Equal([AttributeType.Hp], set.Attributes.Keys);
        // Atk is not among the keys, yet asking for it gives 0, so callers need not look first.
        Assert.Equal((0.1f, 0), (set.GetAttributeValue(AttributeType.Hp), set.GetAttributeValue(AttributeType.Atk)));
    }

    [Fact]
    public void Materials_find_their_units_and_their_qualities()
    {
        SmallBalance.Load();
        MaterialsDataStorage materials = MaterialsDataStorage.Instance;
        Assert.Equal("gold", materials.Gold!.Id);
        // The small balance has no such material, and the property is then null instead of
        // failing.
        Assert.Null(materials.Crystals);
        Assert.Equal("knight_soul", UnitsDataStorage.Instance.GetById("knight")!.SoulData!.Id);
        // A unit has two materials, its soul and its card, which are looked up in different ways.
        Assert.Equal("knight_card", materials.GetUnitHeroData("knight")!.Id);
        Assert.Null(materials.GetUnitHeroData("ghost"));
        Assert.Equal("knight_icon", materials.GetById("knight_card")!.GetIconPath());
        Assert.Equal("dust", materials.GetById("rare_dust")!.GetIconPath());
        Assert.Equal("rare_dust", materials.GetDustData(ItemQuality.VeryUncommon)!.Id);
    }

    [Fact]
    public void Qualities_have_two_numberings()
    {
        // The same number means different things in the two numberings: 5 is VeryUncommon here and
        // Legendary below. Adding 1 does not translate them throughout, as 7 is BossT2 here while
        // 8 is None below. Numbers outside the range give None.
        Assert.Equal([ItemQuality.None, ItemQuality.Common, ItemQuality.VeryUncommon, ItemQuality.BossT2, ItemQuality.None],
            new[] { -1, 0, 5, 7, 8 }.Select(Helper.ParseItemQualityWithoutNone));
        Assert.Equal([ItemQuality.None, ItemQuality.Common, ItemQuality.Legendary, ItemQuality.BossT1, ItemQuality.None],
            new[] { 0, 1, 5, 7, 8 }.Select(Helper.ParseItemQualityAll));
    }

    [Fact]
    public void A_loot_says_what_it_is_about()
    {
        SmallBalance.Load(document =>
        {
            // Both weights are 0, which makes this the case of a loot from which nothing can be
            // drawn.
            AddLoot(document, "mixed", [], [("rare_dust", 0), ("gold", 0)]);
            AddLoot(document, "one", [], [("knight_soul", 1)]);
            // The second item does not exist; the loot must still count as equipment by the helmet
            // alone.
            AddLoot(document, "behind", ["helmet", "gone"], []);
            AddLoot(document, "empty", [], []);
        });
        (string Id, LootItemType Type, string? Single, ItemQuality Lowest, int Pieces)[] expected =
        [
            ("dusts", LootItemType.SingleMaterial, "epic_dust", ItemQuality.Rare, 17),
            ("souls", LootItemType.OnlySouls, "knight_soul", ItemQuality.Common, 1),
            ("one", LootItemType.SingleSoul, "knight_soul", ItemQuality.Uncommon, 1),
            ("items", LootItemType.OnlyEquipment, null, ItemQuality.Uncommon, 0),
            ("behind", LootItemType.OnlyEquipment, null, ItemQuality.Uncommon, 0),
            ("mixed", LootItemType.Unknown, null, ItemQuality.None, 0),
            ("empty", LootItemType.Unknown, null, ItemQuality.Legendary, 0)
        ];
        // The soul loots show that type and single material are separate: both name knight_soul,
        // but only one is a SingleSoul. For the lowest quality, an empty loot answers Legendary,
        // while one whose weights are all 0 answers None. Equipment does not count as pieces,
        // hence 0 for the items.
        foreach (var loot in expected)
        {
            LootData data = Loot(loot.Id);
            Assert.Equal(loot, (data.Id, data.LootType, data.GetSingleMaterialData()?.Id, data.GetLootLowestQuality(), data.GetItemsCount()));
        }
        Assert.Equal("Art/icon/Loot/random/random_equipment2_icon", Loot("items").GetLootIconPath());
        // Its picture promises what most people get, and not the best of it.
        LootData dusts = Loot("dusts");
        Assert.Equal(MaterialsDataStorage.Instance.GetById(dusts.m_Materials.MaxBy(static entry => entry.m_Weight)!.m_MaterialId)!.GetIconPath(),
            dusts.GetLootIconPath());
    }

    [Fact]
    public void Fusing_and_letting_go_follow_their_rules()
    {
        // The lost loot joins an entry that already has a good one, so the test can show that only
        // the bad link is dropped.
        List<string> log = SmallBalance.Logged(() => SmallBalance.Load(document =>
            document["hero_decomposition"]![0]!["loots"]!.AsArray().Add(new JsonObject { ["loot_id"] = "lost" })));
        UnitData knight = UnitsDataStorage.Instance.GetById("knight")!, archer = UnitsDataStorage.Instance.GetById("archer")!;
        FuseUnitsRulesConfig rules = FuseUnitsRulesConfig.Instance;
        Assert.Equal(2, rules.GetFuseUnitsRuleRequirements(UnitRace.Human, 1)!.Count);
        Assert.True(rules.IsUnitFitsRequirements(5, knight, 1, knight));
        Assert.False(rules.IsUnitFitsRequirements(3, archer, 1, knight));
        // The same knight passed with 5 against 1 above and fails with 1 against 2, so the numbers
        // decide as well as the units.
        Assert.False(rules.IsUnitFitsRequirements(1, knight, 2, knight));
        Assert.Null(rules.GetFuseUnitsRuleRequirements(UnitRace.Unknown, 1));

        Assert.Equal(["souls"], UnitsDecomposeConfig.Instance.GetDecompositionLoots(UnitRace.Human, 1)!.Select(loot => loot.Id));
        Assert.Contains(log, line => line.EndsWith("no loot 'lost'"));
        // A rank without an entry gives null and not an empty list.
        Assert.Null(UnitsDecomposeConfig.Instance.GetDecompositionLoots(UnitRace.Human, 4));
        Assert.Equal(SoulStoneType.Vortan, SoulStonesDataStorage.Instance.GetSoulStoneDataByMaterialId("stone")!.StoneType);
    }

    [Fact]
    public void The_shop_and_the_deals_follow_the_campaign()
    {
        SmallBalance.Load();
        ShopDataStorage shop = ShopDataStorage.Instance;
        DealsDataStorage deals = DealsDataStorage.Instance;
        (string[] Completed, int Chests, int Others, bool Deal)[] cases =
        [
            ([], 0, 1, false), (["m1"], 1, 2, false), (["m1", "m2"], 1, 2, true), (["m1", "m2", "m3"], 0, 1, true), (["m1", "m4"], 1, 2, false)
        ];
        // The chest is offered once m1 is completed and disappears with m3; in the last case m3 is
        // missing, so it stays. The deal hangs on m2 alone, which is why completing m4 without m2
        // does not bring it.
        foreach ((string[] completed, int chests, int others, bool deal) in cases)
        {
            Player player = new(completed);
            Assert.Equal((chests, others), (shop.GetChestsTabShopData(player).Count, shop.GetDiamondsTabShopData(player).Count));
            Assert.Equal(deal, deals.GetById("deal")!.IsAvailable(player));
        }
        Assert.Equal("bag", shop.GetCashboxTabShopData().Single().Id);
        Assert.Equal((2, 5, 0), (deals.MaxCycleDaily, deals.MaxCycleWeekly, deals.MaxCycleMonthly));
    }
}
