using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>Offers as the server would make them, taken from its own file.</summary>
static class SampleOffers
{
    /// <param name="names">of <c>offers.json</c></param>
    public static void Enter(params string[] names)
    {
        SamplePlayer.Enter();
        ScriptedLine.Use(("OFFER.FETCH", _ => Reply(names)), ("OFFER.BUY", static _ => new JsonObject { ["gold"] = 500, ["crystals"] = 5 }));
        Tell(names);
    }

    /// <summary>Gives the offers to the present player.</summary>
    public static void Tell(params string[] names)
    {
        PromoOffersManager.Instance.Reset();
        PromoOffersManager.Instance.Take(Reply(names));
    }

    static JsonObject Reply(string[] names) => new() { ["offers"] = new JsonArray([.. names.Select(static name => (JsonNode)Offer(name))]) };

    static JsonObject Offer(string name)
    {
        JsonObject line = SourceFile.ParseWithIds("server/offers.json")[name]!.AsObject();
        string[]? price = ((string?)line["price"])?.Split(" x");
        JsonArray slots = [.. line["loot"]!.AsArray().Select(static (loot, i) => (JsonNode)new JsonObject
        {
            ["slot"] = i, ["loot_id"] = ((string)(loot is JsonArray turns ? turns[0] : loot)!).Replace(' ', '_').ToLowerInvariant()
        })];
        return new()
        {
            ["db_id"] = name, ["vrekName"] = name, ["end"] = ServerTime.UtcNow.AddHours((int)line["hours"]! - 0.3).ToString("O"),
            ["name"] = $"offer_{name}", ["description"] = $"offer_{name}_text",
            ["value"] = line["value"]!.DeepClone(), ["gold"] = (int?)line["gold"] ?? 0,
            ["icon"] = line["icon"]!.DeepClone(), ["priority"] = line["priority"]!.DeepClone(),
            ["stars"] = (int?)line["stars"] ?? 0, ["slots"] = slots,
            ["price"] = new JsonObject
            {
                ["type"] = price?[0] switch { "gold" => 1, "crystals" => 2, null => 3, _ => 4 }, ["material_id"] = price?[0],
                ["amount"] = price is null ? 0 : int.Parse(price[1], System.Globalization.CultureInfo.InvariantCulture)
            },
        };
    }
}

sealed class StockFirstOfferDialogPreview : Preview
{
    static void Show(params string[] offers)
    {
        SampleOffers.Enter(offers);
        Dialog<StockFirstOfferDialog>().Show(PromoOffersManager.Instance.GetPrioritizedOffer()!);
    }

    protected override void Describe()
    {
        Add("for crystals", static () => Show("second_breakfast"));
        Add("a gift", static () => Show("spare_buttons"));
        Add("one of several", static () => Show("three_antlers", "long_table"));
        Add("a hero", static () => Show("keys_found", "long_table"));
        Add("a legend", static () => Show("old_legends"));
        Add("an ability", static () => Show("dented_pride"), press: "Abilities");
        Add("once more asked", static () => Show("second_breakfast"), 1.2f, press: "BuyButton");
    }
}

sealed class ExpeditionDialogPreview : Preview
{
    static void Show(int offer, int steps = 0, bool isWaiting = false)
    {
        SamplePlayer.Enter();
        ScriptedLine.Use(("AD.UNCONDITIONAL.REWARD", static _ => new JsonObject { ["reward"] = new JsonObject { ["gold"] = 700, ["crystals"] = 5 } }));
        AdOffersConfig.Instance.Init(SourceFile.ParseWithIds("ad_offers.json"));
        AdOffersManager.Instance.Reset();
        string now = ServerTime.UtcNow.ToString("O"), next = ServerTime.UtcNow.AddHours(isWaiting ? 2.7 : -1).ToString("O");
        AdOffersManager.Instance.Read([new JsonObject
        {
            ["slot_id"] = "errands", ["offer_id"] = offer, ["price_progress"] = steps, ["purchases"] = 0, ["start_time"] = now, ["next_step_time"] = next
        }]);
        Dialog<ExpeditionDialog>().Show();
    }

    protected override void Describe()
    {
        Add("first", static () => Show(1));
        Add("waiting", static () => Show(3, steps: 1, isWaiting: true));
        Add("the last step", static () => Show(2, steps: 1));
        Add("a step", static () => Show(3), 1.2f, press: "Button");
        Add("a chest", static () => Show(1), 1.2f, press: "Button");
    }
}
