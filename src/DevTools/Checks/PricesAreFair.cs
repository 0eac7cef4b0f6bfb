using System.Text.Json;
using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.DevTools;

/// <summary>
/// No price is a trick: nothing is sold that is free elsewhere, a larger amount and a sale cost less apiece, what soon costs more is marked as a sale, nothing
/// costs more than it is worth, offers save as much as they say, a bought hammer finds something for its price, and opening a chest of the castle at once costs
/// less than a chest of the shop.
/// </summary>
sealed class PricesAreFair : ICheck
{
    /// <summary>Allows for small differences, because prices are not that exact.</summary>
    const double Boast = 1.1;

    /// <summary>The share of a hammer's price that the poorest slab of the garden gives back. A slab with crystals gives back all of it.</summary>
    const double PoorestSlab = 1 / 3.0;

    public IEnumerable<string> Run(JsonElement balance)
    {
        PriceList prices = new();
        string crystals = MaterialsDataStorage.Instance.Crystals!.Id;
        HashSet<string?> free = [.. GameData.Instance.Global.AdsRewards.Select(static chest => chest.m_LootboxId)];
        foreach (PricedThing thing in prices.Things)
        {
            if (free.Contains(thing.Thing)) yield return $"{thing.Name} is free in the shop";
            (double worth, double cost) = (prices.Worth(thing.Thing) * thing.Amount, prices.Worth(thing.Money) * thing.Price);
            if (cost > worth * Boast) yield return $"{thing.Name} costs {cost:0} gold and is worth {worth:0}";
            if (prices.Things.Find(other => IsBetterThanItLooks(other, thing)) is { } better) yield return $"{thing.Name} costs more apiece than {better.Name}";
            if (prices.Things.Find(other => IsSoonDearer(thing, other)) is { } later)
                yield return $"{thing.Name} costs {thing.Price}, soon {later.Price}, and doesn't say that this is a sale";
        }
        int cheapest = prices.Things.Where(thing => LootboxesDataStorage.Instance.HasData(thing.Thing) && thing.Money == crystals)
            .Min(static thing => thing.Price);
        foreach (LootboxData chest in VictoryChests())
            if (FormulaHelper.CalculateInstantOpenPrice(chest.OpenTime, GameData.Instance.Global) is var haste && haste >= cheapest)
                yield return $"lootboxes of '{chest.Id}': to open it at once costs {haste} crystals, and a better one in the shop {cheapest}";
        foreach ((string name, JsonNode? line) in ServerSource.Read("offers"))
        {
            JsonObject offer = line.Record();
            if (!offer.Has("price")) continue;
            // Of things that take turns, the cheapest one counts.
            double inside = offer.List("loot")
                .Sum(thing => thing is JsonArray turns ? turns.Min(one => prices.Worth((string)one!)) : prices.Worth((string)thing!));
            double value = (offer.Number("gold", 0) + inside) / prices.Worth(offer.Text("price"));
            if (offer.Number("value") > value * Boast)
                yield return $"server/offers.json of '{name}': worth {value:0.0} times its price, not {offer.Number("value")}";
        }
        (double load, int dearest) = (FullCart(prices), GameData.Instance.IdleGrind.m_InstantCollectPrices.Max());
        if (dearest * prices.Worth("crystals x1") > load * Boast)
            yield return $"config: to have the cart brought at once costs up to {dearest} crystals, and a full one is worth {load:0} gold";
        FieldOfDreamsEventData garden = FieldOfDreamsEventDataStorage.Instance.Records.First();
        double hammer = garden.HammerPurchasePrice * prices.Worth("crystals x1") / garden.HammerPurchaseAmount;
        foreach (string slab in ServerSource.Read("events").Part("field").Texts("others"))
            if (prices.Worth(slab) < hammer * (slab.StartsWith("crystals", StringComparison.Ordinal) ? 1 : PoorestSlab))
                yield return $"server/events.json: '{slab}' is worth {prices.Worth(slab):0} gold, and a hammer costs {hammer:0}";
    }

    /// <summary>The worth of a full cart in the last part of the campaign, where it holds most.</summary>
    static double FullCart(PriceList prices)
    {
        JsonObject road = ServerSource.Read("idle").Part("road_loot");
        List<IdleGrindReward> zones = IdleGrindRewardsConfig.Instance.m_Rewards;
        TimeSpan time = TimeSpan.FromSeconds(GameData.Instance.IdleGrind.MaxCollectingSeconds);
        double gold = zones[^1].m_GoldReward * time.TotalMinutes;
        return gold + gold / road.Number("memory_dust_for_gold") * prices.Worth("memory_dust x1")
            + time.TotalHours * road.Part("each_hour").Part($"{zones.Count}").Sum(find => prices.Worth(find.Key) * (double)find.Value!);
    }

    static IEnumerable<LootboxData> VictoryChests() =>
        ServerSource.Read("victories").Part("castle_chests").Select(static kind => kind.Value.Record()).Where(static kind => kind.Has("which"))
            .SelectMany(static kind => kind.Part("which")).Select(static chest => LootboxesDataStorage.Instance.GetById(chest.Key)!).Distinct();

    /// <summary>A player who sees both would expect the larger amount, or the one on sale, to be cheaper.</summary>
    static bool IsBetterThanItLooks(PricedThing other, PricedThing thing) =>
        other.Thing == thing.Thing && other.Money == thing.Money && other.Each < thing.Each
            && other.Levels.First <= thing.Levels.Last && thing.Levels.First <= other.Levels.Last
        && (thing.IsSale ? !other.IsSale : !other.IsSale && other.Amount < thing.Amount);

    /// <summary>At the market's next level the player sees the same thing for more, and would have bought it before.</summary>
    static bool IsSoonDearer(PricedThing thing, PricedThing later) =>
        later.Thing == thing.Thing && later.Money == thing.Money && later.Amount == thing.Amount && !thing.IsSale && !later.IsSale
            && thing.Levels.Last < later.Levels.Last && thing.Each < later.Each;
}
