/*
 * Plays the castle's chests through their widgets: thawing, buying one at once, opening a ready
 * one and looking at a chest of the shop. Open enters a sample player with the wanted chests and
 * builds the castle; the tests then press places by index or buttons by name and compare the
 * player's chests, gold and crystals. The scripted line answers the requests and keeps what was
 * sent. The language is static, so the test that changes it sets it back.
 */
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>The chests along the castle's lower edge, from the victory that brings one to its last card.</summary>
public sealed class CastleChestTests : GameTest
{
    /// <summary>
    /// An opened chest brings 100 gold and no crystals, so a fall in crystals is the price alone.
    /// </summary>
    readonly ScriptedLine m_Line = ScriptedLine.Use(("NOTIFICATIONS.DELETE", static _ => []), ("NOTIFICATIONS.CREATE", static _ => []),
        ("EVENTS.CURRENT", static _ => new JsonObject { ["events"] = new JsonArray() }), ("HEROES.POWER.POST", static _ => []),
        ("LOOTBOXES.OPEN", static _ => new JsonObject { ["reward"] = new JsonObject { ["gold"] = 100, ["crystals"] = 0 } }));

    static PlayerProfile Player => PlayerProfile.Instance;

    /// <summary>
    /// Null keeps the chests that the sample player comes with; a list replaces them.
    /// </summary>
    void Open(params string[]? chests)
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        SamplePlayer.Enter(player =>
        {
            if (chests is not null) player["lootboxes"] = SampleChests.Of(chests);
        });
        Navigator.Current = GameNavigator.Instance;
        CastleScene.Create();
        Host.Run(0.5);
    }

    static HudLootbox[] Places => [.. Shown<Widget>().Select(static widget => widget.Get<HudLootbox>()).OfType<HudLootbox>()];

    void Press(int place)
    {
        ((Widget)Places[place].Object).Click.Raise();
        Host.Run(1);
    }

    /// <summary>
    /// Several open dialogs may hold a button of this name, and the last one shown is taken.
    /// </summary>
    void Press(string button)
    {
        Shown<Widget>().Last(widget => widget.Name == button).Click.Raise();
        Host.Run(1);
    }

    [Fact]
    public void Chests_thaw_one_after_the_other_and_hurry_for_crystals()
    {
        Open("frosty_chest closed", "frozen_chest closed");
        Assert.Equal([LootboxState.Opening, LootboxState.Closed], Player.Lootboxes.OfType<LootboxInfo>().Select(static chest => chest.GetState()));

        // The other one can only be had at once, and that is asked first.
        int crystals = Player.Gems;
        Press(1);
        Press("ButtonBuy");
        // The press on the button has only asked; the crystals go once SpendCrystals has agreed.
        Assert.Equal(crystals, Player.Gems);
        SpendCrystals();
        Assert.Equal((crystals - 12, true), (Player.Gems, UIManager.Instance!.IsDialogShown<LootboxOpenDialog>()));
        Assert.Null(Player.Lootboxes[1]);
        Assert.Equal(4, Places.Length);
        Assert.Equal(["LOOTBOXES.OPEN"], m_Line.Sent.Where(static action => action.StartsWith("LOOTBOXES", StringComparison.Ordinal)));
    }

    /// <summary>In Vietnamese, whose words for times are the longest.</summary>
    [Fact]
    public void Times_of_neighbouring_chests_never_touch()
    {
        const float Letters = 18, Between = 8;
        try
        {
            Localization.SetActiveLanguage(GameLanguage.Vietnamese, save: false);
            Localization.Init();
            Open("frosty_chest closed", "icebound_chest 59.9", "frosty_chest closed", "frosty_chest closed");
            Label[] times = [.. Shown<Label>().Where(static label => label.Name == "TimerText")];
            Assert.Equal(4, times.Length);
            // Smaller letters would keep the distance too, so their size is checked first.
            Assert.All(times, static time => Assert.Equal(Letters, time.DrawnSize));
            // Each label is paired with its right neighbour: four labels give three pairs.
            foreach ((Label left, Label right) in times.Zip(times.Skip(1)))
            {
                // Snow lies before a time that stands still.
                float begin = Shown<Widget>(right.Parent!.Children).Min(static widget => widget.WorldBox.Left);
                Assert.True(begin - left.WorldBox.Right > Between, $"'{left.Text}' runs into '{right.Text}'");
            }
        }
        finally
        {
            // Runs after a failed assertion too, so that later tests find English again.
            Localization.SetActiveLanguage(GameLanguage.English, save: false);
            Localization.Init();
        }
    }

    [Fact]
    public void A_ready_chest_opens_at_a_press_and_who_has_never_had_one_sees_no_places()
    {
        Open(chests: null);
        Assert.Empty(Places);
        // The 2 is the index of the place, where the chest is looked for below.
        Player.AddLootbox(SampleChests.Chest("frosty_chest 0", 2));
        Host.Run(2);
        Assert.Equal(LootboxState.Opened, Places[2].Info?.GetState());
        int gold = Player.Gold;
        Press(2);
        Assert.True(UIManager.Instance!.IsDialogShown<LootboxOpenDialog>());
        Assert.Equal((gold + 100, null), (Player.Gold, Player.Lootboxes[2]));
    }

    /// <summary>Whoever is short of crystals for a chest looks at others in the shop meanwhile: they have their own price, and their own buttons.</summary>
    [Fact]
    public void A_chest_of_the_shop_costs_what_it_says()
    {
        Open("icebound_chest 71.5");
        // With no crystals left the purchase can't go through and leads to the shop.
        Player.SetGems(0);
        Press(0);
        Press("ButtonBuy");
        Assert.True(UIManager.Instance!.IsDialogShown<ShopDialog>());
        ShopData lot = ShopDataStorage.Instance.GetChestsTabShopData(Player).First(static lot => lot.LootboxId is not null);
        LootboxContentDialog content = UIManager.Instance.GetDialog<LootboxContentDialog>()!;
        content.ShowCashboxLot(lot);
        Host.Run(1.5);
        Assert.Equal([$"{lot.PriceDiamonds}"], Prices());

        content.ShowLootboxContent(LootboxesDataStorage.Instance.Records.First());
        Host.Run(1.5);
        Assert.Equal([], Prices());

        // Looks inside the content dialog alone, since the shop may show prices too.
        IEnumerable<string> Prices() => Shown<Price>(content.Object.Children).Select(static price => price.Text);
    }
}
