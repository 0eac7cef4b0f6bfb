using System.Text.Json.Nodes;
using Tyrmoria.Core;

namespace Tyrmoria.Sources;

/// <summary>
/// The table of units. A unit has what its role and its weapon give; its own line says who it is and what is different.
/// </summary>
static class UnitSource
{
    /// <summary>Keys of a unit's line that the table has as numbers, or doesn't have at all.</summary>
    static readonly HashSet<string> s_Words = ["race", "role", "rarity", "weapon", "hunts", "like", "worth"];

    public static JsonArray Units()
    {
        JsonObject source = SourceFile.Read("units"), abilities = SourceFile.Read("abilities");
        JsonArray table = [];
        foreach (UnitKind kind in Enum.GetValues<UnitKind>())
            foreach ((string id, JsonNode? line) in source.Part(kind.ToString()))
                table.Add(Unit(id, kind, line.Record(), source, abilities));
        return table;
    }

    /// <summary>How fast the abilities and the attack of a unit grow with their levels.</summary>
    public static LevelGrowth GrowthOf(string unit, JsonObject source) =>
        source.Part(nameof(UnitKind.Hero)).ContainsKey(unit) ? LevelGrowth.OfHeroes : LevelGrowth.OfOthers;

    /// <summary>How strong an enemy is, compared with what its health and its attacks alone would say; null for heroes and their helpers.</summary>
    public static double? WorthOf(string unit, JsonObject source)
    {
        foreach (UnitKind kind in (UnitKind[])[UnitKind.CommonEnemy, UnitKind.BossEnemy])
            if (source[kind.ToString()]?[unit] is JsonObject line) return line.Number("worth", missing: 1);
        return null;
    }

    static JsonObject Unit(string id, UnitKind kind, JsonObject line, JsonObject source, JsonObject abilities)
    {
        BattleRole role = line.Word<BattleRole>("role");
        JsonObject weapon = source.Part("weapons").Part(line.Text("weapon"));
        Rarity rarity = line.Has("rarity") ? line.Word<Rarity>("rarity") : Rarity.Common;
        string like = line.Has("like") ? line.Text("like") : id;

        JsonObject unit = new()
        {
            ["id"] = id,
            ["name"] = $"unit_{id}",
            ["history"] = $"unit_{id}_story",
            ["description"] = $"unit_{like}_text",
            ["prefab"] = like,
            ["icon"] = like,
            ["portrait"] = like,
            ["race"] = (int)line.Word<UnitRace>("race"),
            ["rarity"] = (int)rarity,
            ["unit_kind"] = (int)kind,
            ["battle_role"] = (int)role,
            ["rank"] = (int)rarity + 1,
            ["radius_collider"] = (int)(kind switch { UnitKind.BossEnemy => UnitRadius.Boss, UnitKind.BigBoss => UnitRadius.BigBoss, _ => UnitRadius.Big }),
            ["base_aa_dmg"] = GrowthOf(id, source).Attack(1),
            ["attack_modifier"] = line.Has("hunts") ? $"hunts_{line.Text("hunts")}" : "nearest",
            ["abilities"] = AbilitySource.Of(like, abilities),
        };
        if (kind != UnitKind.Hero) unit.Remove("history");
        unit.Take(source.Part("everybody"));
        unit.Take(source.Part("roles").Part(role.ToString()));
        unit.Take(weapon);
        foreach ((string key, JsonNode? value) in line)
        {
            if (s_Words.Contains(key)) continue;
            if (!unit.ContainsKey(key))
                throw new BalanceSourceException(line.Place(), $"a unit has no '{key}', only what stands under \"everybody\", its role and its weapon");
            unit[key] = value!.DeepClone();
        }
        return unit;
    }
}
