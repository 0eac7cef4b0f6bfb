using System.Text.Json;

namespace Tyrmoria.DevTools;

/// <summary>The program names some records by their id: these must exist.</summary>
sealed class KnownIds : ICheck
{
    public IEnumerable<string> Run(JsonElement balance)
    {
        HashSet<string?> ids = [];
        foreach (IDataStorage table in BalanceTables.InOrder)
            ids.UnionWith(BalanceTree.Walk(balance, table.GetDeployName() + "/id").Select(static found => found.Value.GetString()));
        return BuiltInTexts.All().Where(found => Guid.TryParseExact(found.Text, "D", out _) && !ids.Contains(found.Text))
            .Select(static found => $"{found.File} knows a record '{found.Text}' that no table has");
    }
}
