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
}
