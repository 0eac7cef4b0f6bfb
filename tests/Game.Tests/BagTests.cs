using System.Text.Json;
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>The player's bags, and what is told of chests.</summary>
public sealed class BagTests : GameTest
{
    static PlayerProfile Player => PlayerProfile.Instance;
    static string Chosen => Shown<Label>().First(static label => label.Name == "NameText").Text;

    public BagTests()
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
    }

    void Click(string id)
    {
        Host.Run(0.1);
        Shown<Widget>().Last(widget => widget.Name == id).Click.Raise();
        Host.Run(0.1);
    }

    /// <summary>Five things in two rows, and an empty one that fills the window; each sale chooses what stands there now, or the last one.</summary>
    [Fact]
    public void What_is_sold_leaves_its_place_to_the_next_thing()
    {
        InventoryDialogPreview.Open(InventoryDialog.ViewMode.Equipments, 0, static told =>
        {
            string[] kinds = ["soup_pot", "straw_hat", "bent_bread_knife", "masons_gloves", "watchmans_helmet"];
            told["inventory"]!["equipment"] = new JsonArray(
                [.. kinds.Select(static kind => new JsonObject { ["id"] = kind, ["reference_id"] = FixedIds.Of(kind), ["attributes"] = new JsonArray() })]);
        });
        List<EquipmentPlayerItem> items = Player.Inventory.GetEquipmentItems(sort: true, includeEquipped: false);
        string[] names = [.. items.Select(static item => Localization.Get(item.m_Data!.Name!))];
        RecyclingList list = Shown<RecyclingList>().First();
        Assert.Equal((3, names[0]), (list.Count, Chosen));

        int gold = Player.Gold;
        Host.Run(0.1);
        Shown<Widget>().Where(static widget => widget.Name == "InventoryCells").ElementAt(1).Click.Raise();
        string[] seen = [Chosen, "", "", ""];
        for (int i = 1; i < 4; i++)
        {
            Click("ButtonSell");
            Shown<Button>().Last(static button => button.Text == Localization.Get("btn_sell")).Click.Raise();
            Host.Run(0.3);
            seen[i] = Chosen;
        }
        Assert.Equal([names[1], names[2], names[3], names[4]], seen);
        Assert.Equal(gold + items[1].m_Data!.SellPrice + items[2].m_Data!.SellPrice + items[3].m_Data!.SellPrice, Player.Gold);
        foreach (string next in (string[])[names[0], ""])
        {
            Sales.TrySell(Player.Inventory.GetEquipmentItems(sort: true, includeEquipped: false)[^1]);
            Host.Run(0.1);
            if (next.Length > 0) Assert.Equal(next, Chosen);
        }
        Assert.Contains(Shown<EmptyNote>(), static note => note.Name == "NoItemsInfoContainer");
        Assert.Equal(3, list.Count);
        Assert.Equal([], Complaints);
    }

    /// <summary>Back from the smithy it stands at another place, and the next press sells what is chosen.</summary>
    [Fact]
    public void The_choice_goes_with_the_thing_that_has_grown()
    {
        InventoryDialogPreview.Open(InventoryDialog.ViewMode.Equipments);
        Host.Run(0.1);
        EquipmentPlayerItem item = Player.Inventory.GetEquipmentItems(sort: true, includeEquipped: false)[3];
        Shown<Widget>().Where(static widget => widget.Name == "InventoryCells").ElementAt(3).Click.Raise();
        string name = Chosen;
        GameHelperDialog above = UIManager.Instance!.GetDialog<GameHelperDialog>()!;
        above.Show(GameHelperMechanic.Heroes);
        item.IncreaseLevel(9);
        Assert.Same(item, Player.Inventory.GetEquipmentItems(sort: true, includeEquipped: false)[0]);
        above.Hide();
        Host.Run(0.1);
        Assert.Equal($"{name} +{item.Level}", Chosen);
    }

    [Theory]
    [InlineData(-1, 1, false)]
    [InlineData(0, 0, false)]
    [InlineData(0, 1, true)]
    public void Souls_call_their_hero_when_they_are_enough_and_there_is_room(int more, int room, bool comes)
    {
        InventoryDialog dialog = InventoryDialogPreview.Open(InventoryDialog.ViewMode.Materials, 0, told =>
        {
            told["inventory"]!["materials"] = new JsonArray();
            told["hero_slots"]!["amount"] = told["units"]!.AsArray().Count + room;
        });
        MaterialData soul = MaterialsDataStorage.Instance.Records
            .First(static one => one.MaterialType == MaterialType.Soul && Player.FindHeroByGameDataId(one.UnitId!) is null);
        int needed = Souls.Needed(soul), heroes = Player.PlayerHeroes.Count;
        Player.Inventory.AddMaterial(soul.Id, needed + more);
        Click("ActionButton");
        Host.Run(0.5);
        Assert.Equal((comes ? heroes + 1 : heroes, comes ? 0 : needed + more), (Player.PlayerHeroes.Count, Player.Inventory.GetMaterialsAmount(soul.Id)));
        Assert.Equal((comes, room == 0, false), (UIManager.Instance!.GetDialog<NewHeroDialog>()!.IsShown(),
            UIManager.Instance!.GetDialog<ExpandHeroesCollectionDialog>()!.IsShown(), dialog.IsLocked()));
    }

    [Theory]
    [InlineData(0.125f, "12.5%", "13%")]
    [InlineData(1, "100%", "100%")]
    [InlineData(0.07f, "7%", "7%")]
    [InlineData(0.0234f, "2.34%", "2.3%")]
    [InlineData(0.001f, "0.1%", "0.1%")]
    public void Chances_are_written_as_exactly_as_they_matter(float chance, string ofDrop, string ofSoul) =>
        Assert.Equal((ofDrop, ofSoul), (LootBoxInfoItem.ChanceOf(chance), LootBoxInfoItem.ShareOf(chance)));

    [Fact]
    public void Souls_of_a_stone_stand_together_when_they_are_worth_the_same()
    {
        BattleStart.LoadBalance();
        string[] Of(ItemQuality quality) => [.. MaterialsDataStorage.Instance.Records
            .Where(one => one.MaterialType == MaterialType.Soul && one.Quality == quality).Select(static one => one.Id)];
        (string Id, int Weight, int Quantity)[] souls =
        [
            (Of(ItemQuality.Rare)[0], 1, 3), (Of(ItemQuality.Epic)[0], 2, 1),
            (Of(ItemQuality.Rare)[1], 1, 3), (Of(ItemQuality.Epic)[1], 4, 1), (Of(ItemQuality.Rare)[0], 2, 1)
        ];
        LootData loot = new();
        loot.Init(JsonSerializer.SerializeToElement(new { id = "x", equipments = Array.Empty<int>(),
            materials = souls.Select(static soul => new { material_id = soul.Id, weight = soul.Weight, quantity = soul.Quantity }) }));
        Assert.Equal([(ItemQuality.Epic, 1, 6f, true), (ItemQuality.Rare, 1, 2f, false), (ItemQuality.Rare, 3, 2f, true)],
            SoulGroup.Of(loot).Select(static group => (group.Quality, group.Quantity, group.Weight, group.IsMixed)));
    }
}
