using System.Text.Json;

namespace Tyrmoria.DevTools;

/// <summary>
/// Nobody can grow rich by trading in circles. What is sold can be turned into other things: it is sold again, opened, called, released or exchanged. No such
/// chain may bring back more than it has cost.
/// </summary>
sealed class NoPriceGoesRound : ICheck
{
    /// <summary>More than any sensible chain from a thing back to gold has.</summary>
    const int Steps = 40;

    public IEnumerable<string> Run(JsonElement balance)
    {
        PriceList prices = new();
        string gold = MaterialsDataStorage.Instance.Gold!.Id;
        ILookup<string, (double Paid, (string Thing, double Amount)[] Got)> ways = Ways(prices.Things, gold)
            .ToLookup(static way => way.From, static way => (way.Paid, way.Got));

        // The most gold into which one of each thing can be turned, after so many steps. Each round of the loop looks one step further.
        Dictionary<string, double> worth = new() { [gold] = 1 }, before = worth;
        for (int step = 0; step < Steps; step++)
        {
            before = worth;
            worth = ways.Where(way => way.Key != gold).ToDictionary(static way => way.Key, way => way.Max(one => Sum(one.Got, before) / one.Paid));
            worth[gold] = 1;
        }

        foreach (PricedThing thing in prices.Things.Where(thing => thing.Money == gold && worth.GetValueOrDefault(thing.Thing) * thing.Amount > thing.Price))
            yield return $"{thing.Name} costs {thing.Price} gold and can be turned into {worth[thing.Thing] * thing.Amount:0}";
        foreach ((string thing, double value) in worth.Where(one => one.Value > before.GetValueOrDefault(one.Key) * 1.0001))
            yield return $"'{thing}' can be turned into more of itself, again and again ({value:0} gold so far)";
    }

    static double Sum((string Thing, double Amount)[] things, Dictionary<string, double> worth) =>
        things.Sum(one => one.Amount * worth.GetValueOrDefault(one.Thing));

    static IEnumerable<(string From, double Paid, (string Thing, double Amount)[] Got)> Ways(List<PricedThing> sold, string gold)
    {
        foreach (PricedThing thing in sold) yield return (thing.Money, thing.Price, [(thing.Thing, thing.Amount)]);
        foreach (LootboxData chest in LootboxesDataStorage.Instance.Records) yield return (chest.Id, 1, [.. Contents.Of(chest)]);
        foreach (MaterialData material in MaterialsDataStorage.Instance.Records.Where(static material => material.CanSell()))
            yield return (material.Id, material.SellAmount, [(gold, material.SellPrice)]);
        foreach (EquipmentData item in EquipmentDataStorage.Instance.Records.Where(static item => item.CanSell()))
            yield return ($"item {item.Quality}", 1, [(gold, item.SellPrice)]);
        foreach (SoulStoneData stone in SoulStonesDataStorage.Instance.Records)
        {
            (string, double)[] called = [.. Contents.Of(LootsDataStorage.Instance.GetById(stone.LootId)!)];
            yield return (stone.MaterialId!, 1, called);
            if (stone.CrystalsForMultipleExchange > 0)
                yield return (MaterialsDataStorage.Instance.Crystals!.Id, stone.CrystalsForMultipleExchange / 10.0, called);
        }
        for (Rarity rarity = 0; rarity <= Rarity.Legendary; rarity++)
        {
            yield return ($"soul {rarity}", GameData.Instance.Global.GetSoulsToUnlockAmount(rarity), [($"hero {rarity}", 1)]);
            yield return ($"hero {rarity}", 1, [.. UnitsDecomposeConfig.Instance.m_UnitsDecompositionRules[0][0]!.SelectMany(Contents.Of)]);
        }
    }
}
