namespace Tyrmoria.Battle;

/// <summary>
/// Lists that are used again and again. Whoever claims one gives it back once; a list that is kept in a component goes
/// back when the component goes.
/// </summary>
public sealed class ListPool<T>
{
    readonly Stack<List<T>> _pool;

    /// <param name="lists">how many are made in advance</param>
    /// <param name="capacity">how much each of them holds before it has to grow</param>
    public ListPool(int lists = 0, int capacity = 0)
    {
        _pool = new Stack<List<T>>(lists);
        for (int i = 0; i < lists; i++) _pool.Push(new List<T>(capacity));
    }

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
