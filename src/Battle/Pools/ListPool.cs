namespace Tyrmoria.Battle;

/// <summary>
/// Lists that are used again and again. Whoever claims one gives it back once; a list that is kept in a component goes
/// back when the component goes.
/// </summary>
public sealed class ListPool<T>
{
    readonly Stack<List<T>> _pool = new();

    /// <summary>How many are in use: claimed and not yet given back.</summary>
    public int InUse { get; private set; }

    public List<T> Claim()
    {
        InUse++;
        return _pool.TryPop(out List<T>? list) ? list : [];
    }

    public void Release(List<T> list)
    {
        InUse--;
        list.Clear();
        _pool.Push(list);
    }
}
