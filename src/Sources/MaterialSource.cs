using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>
/// Everything that is counted. For each hero there are two materials: the soul that is collected, and the card that stands for the whole hero.
/// </summary>
static class MaterialSource
{
    public static string SoulOf(string hero) => $"soul_{hero}";
    public static string CardOf(string hero) => $"card_{hero}";

    public static JsonArray Materials()
    {
        JsonArray table = [];
        foreach ((string id, JsonNode? line) in SourceFile.Read("materials"))
        {
            JsonObject source = line.Record();
            ItemQuality quality = source.Has("quality") ? source.Word<ItemQuality>("quality") : ItemQuality.None;
            table.Add(Material(id, source.Word<MaterialType>("type"), quality, $"material_{id}", $"material_{id}_text", $"i_{id}",
                (int)source.Number("level", 0), (int)source.Number("sell_price", 0)));
        }
        foreach (Hero hero in Hero.All())
        {
            ItemQuality quality = Numbering.OfHero(hero.Rarity);
            string picture = $"i_soul_{hero.Race.ToString().ToLowerInvariant()}";
            JsonObject soul = Material(SoulOf(hero.Id), MaterialType.Soul, quality, "soul_name", "soul_text", picture, 0, 0);
            JsonObject card = Material(CardOf(hero.Id), MaterialType.Unit, quality, $"unit_{hero.Id}", $"unit_{hero.Id}_text", picture, 0, 0);
            soul["unit_id"] = hero.Id;
            card["unit_id"] = hero.Id;
            table.Add(soul);
            table.Add(card);
        }
        return table;
    }

    static JsonObject Material(string id, MaterialType type, ItemQuality quality, string name, string text, string icon, int level, int price) => new()
    {
        ["id"] = id, ["name"] = name, ["description"] = text, ["icon"] = icon, ["type"] = type.ToString(), ["quality"] = ItemQualities.MaterialNumber(quality),
        ["level"] = level, ["sell_price"] = price, ["sell_amount"] = 1
    };
}

/// <summary>What other tables need to know of a hero.</summary>
sealed record Hero(string Id, UnitRace Race, Rarity Rarity)
{
    public static IEnumerable<Hero> All() => SourceFile.Read("units").Part(nameof(UnitKind.Hero)).Select(static hero =>
        new Hero(hero.Key, hero.Value.Record().Word<UnitRace>("race"), hero.Value.Record().Word<Rarity>("rarity")));
}
