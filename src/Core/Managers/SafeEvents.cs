namespace Tyrmoria.Core;

/// <summary>Raises an event. An exception in one listener is logged, and the other listeners are still called.</summary>
public static class SafeEvents
{
    public static void RaiseSafely(this Action? listeners)
    {
        foreach (Action listener in Delegate.EnumerateInvocationList(listeners))
        {
            try { listener(); }
            catch (Exception exception) { Tell(listener, exception); }
        }
    }

    public static void RaiseSafely<T>(this Action<T>? listeners, T value)
    {
        foreach (Action<T> listener in Delegate.EnumerateInvocationList(listeners))
        {
            try { listener(value); }
            catch (Exception exception) { Tell(listener, exception); }
        }
    }

    static void Tell(Delegate listener, Exception exception) => Log.Error($"{listener.Method.DeclaringType?.Name} could not take an event", exception);
}
