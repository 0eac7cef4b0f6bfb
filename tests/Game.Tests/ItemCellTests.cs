using System.Numerics;
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>One cell shows everything that a player can own or be promised, and tells about all of it.</summary>
public sealed class ItemCellTests : GameTest
{
    readonly BaseItemCell m_Cell;

    public ItemCellTests()
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        SamplePlayer.Enter();
        m_Cell = Layouts.Create<BaseItemCell>(scene)!;
        m_Cell.Object.SetActive(true);
    }

    string Amount => Named<Label>("MaterialAmountText").Text;
    bool HasSoulMark => Shown<Icon>().Any(static icon => icon.Name == "SoulIcon");
    static T Named<T>(string name) where T : SceneObject => Shown<T>().Single(item => item.Name == name);

    static MaterialData Material(MaterialType type) => MaterialsDataStorage.Instance.Records.First(material => material.MaterialType == type);

    [Theory]
    [InlineData(MaterialType.Scroll, 25, "25", false)]
    [InlineData(MaterialType.Scroll, 0, "", false)]
    [InlineData(MaterialType.Soul, 12, "12", true)]
    [InlineData(MaterialType.AwakeSoul, 3, "3", true)]
    [InlineData(MaterialType.Unit, 1, "", false)]
    [InlineData(MaterialType.Gold, 12345, "12 345", false)]
    public void Each_material_has_its_marks(MaterialType type, int amount, string shown, bool hasSoul)
    {
        m_Cell.SetupItemContent(null, Material(MaterialType.Soul).Id, 99, withShadow: true);
        m_Cell.SetupItemContent(null, Material(type).Id, amount);
        Assert.Equal((shown, hasSoul), (Amount, HasSoulMark));
        Assert.DoesNotContain(Shown<Widget>(), static widget => widget.Name == "Shadow");
    }

    [Fact]
    public void Everything_that_can_be_in_a_cell_tells_what_it_is()
    {
        List<string> silent = [];
        foreach (MaterialData material in MaterialsDataStorage.Instance.Records) Ask(material.Id, () => m_Cell.SetupItemContent(null, material.Id, 1));
        foreach (EquipmentData item in EquipmentDataStorage.Instance.Records) Ask(item.Id, () => m_Cell.SetupItemContent(item.Id, null, 0));
        foreach (LootData loot in LootsDataStorage.Instance.Records) Ask(loot.Id, () => m_Cell.SetupLootContent(loot));
        Assert.Equal([], silent);
        Assert.Equal([], Complaints);

        void Ask(string id, Action setup)
        {
            setup();
            if (m_Cell.Border.Rarity == 0) silent.Add($"{id} shows an empty place");
            m_Cell.Tell();
            string title = Named<Label>("Title").Text;
            if (title.Length == 0 || title.Contains('_')) silent.Add($"{id} is called '{title}'");
            if (Shown<Label>().FirstOrDefault(static label => label.Text.Contains('{')) is { } unfilled) silent.Add($"{id} says '{unfilled.Text}'");
            UIManager.Instance!.ItemPopup!.Hide();
            if (string.IsNullOrEmpty(m_Cell.NameTip) || m_Cell.NameTip.Contains('_')) silent.Add($"{id} calls itself '{m_Cell.NameTip}' under the mouse");
        }
    }

    [Theory]
    [InlineData("iron_chest", "any_scroll", "A scroll")]
    [InlineData("iron_chest", "iron_dust_x4", "Iron Dust")]
    [InlineData("titans_chest", "item_bosst2", "Something good")]
    public void A_find_promises_what_its_chest_gives_and_not_the_best_of_it(string chest, string loot, string name)
    {
        PotentialLootItem find = Layouts.Create<PotentialLootItem>(m_Cell.Object.Parent as Node)!;
        find.Object.SetActive(true);
        m_Cell.Object.SetActive(false);
        find.InitItem(LootboxesDataStorage.Instance.GetById(chest)!.m_LootList.Single(drop => drop.m_Id == loot));
        Assert.Equal(name, Shown<Widget>([find.Object]).Select(static widget => widget.Tip).Single(static tip => tip is not null));
    }

    /// <summary>Rewards are pictures with numbers. Nobody has to press one to learn its name, and whoever presses it gets what lies around it.</summary>
    [Fact]
    public void A_mouse_that_rests_on_a_cell_is_told_its_name_and_its_press_goes_to_the_card_around_it()
    {
        int pressed = 0;
        Canvas sheet = new("sheet", m_Cell.Object.Parent as Node);
        Box card = new("card", sheet) { Flow = Flow.Row, At = Edges.Top | Edges.Left };
        card.Click.Add(() => pressed++);
        BaseItemCell cell = Layouts.Create<BaseItemCell>(card)!;
        MaterialData soul = Material(MaterialType.Soul);
        cell.Object.SetActive(true);
        cell.SetupItemContent(null, soul.Id, 3);
        Host.Run(0.1);
        Vector2 at = new Vector2(((Widget)cell.Object).WorldBox.MidX, ((Widget)cell.Object).WorldBox.MidY) * Interface.Scale;
        InputState.Move(InputState.Mouse, at);
        Host.Run(0.6);
        Assert.Contains(Shown<Label>(), label => label.Text == soul.GetFullName());
        InputState.Press(InputState.Mouse, at);
        Host.Run();
        InputState.Release(InputState.Mouse, at);
        Host.Run(0.6);
        Assert.Equal(1, pressed);
        Assert.DoesNotContain(Shown<Label>(), label => label.Text == soul.GetFullName());
    }

    [Theory]
    [InlineData(true, "7", 5)]
    [InlineData(false, "", 1)]
    public void Only_a_hero_of_an_army_has_fought_in_the_frame_of_its_rarity(bool isHero, string level, int frame)
    {
        BaseUnitPortrait portrait = Layouts.Create<BaseUnitPortrait>(m_Cell.Object.Parent as Node)!;
        portrait.Object.SetActive(true);
        string legend = UnitsDataStorage.Instance.Records.First(static unit => unit.Rarity == Rarity.Legendary).Id;
        portrait.SetupWithStatistics(UnitStatistics.Read(new JsonObject
        {
            ["refId"] = legend, ["armyHero"] = isHero, ["lvl"] = 7, ["rank"] = 2, ["dmgOut"] = 1, ["dmgIn"] = 1, ["healOut"] = 0
        })!);
        Assert.Equal((level, frame), (Named<Label>("UnitLevel").Text, Named<Portrait>("UnitRing").Rarity));
    }

    [Fact]
    public void An_item_is_compared_with_another_one()
    {
        EquipmentPlayerItem[] weapons = [.. PlayerProfile.Instance.Inventory.GetEquipmentItems(sort: true, includeEquipped: true)
            .Where(static item => item.m_Data!.Type == EquipmentType.Weapon).Take(2)];
        AttributesView view = Layouts.Create<AttributesView>(m_Cell.Object.Parent as Node)!;
        view.Object.SetActive(true);
        view.SetItemAttributes(weapons[1], weapons[0]);
        Label[] lines = [.. Shown<Label>([view.Object])];
        Assert.Equal(2 * weapons[1].Attributes.Length, lines.Length);
        // Whoever reckons with the two numbers shown comes to the third.
        SetAttack(weapons[0], 326.6f);
        SetAttack(weapons[1], 346.2f);
        view.SetItemAttributes(weapons[1], weapons[0]);
        Assert.Equal("346 (+19)", lines[1].Plain);

        static void SetAttack(EquipmentPlayerItem weapon, float value) => weapon.UpdateAttributesState(new()
        {
            ["attributes"] = new JsonArray(new JsonObject { ["head"] = AttributeNames.Of(AttributeType.Atk), ["val"] = value, ["ix"] = 0 }),
        });
    }
}
