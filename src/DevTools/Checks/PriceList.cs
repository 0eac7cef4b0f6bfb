using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.DevTools;

/// <summary>Something that a market or the shop sells at its usual price, or for less in a sale.</summary>
/// <param name="Levels">the levels of the market that sell it</param>
sealed record PricedThing(string Name, string Thing, int Amount, string Money, int Price, bool IsSale, (int First, int Last) Levels)
{
    public double Each => (double)Price / Amount;
}

/// <summary>What everything is worth in gold, according to the prices of markets and shop.</summary>
sealed class PriceList
{
    static readonly (int, int) s_AllLevels = (1, int.MaxValue);

    readonly LootWords m_Loots = new();
    readonly Dictionary<string, double> m_Gold = [];

    public List<PricedThing> Things { get; } = [];

    public PriceList()
    {
        foreach ((string name, JsonNode? line) in SourceFile.Read("cashbox")) Things.Add(OfShop(name, line.Record()));
        foreach ((string name, JsonNode? pool) in ServerSource.Read("markets").Part("market").Part("pools"))
            if (pool.Record().Has("lots"))
                Things.AddRange(pool.Record().List("lots").Select(static lot => lot.Record())
                    .Where(static lot => lot.Has("price")).Select(lot => OfMarket(name, lot, pool.Record().Has("sale") || lot.Has("sale"))));
        foreach ((string money, JsonNode? each) in ServerSource.Read("markets").Part("soul_market").Part("each"))
            Things.AddRange(OfSouls("soul_market", money, each.Record()));
        foreach ((string money, JsonNode? line) in ServerSource.Read("markets").Part("market").Part("pools").Part("guests").Part("prices"))
            Things.AddRange(OfSouls("guests", money, line.Record().Part("each")));
        foreach ((string rarity, JsonNode? price) in ServerSource.Read("markets").Part("soul_market").Part("each").Part("gold"))
            m_Gold[$"soul {rarity}"] = (int)price!;

        (string gold, string crystals) = (Words("gold x1").Thing, Words("crystals x1").Thing);
        m_Gold[gold] = 1;
        m_Gold[crystals] = Things.Where(thing => thing.Thing == gold && thing.Money == crystals).Average(static pack => 1 / pack.Each);
        Learn(gold);
        foreach (SoulStoneData stone in SoulStonesDataStorage.Instance.Records)
            m_Gold.TryAdd(stone.MaterialId!, stone.CrystalsForSingleExchange * m_Gold[crystals]);
        Learn(crystals);
        // The currencies of Arena, Tower and bosses are worth what they buy.
        foreach (PricedThing thing in Things)
            if (m_Gold.TryGetValue(thing.Thing, out double worth)) m_Gold.TryAdd(thing.Money, worth / thing.Each);

        void Learn(string money)
        {
            foreach (IGrouping<string, PricedThing> thing in Things.Where(thing => thing.Money == money && !thing.IsSale).GroupBy(static thing => thing.Thing))
                m_Gold.TryAdd(thing.Key, thing.Max(static one => one.Each) * m_Gold[money]);
        }
    }

    /// <param name="thing">a chest, the id of a material, or a reward as the sources write it</param>
    public double Worth(string thing) => LootboxesDataStorage.Instance.GetById(thing) is { } chest ? Sum(Contents.Of(chest))
        : MaterialsDataStorage.Instance.GetById(thing) is { } material ? Worth((Contents.Name(material), 1)) : Sum(Contents.Of(m_Loots[thing]));

    double Sum(IEnumerable<(string, double)> things) => things.Sum(Worth);

    double Worth((string Thing, double Amount) of) =>
        of.Amount * m_Gold.GetValueOrDefault(of.Thing, MaterialsDataStorage.Instance.GetById(of.Thing)?.SellPrice ?? 0);

    (string Thing, int Amount) Words(string words) =>
        LootboxesDataStorage.Instance.HasData(words) ? (words, 1)
        : m_Loots[words] is { m_Equipment.Length: > 0 } clothes ? (Contents.Name(clothes.m_Equipment[0]), 1)
        : (m_Loots[words].m_Materials[0].m_MaterialId!, m_Loots[words].m_Materials[0].m_Quantity);

    PricedThing OfShop(string name, JsonObject line)
    {
        (string thing, int amount) = line.Has("lootbox_id") ? (line.Text("lootbox_id"), 1)
            : Words(line.Has("material_id") ? $"{line.Text("material_id")} x1" : $"gold x{line.Number("quantity")}");
        return new PricedThing($"cashbox of '{name}'", thing, amount, Words("crystals x1").Thing,
            (int)line.Number("price_diamonds"), IsSale: false, s_AllLevels);
    }

    static IEnumerable<PricedThing> OfSouls(string pool, string money, JsonObject each) =>
        each.Select(
            line => new PricedThing($"server/markets.json: a soul of '{pool}'", $"soul {line.Key}", 1, money, (int)line.Value!, IsSale: false, s_AllLevels));

    PricedThing OfMarket(string pool, JsonObject line, bool isSale)
    {
        (string thing, int amount) = Words(line.Text("lot"));
        (string money, int price) = Words(line.Text("price"));
        return new PricedThing($"server/markets.json: '{line.Text("lot")}' of '{pool}'", thing, amount, money, price, isSale,
            line.Has("levels") ? ((int)line.List("levels")[0]!, (int)line.List("levels")[1]!) : s_AllLevels);
    }
}
