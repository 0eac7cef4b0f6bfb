/*
 * Builds a table of loots by race and rank from the balance rules, and looks up entries in it.
 * Init resolves loot ids through LootsDataStorage and sizes the table by the global maximum rank,
 * so both must be loaded before it runs.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>What the player gets for releasing a hero.</summary>
public sealed class UnitsDecomposeConfig
{
    public static UnitsDecomposeConfig Instance => field ??= new UnitsDecomposeConfig();

    /// <summary>By race, then by rank counted from 1.</summary>
    public List<LootData>?[][] m_UnitsDecompositionRules { get; private set; } = [];

    public void Init(JsonElement rules)
    {
        int ranks = GameData.Instance.Global.MaxUnitRank;
        // Every race gets its own row of nulls, so a rank without a rule stays null.
        m_UnitsDecompositionRules = [.. Enumerable.Range(0, (int)UnitRace.Count).Select(_ => new List<LootData>?[ranks])];
        rules.Rules("hero_decomposition", element =>
        {
            int race = element.Race(), rank = element.GetInt("rank");
            if (rank < 1 || rank > ranks) throw new FormatException($"'rank' must lie between 1 and {ranks}");
            // Rank 1 is stored at index 0. A second rule for the same race and rank replaces the
            // first.
            return m_UnitsDecompositionRules[race][rank - 1] = Loots(element, race, rank);
        });
    }

    public List<LootData>? GetDecompositionLoots(UnitRace race, int rank) => m_UnitsDecompositionRules.Inside((int)race)?.Inside(rank - 1);

    static List<LootData> Loots(JsonElement json, int race, int rank)
    {
        List<LootData> loots = [];
        // An unknown id is logged and skipped, so the list can be shorter than the rule, or even
        // empty.
        foreach (string? id in json.Objects("loots", static element => element.TextOrNone("loot_id")))
            if (LootsDataStorage.Instance.GetById(id) is { } loot) loots.Add(loot);
            else Log.Warning($"Balance 'hero_decomposition', race {race}, rank {rank}: no loot '{id}'");
        return loots;
    }
}
