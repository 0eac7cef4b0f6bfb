/*
 * Exercises the smithy: which items the action button proposes, when it asks before melting, how a
 * selection follows the inventory, what the power line foretells and how a redrawn attribute is
 * kept or taken back. Most tests build a scene with a UIManager, enter the sample heroes, open
 * EquipmentEnhanceDialog on an item and then compare the view's SelectedItems or the shown labels.
 * ScriptedLine plays the server, and its answers also record what was asked. The undecided
 * attribute is tested by loading the castle scene instead.
 */
using System.Numerics;
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>The sample player at the anvil, with a mouse.</summary>
public sealed class SmithyTests : GameTest
{
    [Fact]
    public void Nothing_precious_is_used_up_without_a_question()
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        PlayerProfile player = SampleHeroes.Enter();
        // Plenty of gold, so that a missing request can't be put down to the price.
        player.SetGold(10_000_000);
        List<JsonObject> sent = [];
        EquipmentPlayerItem weapon = player.GetHero("hero-maren")!.GetEquippedItem(EquipmentType.Weapon)!;
        ScriptedLine.Use(("SMITHY.ENHANCE", asked =>
        {
            sent.Add(asked);
            // The level comes back unchanged, which is the case for the label about gained
            // experience further down.
            return new() { ["level"] = weapon.Level, ["enhance_xp"] = 1, ["attributes"] = new JsonArray() };
        }));
        UIManager.Instance!.GetDialog<EquipmentEnhanceDialog>()!.ShowEnhance(weapon);
        Host.Run(0.3);
        EquipmentEnhanceView view = Shown<Widget>().Select(static widget => widget.Get<EquipmentEnhanceView>()).First(static found => found is not null)!;
        // Worn items are left out, so both candidates below are free to be melted.
        List<EquipmentPlayerItem> spare = player.Inventory.GetEquipmentItems(sort: true, includeEquipped: false);
        EquipmentPlayerItem precious = spare.Find(static item => item.m_Data!.Quality == ItemQuality.Legendary)!,
            plain = spare.Find(static item => !item.IsPrecious())!;

        Feed(precious);
        Assert.Empty(sent);
        // The name may also stand in the smithy itself, so the label has to lie inside the
        // question.
        Assert.Contains(Shown<Label>(),
            label => label.Text.Contains(Localization.Get(precious.m_Data!.Name!)) && label.GetInParents<ConfirmActionDialog>() is not null);
        Press("ButtonConfirm");
        Assert.Equal(precious.m_Id, (string)Assert.Single(sent)["feed_equipment_ids"]![0]!);
        Assert.True(LocalPlayerPrefs.GetGlobalBool(nameof(GameHelperMechanic.SmithyEnhance)), "a later visit would explain what was just done");
        // Also without a new level one sees what it was good for.
        Assert.Contains(Shown<Label>(), label => label.Text == Localization.Format("smithy_gained", UIHelper.FormatLongNumber(precious.GetEnhanceExpValue())));
        UIManager.Instance.HideDialog(typeof(EquipmentExploreDialog));
        Host.Run(0.5);

        Feed(plain);
        // The plain item went off with the one press in Feed; had there been a question, the count
        // would still be one.
        Assert.Equal(2, sent.Count);
        Assert.Equal([], Complaints);

        void Press(string id)
        {
            Shown<Button>().Last(button => button.Name == id).Click.Raise();
            Host.Run(0.5);
        }

