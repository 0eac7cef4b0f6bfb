/*
 * Drives the shop and the dialogs that lead to it: missing gold or crystals, chests and soul
 * stones, promo codes, daily gifts and the layout of the shelves. The constructor sets up a scene
 * with a UIManager and enters the sample player before a test begins, and a test adds the server's
 * answers through ScriptedLine where it needs them. Actions go through the navigator, raised
 * clicks or mouse input, Host.Run lets game time pass, and the results are read from the shown
 * widgets and from PlayerProfile.
 */
using System.Numerics;
using System.Text.Json.Nodes;
using SkiaSharp;
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

public sealed class ShopTests : GameTest
{
    /// <summary>
    /// Looked up anew at each use, so it follows whichever UIManager is the current instance.
    /// </summary>
    static ShopDialog Dialog => UIManager.Instance!.GetDialog<ShopDialog>()!;
    /// <summary>
    /// Single makes this fail unless exactly one shown tab is selected.
    /// </summary>
    static string Tab => Shown<Tab>().Single(static tab => tab.Selected).Text;

    public ShopTests()
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        SamplePlayer.Enter();
    }

    /// <summary>
    /// Takes the last shown widget of that name, as several may carry it, and then runs a moment so
    /// that the press can take effect.
    /// </summary>
    void Click(string id)
    {
        Shown<Widget>().Last(widget => widget.Name == id).Click.Raise();
        Host.Run(0.1);
    }

    [Fact]
    public void Whoever_is_short_of_something_comes_to_where_it_is()
    {
        ScriptedLine.Use();
        MaterialsDataStorage materials = MaterialsDataStorage.Instance;
        // Without a wish the shop opens on gold, with the id of crystals on the gifts, and with
        // the id of gold on gold again.
        foreach ((string? wanted, string tab) in new[] { (null, "Gold"), (materials.Crystals!.Id, "Gifts"), (materials.Gold!.Id, "Gold") })
        {
            Navigator.Current.Open(GameNavigator.Shop, wanted);
            Assert.Equal(tab, Tab);
        }
        // From the preview of a chest, which gives way.
        PlayerProfile.Instance.SetGems(3);
        Dialog.SelectTab(1);
        Host.Run(0.1);
        Click("Price");
        Host.Run(1);
        Click("ButtonBuy");
        Host.Run(5);
        // The preview has closed, the gifts are open and the three crystals are still there: the
        // chest cost more than the player had, and nothing was taken.
        Assert.Equal(("Gifts", false, 3), (Tab, UIManager.Instance!.IsDialogShown<LootboxContentDialog>(), PlayerProfile.Instance.Gems));

        // At once, and not again after it was closed.
        Dialog.Hide();
        // Four are asked for and three are held. No frame runs before the next check, so the shop
        // must open within this very call.
        Assert.False(PlayerProfile.Instance.TrySpendGems(4, redirectToShopOnFail: true));
        Assert.True(Dialog.IsShown());
        Dialog.Hide();
        // Long enough for a second, delayed opening to show itself.
        Host.Run(5);
        Assert.False(Dialog.IsShown());
        Assert.Empty(Complaints);
    }

    /// <summary>"Open" becomes "Buy" when the last stone of a kind is broken. Whoever presses on without looking keeps the crystals.</summary>
    [Theory, InlineData(0.8), InlineData(2)]
    public void Whoever_breaks_stones_in_haste_buys_none(double pause)
    {
        ScriptedLine.Use(("MATERIALS.USE", static _ => new JsonObject { ["reward"] = new JsonObject { ["gold"] = 1 } }));
        Navigator.Current.Open("MageTower");
        Host.Run(1);
        SoulStoneData stone = SoulStones.List()[0];
        int crystals = PlayerProfile.Instance.Gems;
        // The place is measured once, before the first stone is broken, so the presses keep
        // hitting the same spot whatever the button there has become. WorldBox is in interface
        // units, hence the scale for the mouse.
        SKRect open = ((Widget)TutorialTargets.Find($"summon.single:{stone.MaterialId}")!).WorldBox;
        Vector2 at = new Vector2(open.MidX, open.MidY) * Interface.Scale;
        // Sixty seconds of game time give about 75 presses at a pause of 0.8 and about 30 at a
        // pause of 2.
        for (double end = GameTime.Time + 60; GameTime.Time < end; Host.Run(pause))
        {
            InputState.Press(InputState.Mouse, at);
            Host.Run();
            InputState.Release(InputState.Mouse, at);
        }
        // No stone left proves that the presses went on up to the last one; the unchanged crystals
        // prove that none of them bought another.
        Assert.Equal((0, crystals), (SoulStones.Held(stone), PlayerProfile.Instance.Gems));
    }

    /// <summary>The best stands first, and only of the rare ones nobody is a stranger.</summary>
    [Fact]
    public void A_stone_promises_new_faces_only_where_there_are_any()
    {
        // The set is changed in place, so the test relies on the profile handing out its own set
        // and not a copy.
        HashSet<string> met = PlayerProfile.Instance.UnitsEverOpened;
        met.Clear();
        // With the rare heroes met and the rest unknown, the legendary and the epic group must
        // promise a new face and the rare group a known one.
        met.UnionWith(UnitsDataStorage.Instance.GetAllHeroes().Where(static hero => hero.Rarity == Rarity.Rare).Select(static hero => hero.Id));
        SoulStoneData champions = SoulStonesDataStorage.Instance.Records.Single(static stone => stone.StoneType == SoulStoneType.Arena);
        UIManager.Instance!.GetDialog<LootboxContentDialog>()!.Open(champions);
        Host.Run(1);
        Assert.Equal(["Legendary", "a new face", "Epic", "a new face", "Rare", "a known face"],
            Shown<Label>().Where(static label => label.Name is "RarityText" or "WhoText").Select(static label => label.Text));
        // Where one epic hero is still a stranger, nobody else is named.
        met.UnionWith(UnitsDataStorage.Instance.GetAllHeroes().Where(static hero => hero.Rarity == Rarity.Epic).Select(static hero => hero.Id).Skip(1));
        LootData inside = LootsDataStorage.Instance.GetById(champions.LootId)!;
        // The first group, the legendary one, is cut off. The epic group then names its one
        // stranger, while the rare group, where everybody is known, still names ten.
        Assert.Equal([1, 10], SoulGroup.Of(inside)[1..].Select(static group => group.Coming.Count));
    }

    /// <summary>An unknown refusal of a code must not lock the shop either.</summary>
    [Fact]
    public void Refused_codes_leave_the_shop_open()
    {
        // The answer below reads this variable when it is asked, so a new value in the loop
        // changes the next refusal without a new script.
        int code = 0;
        ScriptedLine.Use(("GESHEFT.GET", _ => new JsonObject { ["code"] = code }));
        Navigator.Current.Open(GameNavigator.Shop);
        Dialog.SelectTab(5);
        foreach ((int refusal, string reason) in new[]
        {
            (ErrorCode.NobodyKnowsCode, "promocode_not_exists"),
            (ErrorCode.LastCodeNotNow, "promocode_not_available"), (ErrorCode.CodeIsUsed, "promocode_is_used")
        })
        {
            code = refusal;
            Host.Run(0.1);
            TextField field = Shown<TextField>().Single();
            field.Text = "SOUP";
            field.Submitted.Raise();
            // After the refusal the shop is unlocked, the typed code still stands there and the
            // same field has the focus.
            Host.Run(0.5);
            // It can be mended at once.
            Assert.Equal((false, "SOUP", field), (Dialog.IsLocked(), field.Text, TextField.Focused));
            Assert.Contains(Shown<Label>(), label => label.Text == Localization.Get(reason));
            Host.Run(5);
        }
    }

    /// <summary>Crystals are only given away here. When the day's gifts are gone, the notice alone says what brings more.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void Nobody_is_led_to_gifts_that_are_taken(bool isTaken)
    {
        ScriptedLine.Use();
        // Setting the count of each free deal to its maximum uses it up. The list is copied first,
        // because booking a purchase may change what is being walked through.
        if (isTaken)
            foreach (DealsData deal in PlayerProfile.Instance.FreeDailyDeals.ToList())
                PlayerProfile.Instance.DealPurchasedUpdateInfo(deal.Id, new() { ["count"] = deal.MaxPurchases, ["updated_at"] = "2026-05-14T20:00:00Z" });
        PlayerProfile.Instance.SetGems(3);
        Assert.False(PlayerProfile.Instance.TrySpendGems(100, redirectToShopOnFail: true));
        Host.Run(0.3);
        // One notice appears in both cases; the shop joins it while there are gifts to take.
        Assert.Equal((!isTaken, 1), (UIManager.Instance!.IsDialogShown<ShopDialog>(), Shown<Toast>().Count()));
    }

    [Fact]
    public void The_plus_beside_the_crystals_leads_to_crystals_or_says_what_brings_them()
    {
        ScriptedLine.Use();
        PlayerProfile player = PlayerProfile.Instance;
        MaterialData crystals = MaterialsDataStorage.Instance.Crystals!;
        Assert.True(WhereMore.Open(crystals) && UIManager.Instance!.IsDialogShown<ShopDialog>());
        UIManager.Instance!.CloseAllDialogs();

        foreach (DealsData deal in player.FreeDailyDeals.ToList())
            player.DealPurchasedUpdateInfo(deal.Id, new() { ["count"] = deal.MaxPurchases, ["updated_at"] = "2026-05-14T20:00:00Z" });
        // A day since the last collection gives the mine something to offer, so with the gifts
        // gone the way leads there.
        player.MineInfo.LastCollectionDateTime = ServerTime.UtcNow.AddDays(-1);
        Assert.True(WhereMore.Open(crystals) && UIManager.Instance.IsDialogShown<MineDialog>());
        UIManager.Instance.CloseAllDialogs();

        player.MineInfo.LastCollectionDateTime = ServerTime.UtcNow;
        // With the mine just emptied too, Open must return false and leave no dialog behind.
        Assert.False(WhereMore.Open(crystals) || UIManager.Instance.IsAnyDialogShown());
    }

    /// <summary>What was laid out for a high window would stand half below a low one.</summary>
    [Fact]
    public void Shelves_follow_a_window_that_changes()
    {
        ScriptedLine.Use();
        // The shelves are first laid out at 4:3 and then have to fit 16:9. The cards are measured
        // against Interface.Size, which is in the same units as WorldBox, not in window pixels.
        Screen.Resize(800, 600);
        Navigator.Current.Open(GameNavigator.Shop);
        Host.Run(0.5);
        Screen.Resize(1280, 720);
        Host.Run(0.5);
        Assert.All(Shown<Card>(), static card => Assert.InRange(card.WorldBox.Bottom, 0, Interface.Size.Y));
    }
}
