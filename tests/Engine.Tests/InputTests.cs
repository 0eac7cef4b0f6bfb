/*
 * Checks how presses, moves and releases that arrive between frames become touch phases. The tests
 * feed InputState and call Frame, which advances the loop by one tick and copies the touches out
 * as pairs of finger and phase. InputState and FrameLoop are static, so both are reset before and
 * after a test.
 */
using System.Numerics;
using Tyrmoria.Core;

namespace Tyrmoria.Engine.Tests;

public class InputTests : IDisposable
{
    public InputTests() => Dispose();

    public void Dispose()
    {
        FrameLoop.Reset();
        InputState.Reset();
    }

    static (int, TouchPhase)[] Frame()
    {
        FrameLoop.Tick(0.02);
        return [.. InputState.Touches.ToArray().Select(touch => (touch.FingerId, touch.Phase))];
    }

    [Fact]
    public void A_press_and_release_between_two_frames_is_still_seen_in_every_phase()
    {
        InputState.Press(1, new(10, 10));
        InputState.Move(1, new(30, 10));
        InputState.Release(1, new(40, 10));
        InputState.Press(1, new(500, 10));
        // Four events wait here, but a finger shows one phase a frame: Began, then Ended, and only
        // then the second press.
        Assert.Equal([(1, TouchPhase.Began)], Frame());
        Assert.True(InputState.AnyPressBegan);
        Assert.Equal([(1, TouchPhase.Ended)], Frame());
        // The move and the release are added up: 40 - 10 = 30.
        Assert.Equal(new Vector2(30, 0), InputState.Touches[0].Movement);
        Assert.False(InputState.AnyPressBegan);
        Assert.Equal([(1, TouchPhase.Began)], Frame());
        Assert.Equal([(1, TouchPhase.Stationary)], Frame());
    }

    [Fact]
    public void Fingers_are_told_apart_and_none_stays_pressed_when_the_window_loses_the_focus()
    {
        InputState.Press(1, new(10, 10));
        InputState.Press(2, new(90, 90));
        Frame();
        InputState.Move(2, new(95, 90));
        Assert.Equal([(1, TouchPhase.Stationary), (2, TouchPhase.Moved)], Frame());
        InputState.Press(3, new(50, 50));
        InputState.LetGo();
        // Finger 3 was pressed and let go before any frame saw it, so it still begins first and is
        // cancelled one frame later.
        Assert.Equal([(1, TouchPhase.Canceled), (2, TouchPhase.Canceled), (3, TouchPhase.Began)], Frame());
        Assert.Equal([(3, TouchPhase.Canceled)], Frame());
        Assert.Empty(Frame());
    }
}
