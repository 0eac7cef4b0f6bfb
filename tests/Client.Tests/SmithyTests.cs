using System.Text.Json.Nodes;

namespace Tyrmoria.Client.Tests;

public class SmithyTests : PlayerTest
{
    public SmithyTests() : base(("SMITHY.ENHANCE", static sent => new()
    {
        ["id"] = sent["equipment_id"]!.DeepClone(), ["level"] = 4, ["enhance_xp"] = 10, ["attributes"] = new JsonArray(),
    })) { }

    [Fact]
    public void What_lies_at_the_smithy_is_food_only_when_its_new_worth_is_known()
    {
        List<EquipmentPlayerItem> items = Player.Inventory.GetEquipmentItems(sort: true, includeEquipped: false).FindAll(static item => item.Level == 0);
        (EquipmentPlayerItem first, EquipmentPlayerItem second, EquipmentPlayerItem food) = (items[0], items[1], items[2]);
        Player.SetGold(10_000_000);
        Assert.True(Smithy.TryEnhance(first, new Dictionary<IInventoryItem, int> { [food] = 1 }));
        (int gold, int worth) = (Player.Gold, first.GetEnhanceExpValue());
        Dictionary<IInventoryItem, int> chosen = new() { [first] = 1 };
        Assert.False(Smithy.TryEnhance(second, chosen));
        Assert.False(Smithy.TryEnhance(first, new Dictionary<IInventoryItem, int> { [second] = 1 }));
        Assert.Equal(gold, Player.Gold);

        Answer();
        Assert.True(first.GetEnhanceExpValue() > worth);
        int price = Smithy.GetEnhancePrice(chosen);
        Assert.True(Smithy.TryEnhance(second, chosen));
        Assert.Equal(gold - price, Player.Gold);
        Answer();
    }

    [Fact]
    public void What_an_item_would_become_can_be_seen_before_it_is_paid()
    {
        EquipmentPlayerItem item = Player.Inventory.GetEquipmentItems(sort: true, includeEquipped: true)
            .First(static one => one.CanEnhance() && one.Attributes is [{ Type: AttributeType.Atk }, ..]);
        (int level, float attack) = (item.Level, item.GetAttributeValue(AttributeType.Atk, AttributeKind.Main));
        EquipmentPlayerItem grown = item.GrownTo(level + 1);
        Assert.Equal(level + 1, grown.Level);
        Assert.True(MathF.Round(grown.GetAttributeValue(AttributeType.Atk, AttributeKind.Main)) > MathF.Round(attack));
        Assert.Equal((level, attack), (item.Level, item.GetAttributeValue(AttributeType.Atk, AttributeKind.Main)));
    }
}
