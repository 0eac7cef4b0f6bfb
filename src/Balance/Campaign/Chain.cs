namespace Tyrmoria.Balance;

/// <summary>Walks records that name their successor. A circular chain ends before the first record that would be repeated.</summary>
static class Chain
{
    public static IEnumerable<T> Walk<T>(T? first, Func<T, T?> next) where T : class
    {
        HashSet<T> seen = new(ReferenceEqualityComparer.Instance);
        for (T? at = first; at is not null && seen.Add(at); at = next(at)) yield return at;
    }

    public static T? Last<T>(T? first, Func<T, T?> next) where T : class => Walk(first, next).LastOrDefault();

    /// <summary>Logs what would end a chain too early: a cycle or a missing record. Called once, after all records of the chain have been read.</summary>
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
