using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>The stones that call heroes. Each is a material of the same name with a loot table of whole heroes.</summary>
static class SoulStoneSource
{
    public static JsonArray Stones(LootSource loots) => new([.. SourceFile.Read("soul_stones").Select(stone => Stone(stone.Key, stone.Value.Record(), loots))]);

    static JsonObject Stone(string id, JsonObject line, LootSource loots) => new()
    {
        ["id"] = $"stone_{id}",
        ["type"] = SoulStoneData.GetNumber(line.Word<SoulStoneType>("type")),
        ["loot_id"] = loots.Heroes($"heroes_of_{id}", line),
        ["material_id"] = id,
        ["crystals1"] = line["crystals1"]!.DeepClone(),
        ["crystals10"] = line["crystals10"]!.DeepClone()
    };
}
