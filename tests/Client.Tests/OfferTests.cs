using System.Text.Json.Nodes;
using Tyrmoria.Balance;

namespace Tyrmoria.Client.Tests;

public class OfferTests() : PlayerTest(
    ("OFFER.FETCH", static _ => s_Told.DeepClone().AsObject()), ("OFFER.BUY", static _ => s_Bought.DeepClone().AsObject()),
    ("AD.VIDEO.WATCHED", static _ => s_Chest.DeepClone().AsObject()),
    ("AD.UNCONDITIONAL.REWARD", static _ => s_Errand.DeepClone().AsObject()), ("/error", static _ => []))
{
    static JsonObject s_Told = [], s_Bought = [], s_Chest = [], s_Errand = [];

    static PromoOffersManager Offers => PromoOffersManager.Instance;
    static readonly DateTime s_Now = new(2026, 5, 14, 18, 20, 0, DateTimeKind.Utc);

    static string At(double hours) => s_Now.AddHours(hours).ToString("O");

    static JsonObject Offer(string name, int priority, double hours = 24, int price = 100, int type = 1, string? material = null) => new()
    {
        ["db_id"] = name, ["vrekName"] = name, ["end"] = At(hours), ["name"] = name, ["value"] = 2.5, ["priority"] = priority, ["login_show"] = priority > 3,
        ["slots"] = new JsonArray(new JsonObject { ["slot"] = 2, ["loot_id"] = "b" },
            new JsonObject { ["slot"] = 1, ["loot_id"] = "a" }, new JsonObject { ["slot"] = 3, ["loot_id"] = "" }),
        ["price"] = new JsonObject { ["type"] = type, ["material_id"] = material, ["amount"] = price },
    };

    void Fetch(params JsonObject[] offers)
    {
        Offers.Reset();
        s_Told = new() { ["offers"] = new JsonArray([.. offers]) };
        Offers.RefreshOffers(force: true);
        Answer();
    }

    static string?[] Walk(Func<PromoOfferInfo, PromoOfferInfo?> step, int steps)
    {
        List<string?> names = [];
        for (PromoOfferInfo? at = Offers.GetPrioritizedOffer(); names.Count < steps; at = at is null ? null : step(at)) names.Add(at?.Name);
        return [.. names];
    }

    [Fact]
    public void The_most_important_offer_comes_first_and_the_others_stand_in_a_circle()
    {
        JsonObject unpriced = Offer("unpriced", 9);
        unpriced.Remove("price");
        Fetch(Offer("third", 1), Offer("over", 9, hours: -1), Offer("first", 5), unpriced, Offer("second", 3, hours: 0.05));
        Assert.Equal(["first", "second", "third", "first"], Walk(Offers.FindNextOffer, 4));
        Assert.Equal(["first", "third", "second"], Walk(Offers.FindPrevOffer, 3));
        PromoOfferInfo first = Offers.GetPrioritizedOffer()!;
        Assert.Equal((60, "a b"), (first.GetDiscountInPercents(), string.Join(' ', first.Loots)));

        // Whoever has just come in is greeted by one of them, once.
        Offers.FixOffersOnLogin();
        Assert.Same(first, Offers.GetGreeting(any: false));
        Offers.AddShownOffer(first);
        Assert.Null(Offers.GetGreeting(any: true));

        // The next question comes when the first of them ends, not after the usual five minutes. What comes again stays the same object.
        Line.Sent.Clear();
        Clock.Advance(TimeSpan.FromMinutes(2.9));
        Offers.RefreshOffers(force: false);
        Clock.Advance(TimeSpan.FromMinutes(0.2));
        Assert.Equal(["first", "third", "first"], Walk(Offers.FindNextOffer, 3));
        Offers.RefreshOffers(force: false);
        Answer();
        Assert.Equal(["OFFER.FETCH"], Line.Sent);
        Assert.Same(first, Offers.GetPrioritizedOffer());

        // Another one has to wait. The same one doesn't come again, not even after the game was closed.
        Assert.Null(Offers.GetGreeting(any: true));
        Fetch(Offer("first", 5), Offer("third", 1));
        Assert.Equal("third", Offers.GetGreeting(any: true)?.Name);

        // Nor does one for which there isn't enough gold, until there is.
        Fetch(Offer("dear", 5, price: Player.Gold + 1));
        Assert.Null(Offers.GetGreeting(any: true));
        Player.AddGold(1);
        Assert.Equal("dear", Offers.GetGreeting(any: true)?.Name);

        // Nobody who has just lost is asked to pay.
        Offers.Rest();
        Assert.Null(Offers.GetGreeting(any: true));
    }

    /// <summary>Whoever waits for the offers goes on, at the start too.</summary>
    [Theory]
    [InlineData("""{ "offers": [{ "end": "tomorrow" }] }""")]
    [InlineData("""{ "offers": [{ "end": "2099-01-01T00:00:00Z", "price": { } }] }""")]
    [InlineData("""{ "code": 4007 }""")]
    [InlineData("{ }")]
    public void Nobody_waits_for_offers_that_cannot_be_read(string reply)
    {
        int finished = 0;
        void Count() => finished++;
        Fetch(Offer("old", 1));
        PromoOffersManager.OnOffersUpdateFinished += Count;
        s_Told = JsonNode.Parse(reply)!.AsObject();
        Offers.RefreshOffers(force: true);
        Answer();
        PromoOffersManager.OnOffersUpdateFinished -= Count;
        Assert.Equal((1, null), (finished, Offers.GetPrioritizedOffer()));
    }

    [Theory]
    [InlineData(1, null, 300, "gold 700")]
    [InlineData(2, null, 300, "crystals 700")]
    [InlineData(4, "trophy", 3, "trophy 2")]
    [InlineData(1, null, 5000, "gold 0")]
    public void An_accepted_purchase_is_booked_before_it_is_paid_and_leaves_the_list(int type, string? material, int price, string left)
    {
        s_Bought = new() { ["gold"] = 0, ["materials"] = new JsonArray(new JsonObject { ["id"] = "iron_dust", ["amount"] = 3 }) };
        Fetch(Offer("one", 1, price: price, type: type, material: material));
        Player.SetGold(1000);
        Player.SetGems(1000);
        Player.Inventory.RemoveMaterialById("trophy");
        Player.Inventory.AddMaterial("trophy", 5);
        int dust = Player.Inventory.GetMaterialsAmount("iron_dust");
        PaymentResult? shown = null;
        Offers.PurchaseOffer(Offers.GetPrioritizedOffer()!, bought => shown = bought);
        Answer();
        Assert.NotNull(shown);
        Assert.Equal(dust + 3, Player.Inventory.GetMaterialsAmount("iron_dust"));
        Assert.Equal(left, left.Split(' ')[0] switch
        {
            "gold" => $"gold {Player.Gold}",
            "crystals" => $"crystals {Player.Gems}",
            _ => $"trophy {Player.Inventory.GetMaterialsAmount("trophy")}"
        });
        Assert.Null(Offers.GetPrioritizedOffer());
    }

    [Fact]
    public void Who_comes_too_late_pays_nothing()
    {
        s_Bought = new() { ["code"] = ErrorCode.OfferIsGone };
        Fetch(Offer("one", 1));
        int gold = Player.Gold, answers = 0;
        Offers.PurchaseOffer(Offers.GetPrioritizedOffer()!, bought => answers += bought is null ? 1 : 100);
        Answer();
        Assert.Equal((1, gold), (answers, Player.Gold));
    }

    [Fact]
    public void A_waiting_chest_opens_when_the_server_says_so_and_one_claim_may_follow_another()
    {
        AdsManager ads = AdsManager.Instance;
        AdRewardInfo wooden = ads.AdRewardInfos[0];
        string id = wooden.Data.m_LootboxId!;
        List<int?> given = [];
        s_Chest = new() { ["reward"] = new JsonObject { ["gold"] = 50 }, ["lootbox"] = new JsonObject { ["view_time"] = At(4), ["view_counter"] = 0 } };
        int gold = Player.Gold;
        // The second press comes too early, the third is made by whoever hears of the first.
        ads.ShowChestAd(id, first =>
        {
            given.Add(first?.Gold);
            s_Chest = new() { ["code"] = ErrorCode.ChestWaits, ["lootbox"] = new JsonObject { ["view_time"] = At(3), ["view_counter"] = 0 } };
            ads.ShowChestAd(id, second => given.Add(second?.Gold));
        });
        ads.ShowChestAd(id, pressedTwice => given.Add(pressedTwice?.Gold));
        Answer();
        Assert.Equal([null, 50, null], given);
        Assert.Equal((gold + 50, s_Now.AddHours(3)), (Player.Gold, wooden.NextWatchTime));
        Assert.False(wooden.IsAdAvailable());
        Clock.Advance(TimeSpan.FromHours(3));
        Assert.True(wooden.IsAdAvailable());
    }

    [Fact]
    public void An_errand_takes_its_steps_survives_the_night_and_is_over_in_time()
    {
        AdOffersConfig.Instance.Init(SourceFile.ParseWithIds("ad_offers.json"));
        AdOffersManager errands = AdOffersManager.Instance;
        errands.Load();
        errands.Reset();
        Assert.True(errands.IsStepWaiting, "nobody has seen the board yet");
        errands.Refresh();
        List<string> told = [];
        AppAnalytics.Init(told.Add);
        AdOfferInfo errand = errands.Offers[0];
        List<int?> given = [];
        bool Step()
        {
            bool isTaken = errands.TryTakeStep(errand, static () => { }, reward => given.Add(reward?.Gold));
            Answer();
            return isTaken;
        }
        s_Errand = new() { ["reward"] = new JsonObject { ["gold"] = 10 } };

        // One step for the first chest, and the next one comes four hours later.
        Assert.Equal((false, true, false), (errand.HasTimeLimit(), Step(), Step()));
        Assert.Equal((2, 0, true), (errand.OfferData.m_Id, errand.PriceProgress, errand.HasTimeLimit()));
        Assert.False(errands.IsStepWaiting);
        Clock.Advance(TimeSpan.FromHours(4));
        Assert.True(errands.IsStepWaiting);
        Assert.Equal((true, 1, false), (Step(), errand.PriceProgress, Step()));

        // The server's clock counts. The step isn't lost.
        Clock.Advance(TimeSpan.FromHours(4));
        s_Errand = new() { ["code"] = ErrorCode.ChestWaits, ["lootbox"] = new JsonObject { ["view_time"] = At(9) } };
        Assert.Equal((true, false, 2), (Step(), Step(), errand.PriceProgress));
        AdOfferInfo again = AdOfferInfo.Deserialize(errand.Serialize())!;
        Assert.Equal((2, 2, s_Now.AddHours(9), errand.GetEndTime()), (again.OfferData.m_Id, again.PriceProgress, again.NextStepTime, again.GetEndTime()));
        Clock.Advance(TimeSpan.FromHours(1));
        s_Errand = new() { ["reward"] = new JsonObject { ["gold"] = 20 } };
        Assert.True(Step());
        Assert.Equal([10, null, 20], given);
        AppAnalytics.Init(static _ => { });
        Assert.Equal(["slot=errands number=1", "slot=errands number=2"],
            told.Where(static line => line.StartsWith("AdOfferCompleted", StringComparison.Ordinal))
                .Select(static line => string.Join(' ', line.Split(' ')[1..3])));

        // Nobody came for two days: the board begins again with the first chest.
        Assert.Equal(3, errand.OfferData.m_Id);
        Clock.Advance(TimeSpan.FromHours(49));
        errands.Refresh();
        Assert.Equal((1, 0), (errand.OfferData.m_Id, errand.PriceProgress));
    }

    [Fact]
    public void A_chest_stays_until_whoever_has_begun_to_earn_it_can_have_it()
    {
        AdOffersConfig.Instance.Init(SourceFile.ParseWithIds("ad_offers.json"));
        AdOfferSlotData slot = AdOffersConfig.Instance.m_Slots[0];
        AdOfferInfo errand = new(slot, slot.GetOffer(3)!);
        Clock.Advance(errand.GetEndTime() - s_Now - TimeSpan.FromHours(1));
        while (!errand.CanPurchase())
        {
            errand.IncrementPriceProgress();
            Clock.Advance(errand.NextStepTime - ServerTime.UtcNow);
            errand.Refresh();
            Assert.Equal(3, errand.OfferData.m_Id);
        }
    }

    [Fact]
    public void Each_castle_of_a_machine_has_errands_of_its_own_and_those_of_an_older_game_are_the_first_ones()
    {
        AdOffersConfig.Instance.Init(SourceFile.ParseWithIds("ad_offers.json"));
        AdOffersManager errands = AdOffersManager.Instance;
        int Board(string player)
        {
            Enter(told => told["user_id"] = player);
            errands.Load();
            errands.Refresh();
            return errands.Offers[0].PriceProgress;
        }
        Board("somebody");
        JsonObject old = errands.Offers[0].Serialize();
        (old["offer_id"], old["price_progress"]) = (2, 1);
        File.WriteAllText(AdOffersManager.SavePath, new JsonArray(old).ToJsonString());

        Assert.Equal(1, Board("first"));
        errands.Offers[0].WaitUntil(s_Now);
        Assert.Equal(0, Board("second"));
        errands.Offers[0].WaitUntil(s_Now);
        Assert.Equal((1, 0), (Board("first"), Board("second")));
    }
}