        // Chooses the item and presses the button once. A question, if there is one, is left for
        // the test to answer.
        void Feed(EquipmentPlayerItem item)
        {
            view.Choose(item);
            Press("ActionButton");
        }
    }

    /// <summary>The server would refuse it, and the game would begin anew.</summary>
    [Fact]
    public void What_was_worn_or_spent_on_the_way_to_more_gold_is_not_chosen_any_more()
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        PlayerProfile player = SampleHeroes.Enter();
        UnitInfo hero = player.GetHero("hero-maren")!;
        UIManager.Instance!.GetDialog<EquipmentEnhanceDialog>()!.ShowEnhance(hero.GetEquippedItem(EquipmentType.Weapon));
        Host.Run(0.3);
        EquipmentEnhanceView view = Shown<Widget>().Select(static widget => widget.Get<EquipmentEnhanceView>()).First(static found => found is not null)!;
        EquipmentPlayerItem[] helmets = [.. player.Inventory.GetEquipment(EquipmentType.Head).Take(2)];
        MaterialPlayerItem dust = player.Inventory.GetMaterial("chalk_dust")!;
        // Dust is chosen three times and so counts three, each helmet one.
        foreach (IInventoryItem one in (IInventoryItem[])[.. helmets, dust, dust, dust]) view.Choose(one);

        Navigator.Current.Open("HeroInfo", hero);
        HeroOutfit.Equip(hero, helmets[0]);
        // Takes away all but two of the dust, one less than was chosen.
        player.Inventory.RemoveMaterial(dust.m_Data.Id, dust.Amount - 2);
        UIManager.Instance.GetDialog<HeroInfoDialog>()!.Hide();
        Host.Run(0.1);
        // Coming back to the smithy must bring the selection in line: the helmet now worn is gone,
        // the other stays, and the dust falls from three to two.
        Assert.Equal([new(helmets[1], 1), new(dust, 2)], view.SelectedItems);

        // Where no other item is left, no button leads to them.
        Assert.Contains(Shown<Button>(), LeadsToOthers);
        foreach (EquipmentPlayerItem other in SmithyItemsDialog.Items.Where(item => item != view.TargetItem))
        {
            // An item that somebody wears is taken off before it leaves the inventory; for one
            // without an owner the call is skipped.
            player.GetHero(other.HeroOwner)?.UnequipItem(other.m_Data!.Type);
            player.Inventory.RemoveFromInventory(other);
        }
        // Opening and closing a dialog above the smithy makes it look at the inventory again,
        // without choosing another item.
        GameHelperDialog above = UIManager.Instance.GetDialog<GameHelperDialog>()!;
        above.Show(GameHelperMechanic.SmithyEnhance);
        above.Hide();
        Host.Run(0.1);
        Assert.Same(view.TargetItem, Assert.Single(SmithyItemsDialog.Items));
        Assert.DoesNotContain(Shown<Button>(), LeadsToOthers);

        static bool LeadsToOthers(Button button) => button.Name == "OtherItemButtons";
    }

    [Fact]
    public void What_somebody_in_the_squad_should_put_on_is_never_chosen_for_the_player()
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        PlayerProfile player = SampleHeroes.Enter();
        UnitInfo maren = player.GetHero("hero-maren")!;
        // Without dust the button could propose nothing but equipment. ToArray is needed because
        // the loop removes what it walks through.
        foreach (MaterialPlayerItem dust in player.Inventory.GetMaterialsSubset([MaterialType.Dust], null).ToArray())
            player.Inventory.RemoveMaterial(dust.m_Data!.Id, dust.Amount);
        ScriptedLine.Use(("EQUIP.UNSET", static _ => []));
        // An empty place on the body makes some spare armour an improvement for this hero; that
        // piece is the one the smithy must leave alone.
        HeroOutfit.Unequip(maren, EquipmentType.Body);
        EquipmentPlayerItem wanted = HeroOutfit.FindBetter(maren, EquipmentType.Body)!.Value.Item;
        foreach (EquipmentPlayerItem other in player.Inventory.GetEquipmentItems(sort: false, includeEquipped: false).Where(other => other != wanted).ToArray())
            player.Inventory.RemoveFromInventory(other);
        // It would bring this one a level, but no mark may promise that.
        EquipmentPlayerItem worn = player.PlayerHeroes.Values.SelectMany(static hero => hero.m_Equipment.Values).MinBy(Missing)!;
        // Guards the test itself: the piece would suffice for a level, so an empty selection can't
        // come from its being worth too little.
        Assert.True(wanted.GetEnhanceExpValue() >= Missing(worn), $"{wanted.GetEnhanceExpValue()} {Missing(worn)}");
        Assert.False(worn.CanEnhanceNow());
        UIManager.Instance!.GetDialog<EquipmentEnhanceDialog>()!.ShowEnhance(worn);
        Host.Run(0.3);
        EquipmentEnhanceView view = Shown<Widget>().Select(static widget => widget.Get<EquipmentEnhanceView>()).First(static found => found is not null)!;
        // Pressed with nothing chosen, the button makes its own proposal, and here that must stay
        // empty.
        Shown<Button>().Last(static button => button.Name == "ActionButton").Click.Raise();
        Host.Run(0.3);
        Assert.Empty(view.SelectedItems);

        // Experience still missing for the next level: with 500 required and 420 gathered it is
        // 80.
        static int Missing(EquipmentPlayerItem item) => item.GetTotalExpRequiredForLevelCalculated(item.Level) - item.CurrentExp;
    }

    [Fact]
    public void Dust_is_added_for_as_long_as_it_is_held_and_taken_back_one_by_one()
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        PlayerProfile player = SampleHeroes.Enter();
        player.Inventory.AddMaterial(FixedIds.Of("chalk_dust"), 1000);
        UIManager.Instance!.GetDialog<EquipmentEnhanceDialog>()!.ShowEnhance(player.GetHero("hero-maren")!.GetEquippedItem(EquipmentType.Weapon)!);
        Host.Run(0.5);
        EnhanceScrollItem dust = Shown<Widget>().Select(static widget => widget.Get<EnhanceScrollItem>())
            .First(static cell => cell?.Item is MaterialPlayerItem { Amount: > 1000 })!;
        EquipmentEnhanceView view = dust.Object.GetInParents<EquipmentEnhanceView>()!;
        // A short press counts as one.
        Hold((Widget)dust.Object, 0.1);
        Assert.Equal(1, view.SelectedItems[dust.Item!]);
        Hold((Widget)dust.Object, 2);
        int chosen = view.SelectedItems[dust.Item!];
        // Two seconds of holding repeat the choice many times. The bounds are wide because the
        // test asks for a sensible pace and not for an exact number; the one from the short press
        // is included.
        Assert.InRange(chosen, 15, 100);
        Hold(Shown<Button>(dust.Object.Children).Single(static button => button.Name == "MinusButton"), 0.1);
        Assert.Equal(chosen - 1, view.SelectedItems[dust.Item!]);

        // Holds the mouse on the middle of a widget. The time after the release would let a
        // repetition that doesn't stop show up in the count.
        void Hold(Widget what, double seconds)
        {
            Vector2 at = new Vector2(what.WorldBox.MidX, what.WorldBox.MidY) * Interface.Scale;
            InputState.Press(InputState.Mouse, at);
            Host.Run(seconds);
            InputState.Release(InputState.Mouse, at);
            Host.Run(0.5);
        }
    }

    [Fact]
    public void What_the_running_event_cooks_with_is_chosen_last()
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        EquipmentPlayerItem weapon = SampleHeroes.Enter().GetHero("hero-maren")!.GetEquippedItem(EquipmentType.Weapon)!;
        // Opens the smithy anew, lets the button propose something and tells whether chalk dust is
        // part of it. The selection must not be empty, so false means that something else was
        // taken instead.
        bool TakesDust()
        {
            UIManager.Instance!.GetDialog<EquipmentEnhanceDialog>()!.ShowEnhance(weapon);
            Host.Run(0.3);
            Shown<Button>().Last(static button => button.Name == "ActionButton").Click.Raise();
            EquipmentEnhanceView view = Shown<Widget>().Select(static widget => widget.Get<EquipmentEnhanceView>()).First(static found => found is not null)!;
            Assert.NotEmpty(view.SelectedItems);
            return view.SelectedItems.Keys.Any(static one => one is MaterialPlayerItem { m_Data.Id: var id } && id == FixedIds.Of("chalk_dust"));
        }
        Assert.True(TakesDust());
        SampleEvents.Begin(GameEventType.Alchemy);
        // Makes the manager take notice of the event just begun; without an event the same dust
        // was proposed.
        EventsManager.Instance.UpdateEvents(fullUpdate: true);
        Assert.False(TakesDust());
        // The manager is a shared instance, so the event would otherwise reach into later tests.
        EventsManager.Instance.Reset();
    }

    /// <summary>The player pressed for two levels and got one: the press on the button below had only closed the result of the first.</summary>
    [Fact]
    public void Whoever_goes_on_pressing_the_same_button_loses_no_press()
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        PlayerProfile player = SampleHeroes.Enter();
        player.SetGold(10_000_000);
        player.Inventory.AddMaterial(FixedIds.Of("chalk_dust"), 1000);
        EquipmentPlayerItem weapon = player.GetHero("hero-maren")!.GetEquippedItem(EquipmentType.Weapon)!;
        int paid = 0;
        ScriptedLine.Use(("SMITHY.ENHANCE", _ =>
        {
            paid++;
            return new() { ["level"] = weapon.Level, ["enhance_xp"] = 1, ["attributes"] = new JsonArray() };
        }));
        UIManager.Instance!.GetDialog<EquipmentEnhanceDialog>()!.ShowEnhance(weapon);
        Host.Run(0.5);
        Button button = Shown<Button>().Last(static button => button.Name == "ActionButton");
        // Measured once, so the later presses land on the same spot even when the result dialog
        // lies above the button.
        Vector2 at = new Vector2(button.WorldBox.MidX, button.WorldBox.MidY) * Interface.Scale;
        // Four presses make two rounds: the first chooses and the second pays, then the third
        // chooses again and the fourth pays. A press lost on closing the result would leave only
        // one payment.
        for (int press = 0; press < 4; press++)
        {
            InputState.Press(InputState.Mouse, at);
            Host.Run(0.1);
            InputState.Release(InputState.Mouse, at);
            Host.Run(1.2);
        }
        Assert.Equal((2, true), (paid, UIManager.Instance.IsDialogShown<EquipmentExploreDialog>()));
    }

    /// <summary>New legendary armour was proposed for one level of a pair of gloves, because it brings less than old things with many levels.</summary>
    [Fact]
    public void Nothing_legendary_is_proposed_for_melting()
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        PlayerProfile player = SampleHeroes.Enter();
        player.SetGold(10_000_000);
        foreach (MaterialPlayerItem dust in player.Inventory.GetMaterialsSubset([MaterialType.Dust], null).ToArray())
            player.Inventory.RemoveMaterial(dust.m_Data.Id, dust.Amount);
        // This list is separate from the inventory, so it can be walked through while items are
        // removed, and it still serves the check below.
        List<EquipmentPlayerItem> spare = player.Inventory.GetEquipmentItems(sort: true, includeEquipped: false);
        foreach (EquipmentPlayerItem other in spare.Where(static item => item.m_Data!.Quality < ItemQuality.Legendary))
            player.Inventory.RemoveFromInventory(other);
        // Nobody in the squad needs what is left.
        player.GetArmy(PlayerArmyType.Default)!.m_Squads.Clear();
        Assert.Contains(spare, static item => item.m_Data!.Quality >= ItemQuality.Legendary);
        UIManager.Instance!.GetDialog<EquipmentEnhanceDialog>()!.ShowEnhance(player.GetHero("hero-maren")!.GetEquippedItem(EquipmentType.Weapon)!);
        Host.Run(0.3);
        Shown<Button>().Last(static button => button.Name == "ActionButton").Click.Raise();
        Assert.Empty(Shown<Widget>().Select(static widget => widget.Get<EquipmentEnhanceView>()).First(static found => found is not null)!.SelectedItems);
    }

    /// <summary>Every attribute of an item grows at the smithy, also of one that makes everybody weaker.</summary>
    [Fact]
    public void What_an_item_does_to_a_hero_is_seen_before_it_is_paid()
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        PlayerProfile player = SampleHeroes.Enter();
        UnitInfo maren = player.GetHero("hero-maren")!;
        EquipmentEnhanceDialog smithy = UIManager.Instance!.GetDialog<EquipmentEnhanceDialog>()!;
        smithy.ShowEnhance(maren.GetEquippedItem(EquipmentType.Weapon));
        Host.Run(0.3);
        // With nothing chosen the line is the bare power, with no change in brackets.
        Assert.Equal(UIHelper.FormatPower(Math.Round(maren.GetPower())), Power());
        Shown<Button>().Last(static button => button.Name == "ActionButton").Click.Raise();
        Host.Run(0.3);
        // The press has proposed something to melt, and the line now adds the gain that would come
        // of it.
        Assert.Contains("(+", Power());

        // Of the weapons in the inventory, the one with which this hero would be weakest.
        EquipmentPlayerItem poor = player.Inventory.GetEquipment(EquipmentType.Weapon).MinBy(maren.GetPowerWith)!;
        smithy.ShowEnhance(poor);
        Host.Run(0.3);
        // Read before the weapon is put on, as this is the forecast that the real power is
        // compared with.
        string told = Power();
        Assert.Contains("(-", told);
        // For an item that nobody gains from, the line speaks of the hero found here, so the label
        // must name the same one.
        UnitInfo hero = HeroOutfit.FindJudge(poor)!;
        Assert.Contains(Shown<Label>(), label => label.Text == Localization.Format("smithy_power_best", hero.GetName()));
        HeroOutfit.Equip(hero, poor);
        // Once the hero really wears the weapon, the power must equal the number that stood before
        // the bracket.
        Assert.Contains($"{UIHelper.FormatPower(Math.Round(hero.GetPower()))} (", told);

        // Other labels may be called "Value" too, so the parent's name decides.
        static string Power() => Shown<Label>().Single(static label => label.Name == "Value" && label.Parent!.Name == "PowerLine").Text;
    }

    /// <summary>
    /// A press beside the window decides nothing; the back key takes what the green button offers, and that never makes the hero weaker, neither by
    /// a worse value nor by another attribute.
    /// </summary>
    [Theory, InlineData(1.2f, false, 0), InlineData(0.8f, false, 1), InlineData(1, true, 1)]
    public void A_worse_attribute_is_not_kept_by_accident(float change, bool isOther, int takenBack)
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        // The copy has to be made before the new attributes are written into the item; it stands
        // for the old state in the dialog and in the rollback answer.
        EquipmentPlayerItem item = SampleHeroes.Enter().GetHero("hero-maren")!.GetEquippedItem(EquipmentType.Weapon)!, before = new(item);
        int asked = 0;
        ScriptedLine line = ScriptedLine.Use(("SMITHY.REROLL.KEEP", static _ => []), ("SMITHY.REROLL.ROLLBACK", _ =>
        {
            asked++;
            return Attributes(before, 1);
        }));
        JsonObject drawn = Attributes(item, change);
        // Keeps the main value but turns the second attribute into one health point, a loss that a
        // look at the main value alone would miss.
        if (isOther) (drawn["attributes"]![1]!["head"], drawn["attributes"]![1]!["val"]) = (AttributeNames.Of(AttributeType.Hp), 1);
        item.UpdateAttributesState(drawn);
        EquipmentRerollResultDialog result = UIManager.Instance!.GetDialog<EquipmentRerollResultDialog>()!;
        result.ShowRerollResult(new(before, item, 0, "gold"));
        Host.Run(0.5);
        // A press in the corner, beside the window: the dialog must stay open and nothing may be
        // rolled back.
        InputState.Press(InputState.Mouse, new(5, 5));
        Host.Run(0.1);
        InputState.Release(InputState.Mouse, new(5, 5));
        Host.Run(0.5);
        Assert.Equal((true, 0), (result.IsShown(), asked));
        // The answer takes its time, and the player presses once more.
        line.IsSilent = true;
        for (int press = 0; press < 2; press++)
        {
            InputState.PressKey(Key.Escape);
            InputState.ReleaseKey(Key.Escape);
            Host.Run(0.1);
        }
        line.IsSilent = false;
        Host.Run(0.5);
        // At 1.2 the new value is kept and no rollback is asked for. At 0.8, or with the spoiled
        // second attribute, exactly one is asked for in spite of two presses.
        Assert.Equal((false, takenBack), (result.IsShown(), asked));
    }

    /// <summary>The game was closed at the question, or a scene's end has closed it. The player is asked again until there is an answer.</summary>
    [Fact]
    public void What_was_not_decided_about_a_new_attribute_is_asked_again_in_the_castle()
    {
        // Entered twice: this first time supplies a real item to describe, and the second starts
        // from a profile that carries the open question about it.
        EquipmentPlayerItem item = SampleHeroes.Enter().GetHero("hero-maren")!.GetEquippedItem(EquipmentType.Weapon)!;
        JsonObject told = Attributes(item, 2);
        (told["equipment_id"], told["target_attribute"], told["price"]) = (item.m_Id, 0, "gold");
        SampleHeroes.Enter(profile => profile["inventory"]!["reroll"] = told);
        string[] kept = [];
        ScriptedLine.Use(("SMITHY.REROLL.KEEP", sent =>
        {
            kept = [.. kept, (string)sent["equipment_id"]!];
            return [];
        }));
        CastleScene.Register();
        // Two arrivals end without an answer. Closing the dialogs must not count as one, so
        // nothing is kept and the next arrival asks again.
        for (int arrival = 0; arrival < 2; arrival++)
        {
            Scenes.Load(SceneNames.Castle);
            Assert.True(Host.RunUntil(static () => UIManager.Instance?.IsDialogShown<EquipmentRerollResultDialog>() == true, 10), "nobody asks");
            Assert.Contains(Shown<Label>(), label => label.Text == Localization.Get(item.m_Data!.Name!));
            UIManager.Instance!.CloseAllDialogs();
            Assert.Empty(kept);
        }
        Scenes.Load(SceneNames.Castle);
        Host.RunUntil(static () => UIManager.Instance?.IsDialogShown<EquipmentRerollResultDialog>() == true, 10);
        Shown<Button>().Single(static button => button.Name == "NewButton").Click.Raise();
        Host.Run(1);
        // Exactly one request with this item's id, after which the profile holds no open question.
        Assert.Equal([item.m_Id], kept);
        Assert.Null(PlayerProfile.Instance.Inventory.Undecided);
    }

    /// <summary>
    /// Writes an item's attributes in the form of the server's answer. The change applies to the
    /// main attribute alone: at 0.8 a main value of 50 becomes 40, while the others go through as
    /// they are.
    /// </summary>
    static JsonObject Attributes(EquipmentPlayerItem item, float change) => new()
    {
        ["attributes"] = new JsonArray([.. item.Attributes.Select(one => new JsonObject
        {
            ["head"] = AttributeNames.Of(one.Type), ["val"] = one.IsMain() ? one.Value * change : one.Value,
            ["ix"] = one.Index, ["ref"] = one.EquipmentAttributeDataId, ["enh"] = one.UpgradeLevel,
        })]),
    };

    [Fact]
    public void Who_pays_with_something_else_than_gold_does_so_for_the_next_item_too()
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        PlayerProfile player = SampleHeroes.Enter();
        EquipmentPlayerItem[] items =
            [.. player.Inventory.GetEquipmentItems(sort: false, includeEquipped: true).Where(static item => item.CanReroll()).Take(2)];
        EquipmentEnhanceDialog smithy = UIManager.Instance!.GetDialog<EquipmentEnhanceDialog>()!;
        Open(items[0]);
        string first = Chosen;
        // Picks a chip that isn't selected yet among those for the price, leaving out chips that
        // serve another purpose.
        Shown<Chip>().First(static chip => !chip.Selected && chip.GetInParents<RerollResourceItem>() is not null).Click.Raise();
        string other = Chosen;
        Assert.NotEqual(first, other);
        // The choice must carry over to another item while the smithy stays open.
        Open(items[1]);
        Assert.Equal(other, Chosen);
        smithy.Hide();
        Host.Run(0.5);
        Open(items[1]);
        // Closing the smithy forgets the choice, so the same second item starts again with the
        // first way to pay.
        Assert.Equal(first, Chosen);

        // Shows the item and goes to the second tab, where the chips for the price stand.
        void Open(EquipmentPlayerItem item)
        {
            smithy.ShowEnhance(item);
            smithy.OnClickTab(1);
            Host.Run(0.3);
        }
    }

    /// <summary>
    /// The text of the selected way to pay; Single fails if none or more than one is selected.
    /// </summary>
    static string Chosen => Shown<Chip>().Single(static chip => chip.Selected && chip.GetInParents<RerollResourceItem>() is not null).Text;
}
