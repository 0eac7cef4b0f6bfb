namespace Tyrmoria.Battle;

public interface IPoolObject
{
    /// <summary>Makes the object what it was when it was new.</summary>
    void OnRelease();
}

public sealed class ObjectsPool<T> where T : IPoolObject, new()
{
    readonly Stack<T> _objects = new();

    public int InUse { get; private set; }

    public T Claim()
    {
        InUse++;
        return _objects.TryPop(out T? item) ? item : new T();
    }

    public void Release(T item)
    {
        InUse--;
        item.OnRelease();
        _objects.Push(item);
    }
}
