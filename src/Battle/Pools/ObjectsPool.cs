/*
 * Lends out objects from a stack, creating one when the stack is empty; each object resets itself
 * through OnRelease on its way back, so Claim can return it as it is.
 */
namespace Tyrmoria.Battle;

public interface IPoolObject
{
    /// <summary>Resets the object to the state of a new one.</summary>
    void OnRelease();
}

public sealed class ObjectsPool<T> where T : IPoolObject, new()
{
    readonly Stack<T> _objects;

    public ObjectsPool(int objects = 0)
    {
        _objects = new Stack<T>(objects);
        for (int i = 0; i < objects; i++) _objects.Push(new T());
    }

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
