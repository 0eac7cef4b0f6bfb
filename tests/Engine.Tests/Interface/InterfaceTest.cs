/*
 * Gives interface tests a host without a window, a sheet for widgets and a simulated finger. The
 * helpers put an event into InputState and then run the host, so its effect can be checked as soon
 * as they return. The static state is cleared before the host is made and again afterwards, so no
 * touch reaches the next test.
 */
using System.Numerics;
using Tyrmoria.Core;

namespace Tyrmoria.Engine.Tests;

/// <summary>A window of 1280 by 720 without a window, a finger and a sheet to put widgets on.</summary>
public abstract class InterfaceTest : IDisposable
{
    protected readonly OffscreenHost Host;
    protected readonly Canvas Sheet;

    protected InterfaceTest()
    {
        FrameLoop.Reset();
        InputState.Reset();
        Host = new OffscreenHost();
        Sheet = new Canvas("sheet");
    }

    public virtual void Dispose()
    {
        FrameLoop.Reset();
        InputState.Reset();
        Host.Dispose();
        GC.SuppressFinalize(this);
    }

    protected static Vector2 Middle(Widget widget) => new(widget.WorldBox.MidX, widget.WorldBox.MidY);

    protected void Press(Vector2 at, int finger = InputState.Mouse)
    {
        InputState.Press(finger, at);
        Host.Run();
    }

    protected void Release(Vector2 at, int finger = InputState.Mouse)
    {
        InputState.Release(finger, at);
        Host.Run();
    }

    protected void Click(Vector2 at)
    {
        Press(at);
        Release(at);
    }

    protected void Drag(Vector2 from, Vector2 to, int steps = 8)
    {
        Press(from);
        for (int i = 1; i <= steps; i++)
        {
            // The host runs after every step, so widgets see a path and not a jump. The last step
            // has the share 1 and ends exactly at the goal.
            InputState.Move(InputState.Mouse, Vector2.Lerp(from, to, (float)i / steps));
            Host.Run();
        }
        Release(to);
    }
}
