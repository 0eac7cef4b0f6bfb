/*
 * Passes simulated input to InputState and runs the game in between, so each method returns only
 * after at least one frame has followed its last event.
 */
using System.Numerics;
using Tyrmoria.Engine;

namespace Tyrmoria.DevTools;

/// <summary>Simulates mouse and keyboard. Places are in units of the interface.</summary>
sealed class Finger(WindowlessGame game)
{
    public void Press(Vector2 at, double seconds = 0)
    {
        InputState.Press(InputState.Mouse, at * Interface.Scale);
        // Even 0 seconds make one frame, so press and release never fall into the same one.
        game.Run(seconds);
        InputState.Release(InputState.Mouse, at * Interface.Scale);
        game.Run();
    }

    public void Drag(Vector2 from, Vector2 to)
    {
        const int Moves = 8;
        InputState.Press(InputState.Mouse, from * Interface.Scale);
        game.Run();
        for (int i = 1; i <= Moves; i++)
        {
            // Moves by eighths, with a frame after each: from 0 to 80 it passes 10, 20 and so on,
            // and reaches 80 before the release.
            InputState.Move(InputState.Mouse, Vector2.Lerp(from, to, (float)i / Moves) * Interface.Scale);
            game.Run();
        }
        InputState.Release(InputState.Mouse, to * Interface.Scale);
        game.Run();
    }

    public void Turn(Vector2 at, float wheel)
    {
        InputState.Move(InputState.Mouse, at * Interface.Scale);
        InputState.TurnWheel(new Vector2(0, wheel));
        game.Run();
    }

    public void Key(Key key)
    {
        InputState.PressKey(key);
        InputState.ReleaseKey(key);
        game.Run();
    }

    public void Type(string text)
    {
        InputState.Type(text);
        game.Run();
    }
}
