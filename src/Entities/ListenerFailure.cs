using Tyrmoria.Core;

namespace Tyrmoria.Entities;

/// <summary>One failing listener must not keep a change from the others, nor end the frame.</summary>
public static class ListenerFailure
{
    public static void Report(object listener, Exception exception) => Log.Error($"{listener.GetType().Name} failed to hear a change", exception);
}
