using System.Text.Json.Nodes;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

public sealed class OfferScreenTests : GameTest
{
    sealed class Place : Scene
    {
        protected override void Open()
        {
            Node scene = new("scene");
            scene.Add(new UIManager(scene));
            scene.Add(new OfferGreetings());
        }
    }

    static string? Open => UIManager.Instance!.GetTopDialog() is StockFirstOfferDialog
        ? PromoOffersManager.Instance.Available.First(offer => Shown<Label>().Any(label => label.Text == Localization.Get(offer.Description))).Name : null;

    void Click(string id)
    {
        Shown<Widget>().Last(widget => widget.Name == id).Click.Raise();
        Host.Run(0.1);
    }

    void Enter(params string[] offers)
    {
        Scenes.Register(SceneNames.Castle, static () => new Place());
        SampleOffers.Enter(offers);
        Scenes.Load(SceneNames.Castle);
        Host.Run(0.2);
    }

    [Fact]
    public void Offers_open_by_themselves_rarely_and_never_for_a_known_hero()
    {
        // Maren is with the player already.
        Enter("friday_pot", "keys_found");
        Assert.Equal("offer_friday_pot", Open);
        // The arrows lead in a circle, also to whom the player knows.
        Click("RightArrow");
        Assert.Equal("offer_keys_found", Open);
        UIManager.Instance!.CloseAllDialogs();
        Host.Run(0.2);
        Assert.Null(Open);
        Assert.Empty(Complaints);
    }

    /// <summary>In the shop as well: there the offer was to keep somebody who has long been with the player.</summary>
    [Fact]
    public void Whoever_has_the_hero_already_reads_what_another_one_is_good_for()
    {
        Preview.Play(Preview.Find("ShopDialog/offers")!, Host);
        string[] read = [.. Shown<Label>().Select(static label => label.Text)];
        Assert.Contains(Localization.Format("special_offer_known_hero", "Maren"), read);
        Assert.DoesNotContain(Localization.Get("offer_keys_found_text"), read);
    }

    /// <summary>Meanwhile the offers may have become old. They are asked for as soon as the castle is free.</summary>
    [Fact]
    public void Whoever_comes_back_to_the_window_finds_the_same_offer()
    {
        Enter("friday_pot", "keys_found");
        ServerTime.Update(ServerTime.UtcNow.AddMinutes(6), 0);
        FrameLoop.Focus(false);
        FrameLoop.Focus(true);
        Host.Run(0.2);
        Assert.Equal("offer_friday_pot", Open);
        int updated = 0;
        PromoOffersManager.OnOffersUpdateStarted += Count;
        UIManager.Instance!.CloseAllDialogs();
        Host.Run(0.2);
        PromoOffersManager.OnOffersUpdateStarted -= Count;
        Assert.Equal(1, updated);
        void Count() => updated++;
    }

    /// <summary>Nothing was given, and it can still be had: the player presses once more. What is gone closes, and is no reason to stop the game.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void An_offer_stays_open_as_long_as_it_can_be_had(bool isGone)
    {
        Enter("second_breakfast");
        ScriptedLine line = ScriptedLine.Use(("OFFER.BUY", static _ => new JsonObject { ["code"] = ErrorCode.OfferIsGone }),
            ("AD.VIDEO.MISSION.WATCHED", static _ => []));
        PromoOffersManager.Instance.Reset();
        PromoOffersManager.Instance.Take(new()
        {
            ["offers"] = new JsonArray(new JsonObject
            {
                ["db_id"] = "gift", ["vrekName"] = "gift", ["end"] = ServerTime.UtcNow.AddHours(1).ToString("O"),
                ["name"] = "gift", ["gold"] = 5, ["price"] = new JsonObject { ["type"] = (int)PromoOfferPrice.Ad, ["amount"] = 0 }
            }),
        });
        UIManager.Instance!.GetDialog<StockFirstOfferDialog>()!.Show(PromoOffersManager.Instance.GetPrioritizedOffer()!);
        Host.Run(1);
        // Something else is being claimed.
        line.IsSilent = !isGone;
        if (!isGone) AdsManager.Instance.ShowMissionWinVideo("token", static _ => { });
        Click("BuyButton");
        Host.Run(0.5);
        Assert.Equal((!isGone, null), (UIManager.Instance.IsDialogShown<StockFirstOfferDialog>(), CriticalErrorPanel.LastActiveError));
        line.IsSilent = false;
        Host.Run(0.5);
    }

    /// <summary>Whoever presses away a reward may hit the offer that opens under it.</summary>
    [Fact]
    public void Nothing_is_bought_before_it_was_seen_and_what_is_bought_has_gone()
    {
        Enter("second_breakfast", "spare_buttons");
        UIManager.Instance!.CloseAllDialogs();
        PromoOfferInfo offer = PromoOffersManager.Instance.GetPrioritizedOffer()!;
        UIManager.Instance.GetDialog<StockFirstOfferDialog>()!.Show(offer);
        int crystals = PlayerProfile.Instance.Gems;
        Click("BuyButton");
        Assert.Equal(crystals, PlayerProfile.Instance.Gems);
        Host.Run(1);
        Click("BuyButton");
        SpendCrystals();
        Assert.Equal((crystals - offer.PriceAmount + 5, false), (PlayerProfile.Instance.Gems, UIManager.Instance.IsDialogShown<StockFirstOfferDialog>()));
        Assert.True(UIManager.Instance.IsDialogShown<RewardDialog>());
    }

    /// <summary>Whoever has bought the last one of many looks at the first one then, and sees its name chosen.</summary>
    [Fact]
    public void The_offer_that_is_shown_has_its_name_in_sight()
    {
        Enter("friday_pot", "sunday_best", "keys_found", "penny_shelf", "old_legends", "dented_pride", "three_antlers");
        UIManager.Instance!.CloseAllDialogs();
        ShopDialog shop = UIManager.Instance.GetDialog<ShopDialog>()!;
        shop.ShowCashbox();
        shop.SelectTab(4);
        Host.Run(0.5);
        ScrollView names = Shown<ScrollView>().Single(static view => view.Horizontal);
        Assert.True(names.Farthest > 50, "all of them have room");
        names.ScrollPosition = names.Farthest;
        Host.Run(0.1);
        Shown<Chip>().Last().Click.Raise();
        PromoOffersManager.Instance.RefreshOffers(force: true);
        Host.Run(0.5);
        Assert.InRange(Shown<Chip>().Single(static chip => chip.Selected).WorldBox.Left, names.WorldBox.Left - 1, names.WorldBox.Right);
    }

    [Fact]
    public void Whoever_leaves_the_page_without_offers_open_finds_those_that_have_come()
    {
        Enter();
        ShopDialog shop = UIManager.Instance!.GetDialog<ShopDialog>()!;
        shop.ShowCashbox();
        shop.SelectTab(4);
        Host.Run(0.5);
        Assert.Contains(Shown<Label>(), static label => label.Text == Localization.Get("offers_empty"));

        ScriptedLine.Use(("OFFER.FETCH", static _ => new JsonObject
        {
            ["offers"] = new JsonArray(new JsonObject
            {
                ["db_id"] = "gift", ["vrekName"] = "gift", ["end"] = ServerTime.UtcNow.AddHours(1).ToString("O"),
                ["name"] = "gift", ["gold"] = 5, ["price"] = new JsonObject { ["type"] = (int)PromoOfferPrice.Ad, ["amount"] = 0 }
            }),
        }));
        ServerTime.Update(ServerTime.UtcNow.AddHours(6), 0);
        shop.Renew();
        Host.Run(0.5);
        Assert.Single(Shown<Chip>());
    }
}
