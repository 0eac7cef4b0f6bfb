namespace Tyrmoria.Battle;

/// <summary>
/// A pool of lists. The caller must release each list exactly once; a list that is stored in a component is released when the component is removed.
/// </summary>
public sealed class ListPool<T>
{
    readonly Stack<List<T>> _pool;

    /// <param name="lists">how many lists are created in advance</param>
    /// <param name="capacity">how many elements each of them holds before it has to grow</param>
    public ListPool(int lists = 0, int capacity = 0)
    {
        _pool = new Stack<List<T>>(lists);
        for (int i = 0; i < lists; i++) _pool.Push(new List<T>(capacity));
    }

    /// <summary>The number of lists that are claimed and not yet released.</summary>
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
