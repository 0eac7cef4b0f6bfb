/*
 * Keeps cleared dictionaries on a stack for Claim to hand out again, and creates a new one only
 * when the stack is empty.
 */
namespace Tyrmoria.Battle;

/// <summary>A pool of dictionaries. Releasing their values is left to the caller.</summary>
public sealed class DictionaryPool<TKey, TValue> where TKey : notnull
{
    readonly Stack<Dictionary<TKey, TValue>> _pool;

    public DictionaryPool(int dictionaries = 0, int capacity = 0)
    {
        _pool = new Stack<Dictionary<TKey, TValue>>(dictionaries);
        for (int i = 0; i < dictionaries; i++) _pool.Push(new Dictionary<TKey, TValue>(capacity));
    }

    public int InUse { get; private set; }

    public Dictionary<TKey, TValue> Claim()
    {
        InUse++;
        return _pool.TryPop(out Dictionary<TKey, TValue>? dictionary) ? dictionary : [];
    }

    public void Release(Dictionary<TKey, TValue> dictionary)
    {
        InUse--;
        // Clearing drops the entries but keeps the capacity the dictionary has grown to, which the
        // next claim profits from.
        dictionary.Clear();
        _pool.Push(dictionary);
    }
}
