/*
 * Lists named states of the shop for the preview, from full shelves to a used-up gift. Each entry
 * of Describe prepares sample data, opens the shop at a tab and may press a part of it. Data is
 * mostly set before the shop opens, because the views read it when they are drawn.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

sealed class ShopDialogPreview : Preview
{
    /// <summary>
    /// Builds a new object on each call: a JSON node can have only one parent, and one of the
    /// scripted answers puts the gift inside another object.
    /// </summary>
    static JsonObject Gift => new()
    {
        ["gold"] = 500, ["crystals"] = 5, ["materials"] = new JsonArray(new JsonObject { ["id"] = "memory_dust", ["amount"] = 20, ["is_rare"] = false }),
        ["count"] = 1, ["updated_at"] = "2026-05-14T20:00:00Z"
    };

    static ShopDialog Enter(int crystals = 900)
    {
        SamplePlayer.Enter();
        PlayerProfile.Instance.SetGems(crystals);
        ScriptedLine.Use(("CASHBOX.BUY", static _ => Gift), ("GESHEFT.GET", static _ => new JsonObject { ["reward"] = Gift }), ("DEALS.BUY", static _ => Gift));
        return Dialog<ShopDialog>();
    }

    /// <summary>
    /// ShowCashbox opens the shop and selects its own tab, so SelectTab has to come after it.
    /// </summary>
    static void Show(int tab, int crystals = 900)
    {
        ShopDialog shop = Enter(crystals);
        shop.ShowCashbox();
        shop.SelectTab(tab);
    }

    /// <summary>
    /// Puts the next view of each chest 2.6 hours ahead with a counter of 0, to show the cells with
    /// their countdown.
    /// </summary>
    static void Wait()
    {
        ShopDialog shop = Enter();
        foreach (AdRewardInfo chest in AdsManager.Instance.AdRewardInfos)
            chest.UpdateAdRewardInfo(new() { ["view_time"] = ServerTime.UtcNow.AddHours(2.6).ToString("O"), ["view_counter"] = 0 });
        shop.ShowCashbox();
    }

    static void ShowOffers(params string[] names)
    {
        SampleOffers.Enter(names);
        Dialog<ShopDialog>().ShowCashbox();
        Dialog<ShopDialog>().SelectTab(4);
    }

    static void ShowGifts(bool isTaken = false)
    {
        ShopDialog shop = Enter();
        // The deals are copied to an array first, so that the loop doesn't walk through the
        // profile's sequence while it records purchases there.
        if (isTaken)
            foreach (DealsData deal in PlayerProfile.Instance.FreeDailyDeals.ToArray())
                PlayerProfile.Instance.DealPurchasedUpdateInfo(deal.Id, new JsonObject { ["count"] = 1 });
        shop.ShowDealWithMaterial("crystals");
    }

    protected override void Describe()
    {
        Add("gold", static () => Show(0));
        Add("chests", static () => Show(1));
        Add("supplies", static () => Show(2, crystals: 120));
        Add("gifts", static () => ShowGifts());
        Add("no gifts yet", static () =>
        {
            ShopDialog shop = Enter();
            // Enters the sample player a second time, now with an empty list of missions, before
            // the deals are drawn.
            SamplePlayer.Enter(static profile => profile["missions"] = new JsonArray());
            shop.ShowDealWithMaterial("crystals");
        });
        Add("gifts taken", static () => ShowGifts(isTaken: true));
        Add("offers", static () => ShowOffers("friday_pot", "sunday_best", "keys_found", "penny_shelf"));
        Add("a mixture", static () => ShowOffers("friday_pot", "leftover_tuesday"));
        Add("no offers", static () => ShowOffers());
        Add("codes", static () => Show(5));
        // The names to press match fields of the cells without their prefix, such as m_Price here
        // and m_LootboxName for the free chest.
        Add("gold for crystals", static () => Show(0), press: "Price");
        Add("a chest", static () => Show(1), press: "Price");
        Add("a free chest", static () => Show(0), press: "LootboxName");
        Add("a waiting chest", static () => Wait(), press: "TimerBackground");
        Add("a gift", static () => ShowGifts(), press: "BuyButton");
    }
}
