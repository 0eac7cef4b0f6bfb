/*
 * Checks what the player owns: how items and materials are read, stacked, sorted and changed by
 * the smithy. Item builds equipment JSON in the form the server sends, which the tests either add
 * to the player through Enter or turn into an item directly. Several tests also count events or
 * look at notifications, because a change must be told once and only when it matters. The amounts
 * are compared with values read beforehand or with limits from GameData, not with fixed stocks.
 */
using System.Text.Json.Nodes;
using Tyrmoria.Balance;

namespace Tyrmoria.Client.Tests;

public class InventoryTests : PlayerTest
{
    /// <summary>
    /// Asks Player anew at each use, so no old inventory is kept after Enter has changed the
    /// player.
    /// </summary>
    static Inventory Inventory => Player.Inventory;

    static JsonObject Item(string id, string record = "bent_bread_knife", string? wearer = null, params ReadOnlySpan<string> attributes)
    {
        JsonArray told = [];
        // The index is the count before adding, so attributes are numbered 0, 1, 2 in the order
        // given. The cast picks the plain Add for nodes; without it the generic overload would be
        // chosen.
        foreach (string attribute in attributes) told.Add((JsonNode)new JsonObject { ["head"] = attribute, ["val"] = 0.125, ["ix"] = told.Count });
        return new() { ["id"] = id, ["reference_id"] = record, ["unit_id"] = wearer, ["attributes"] = told };
    }

    [Fact]
    public void Nothing_that_the_player_owns_is_lost_by_reading()
    {
        // Each entry is odd in its own way: a second weapon for one hero, a wearer who doesn't
        // exist, an id told twice, an attribute and a record nobody knows, and an item without
        // attributes.
        Enter(static told =>
        {
            JsonArray items = told["inventory"]!["equipment"]!.AsArray();
            items.Add((JsonNode)Item("second weapon", wearer: "hero-maren"));
            items.Add((JsonNode)Item("of a stranger", wearer: "hero-gone"));
            items.Add((JsonNode)Item("of nobody"));
            items.Add((JsonNode)Item("of nobody"));
            items.Add((JsonNode)Item("odd", attributes: ["atk", "luck", "ms"]));
            items.Add((JsonNode)Item("unknown", "excalibur"));
            items.Add((JsonNode)new JsonObject { ["id"] = "half", ["reference_id"] = "soup_pot" });
        });
        // The weapon read last wins the slot; the hammer stays in the inventory as a loose item,
        // as the loop below checks.
        Assert.Equal("second weapon", Player.GetHero("hero-maren")!.GetEquippedItem(EquipmentType.Weapon)!.m_Id);
        foreach (string id in (string[])["item-hammer_that_woke_hills", "of a stranger", "of nobody"])
            Assert.Equal((false, 0), (Inventory.GetEquipmentItem(id)!.IsEquipped(), Inventory.GetEquipmentItem(id)!.EquipmentSetProgress));
        // Only the unknown "luck" is dropped. The one after it keeps index 2 and doesn't move up
        // to 1, since the index is the server's name for that place.
        Assert.Equal([(AttributeType.Atk, 0), (AttributeType.Ms, 2)],
            Inventory.GetEquipmentItem("odd")!.Attributes.Select(static attribute => (attribute.Type, attribute.Index)));
        Assert.Equal((null, null), (Inventory.GetEquipmentItem("unknown"), Inventory.GetEquipmentItem("half")));
        // Whatever was skipped has to leave a line in the log, or the loss would go unnoticed.
        foreach (string line in (string[])["luck", "== null: excalibur", "of nobody came twice", "'equipment' was left out"])
            Assert.Contains(Logged, told => told.Contains(line));
    }

    [Theory]
    [InlineData(MaterialType.Gold, 50, 0, 0)]
    [InlineData(MaterialType.Crystals, 0, 50, 0)]
    [InlineData(MaterialType.UnitLevelingDust, 0, 0, 50)]
    [InlineData(MaterialType.GuildKey, 0, 0, 0)]
    [InlineData(MaterialType.Unit, 0, 0, 0)]
    public void A_material_goes_where_it_belongs(MaterialType type, int gold, int crystals, int stacked)
    {
        // Gold and crystals go to the player's own counters and dust to a stack, while a guild key
        // or a unit changes none of the three.
        MaterialData material = MaterialsDataStorage.Instance.Records.First(record => record.MaterialType == type);
        int changes = 0;
        Action count = () => changes++;
        (int Gold, int Gems, int Stack) before = (Player.Gold, Player.Gems, Inventory.GetMaterialsAmount(material.Id));
        Inventory.OnInventoryChanged += count;
        Inventory.AddMaterial(material.Id, 50);
        // A negative amount is ignored: the result must be 50 more and not 45, and no second
        // change may be told.
        Inventory.AddMaterial(material.Id, -5);
        Inventory.OnInventoryChanged -= count;
        Assert.Equal((before.Gold + gold, before.Gems + crystals, before.Stack + stacked, stacked > 0 ? 1 : 0),
            (Player.Gold, Player.Gems, Inventory.GetMaterialsAmount(material.Id), changes));
    }

