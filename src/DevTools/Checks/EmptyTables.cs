using System.Text.Json;

namespace Tyrmoria.DevTools;

/// <summary>A table without records leaves a screen empty. Only tables for developers' tests may be empty.</summary>
sealed class EmptyTables : ICheck
{
    static readonly string[] s_Rules = ["fuse_units", "equipment_attributes_reroll", "mission_economic_zones", "hero_decomposition"];
    static readonly HashSet<string> s_MayBeEmpty = ["test_squads", "test_missions"];

    public IEnumerable<string> Run(JsonElement balance) =>
        BalanceTables.InOrder.Select(static table => table.GetDeployName()).Concat(s_Rules)
        .Where(table => !s_MayBeEmpty.Contains(table) && balance.GetProperty(table).GetArrayLength() == 0)
        .Select(static table => $"{table}: nothing in it");
}
