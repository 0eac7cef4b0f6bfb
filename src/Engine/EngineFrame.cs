using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;
using Tyrmoria.Core;

namespace Tyrmoria.Engine;

/// <summary>The engine's steps of a frame, in the order in which they run. Whoever has one adds it here.</summary>
static class EngineFrame
{
    [ModuleInitializer]
    [SuppressMessage("Usage", "CA2255", Justification = "Before any other listener, so that the order is the one below")]
    internal static void Install()
    {
        FrameLoop.Input += InputState.Advance;
        FrameLoop.Input += Pointers.Dispatch;
        FrameLoop.Animate += Tweens.Advance;
        FrameLoop.Layout += LayoutQueue.Run;
    }
}
