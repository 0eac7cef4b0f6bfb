namespace Tyrmoria.Balance;

/// <summary>Walks records that name their successor. A chain that turns back on itself ends where it would begin anew.</summary>
static class Chain
{
    public static IEnumerable<T> Walk<T>(T? first, Func<T, T?> next) where T : class
    {
        HashSet<T> seen = new(ReferenceEqualityComparer.Instance);
        for (T? at = first; at is not null && seen.Add(at); at = next(at)) yield return at;
    }

    public static T? Last<T>(T? first, Func<T, T?> next) where T : class => Walk(first, next).LastOrDefault();

    /// <summary>Says what would end a chain too early. To be asked once, when everything on it has been read.</summary>
    public static void Check<T>(string table, string? start, Func<string, T?> find, Func<T, string?> next) where T : class
    {
        HashSet<string> seen = [];
        for (string? id = start; !string.IsNullOrEmpty(id);)
        {
            if (!seen.Add(id))
            {
                Log.Warning($"Balance '{table}': the way from '{start}' leads back to '{id}'");
                return;
            }
            if (find(id) is not { } record)
            {
                Log.Warning($"Balance '{table}': the way from '{start}' leads to '{id}', which is not there");
                return;
            }
            id = next(record);
        }
    }
}
