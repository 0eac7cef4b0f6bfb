using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Tyrmoria.Engine;

/// <summary>
/// The engine's steps of a frame, in the order in which they run. Two more are added after these when
/// they are opened: <see cref="Audio"/> to the animations, <see cref="GameWindow"/> to the drawing.
/// </summary>
static class EngineFrame
{
    [ModuleInitializer]
    [SuppressMessage("Usage", "CA2255", Justification = "Before any other listener, so that the order is the one below")]
    internal static void Install()
    {
        FrameLoop.Input += InputState.Advance;
        FrameLoop.Input += Pointers.Dispatch;
        FrameLoop.Animate += Tweens.Advance;
        FrameLoop.Animate += PictureClock.AdvanceAll;
        FrameLoop.Layout += LayoutQueue.Run;
    }
}