    [Fact]
    public void Souls_are_news_in_the_moment_when_they_suffice_for_a_hero()
    {
        UINotificationsManager news = UINotificationsManager.Instance;
        MaterialData soul = MaterialsDataStorage.Instance.GetById("soul_odrin")!;
        // The number needed depends on the rarity of the hero to whom the soul belongs.
        int needed = GameData.Instance.Global.GetSoulsToUnlockAmount(UnitsDataStorage.Instance.GetById(soul.UnitId)!.Rarity);
        Inventory.RemoveMaterialById(soul.Id);
        // From an empty stack, one less than needed is no news, the next soul reaches the number
        // exactly and is news, and five more are none, as the limit was passed before. The notice
        // is removed after each step so that the next one starts clean.
        foreach ((int amount, bool isNews) in ((int, bool)[])[(needed - 1, false), (1, true), (5, false)])
        {
            Inventory.AddMaterial(soul.Id, amount);
            Assert.Equal(isNews, news.HasNotification(UINotificationType.NewSouls, soul.Id));
            news.RemoveNewSoulsNotification(soul.Id);
        }
        // They are none any more as soon as one is missing: some were sold.
        news.AddNewSoulsNotification(soul.Id);
        // The stack now holds five more than needed. Taking five leaves just enough and the notice
        // stays; taking one more leaves too few and it goes.
        foreach ((int amount, bool isNews) in ((int, bool)[])[(5, true), (1, false)])
        {
            Inventory.RemoveMaterial(soul.Id, amount);
            Assert.Equal(isNews, news.HasNotification(UINotificationType.NewSouls, soul.Id));
        }
        // This takes the last souls, and a stack at zero is gone, not kept as an empty one.
        Inventory.RemoveMaterial(soul.Id, needed - 1);
        Assert.Null(Inventory.GetMaterial(soul.Id));
        // The amount isn't held at zero: taking 3 from nothing is remembered as -3.
        Inventory.RemoveMaterial(soul.Id, 3);
        Assert.Equal(-3, Inventory.GetMaterialsAmount(soul.Id));
    }

    [Fact]
    public void Lists_show_the_best_first_and_always_in_the_same_order()
    {
        Random dice = new(1);
        List<EquipmentPlayerItem> items = Inventory.GetEquipmentItems(sort: true, includeEquipped: true);
        // Pairs each item with the next one; the sum of both levels may stay equal or fall, but
        // not rise.
        foreach ((EquipmentPlayerItem better, EquipmentPlayerItem worse) in items.Zip(items.Skip(1)))
            Assert.True(better.Level + better.m_Data!.NormLevel >= worse.Level + worse.m_Data!.NormLevel);
        List<IInventoryItem> mixed = [.. items, .. Inventory.GetMaterials()];
        // Array.Sort doesn't keep equal elements in their order, so the same list after every
        // shuffle means that CompareItems never leaves two different entries here undecided. It
        // also puts equipment before materials.
        for (int i = 0; i < 20; i++)
        {
            IInventoryItem[] shuffled = [.. mixed];
            dice.Shuffle(shuffled);
            Array.Sort(shuffled, Inventory.CompareItems);
            Assert.Equal(mixed, shuffled);
        }
        Assert.All(Inventory.GetSouls(), static soul => Assert.Equal(MaterialType.Soul, ((MaterialPlayerItem)soul).m_Data.MaterialType));
        // Souls and everything except souls must add up to the whole, so nothing is missing or
        // listed twice.
        Assert.Equal(Inventory.GetMaterials().Count, Inventory.GetSouls().Count + Inventory.GetMaterialsSubset(null, [MaterialType.Soul]).Count);
    }

    [Fact]
    public void The_smithy_changes_an_item_and_leaves_the_copy_as_it_was()
    {
        EquipmentPlayerItem item = new(Item("mine", "hammer_that_woke_hills", null, "crit", "atk", "def", "fort"));
        EquipmentPlayerItem before = new(item);
        // Holds the attribute object itself, as a view would, to see whether the update reaches
        // it.
        EquipmentAttribute shown = item.Attributes[1];
        List<EquipmentPlayerItem> changed = [];
        EquipmentPlayerItem.OnItemStateChanged += changed.Add;
        // The reply differs in the second attribute, where "acc" takes the place of "atk", and in
        // level and experience.
        JsonObject reply = Item("mine", "hammer_that_woke_hills", null, "crit", "acc", "def", "fort");
        (reply["level"], reply["enhance_xp"]) = (4, 30);
        item.UpdateEquipmentLevelState(reply);
        EquipmentPlayerItem.OnItemStateChanged -= changed.Add;

        Assert.Equal([item], changed);
        // The attribute is changed in place, so the one held before shows Acc as well. The copy
        // has attributes of its own and still shows Atk at level 0.
        Assert.Equal((4, 30, AttributeType.Acc, AttributeType.Atk, 0), (item.Level, item.CurrentExp, shown.Type, before.Attributes[1].Type, before.Level));
        // The value 0.125 is written as 12.5%. Crit stands at index 0 and counts as the main
        // attribute, so asking for it among the secondary ones gives 0%.
        Assert.Equal(("12.5%", "0%"), (item.GetAttributeValueString(AttributeType.CritChance, AttributeKind.Main),
            item.GetAttributeValueString(AttributeType.CritChance, AttributeKind.Secondary)));
        // For index 1 the types at 2 and 3, defence and "fort", are left out because the item has
        // them already. Its own present type stays possible, and so does crit, which only the main
        // attribute holds.
        Assert.Equal([AttributeType.Hp, AttributeType.Atk, AttributeType.Acc, AttributeType.CritChance, AttributeType.CritMult],
            item.GetPossibleAttributeTypesAfterReroll(1)!);
        // The main attribute of this item has no choice but its own type, and an index with no
        // attribute gives null instead of an empty list.
        Assert.Equal([AttributeType.CritChance], item.GetPossibleAttributeTypesAfterReroll(0)!);
        Assert.Null(item.GetPossibleAttributeTypesAfterReroll(7));
        // A hundred levels are cut at the maximum, where no experience is missing and nothing can
        // be enhanced.
        item.IncreaseLevel(100);
        Assert.Equal((GameData.Instance.Global.MaxEnhanceLevel, 0, false), (item.Level, item.GetTotalExpRequiredForMaxLevel(), item.CanEnhance()));
    }
}
