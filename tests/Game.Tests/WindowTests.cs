using System.Diagnostics;

namespace Tyrmoria.Game.Tests;

public sealed class WindowTests
{
    /// <summary>X ends a program that is refused anything, unless the program has said otherwise before.</summary>
    [Fact, Slow]
    public async Task With_a_broken_graphics_driver_the_game_draws_by_itself()
    {
        Assert.SkipUnless(File.Exists("/usr/bin/Xvfb"), "There is no screen for a window that nobody sees");
        using CancellationTokenSource patience = new(TimeSpan.FromSeconds(60));
        using Process screen = Start(new("Xvfb", ["-displayfd", "1", "-screen", "0", "1280x720x24"]));
        ProcessStartInfo program = new("dotnet", [typeof(GameStart).Assembly.Location, "--battle", "1-1", "--draw", "opengl"])
        {
            Environment =
            {
                ["DISPLAY"] = $":{await screen.StandardOutput.ReadLineAsync(patience.Token)}",
                ["SDL_AUDIO_DRIVER"] = "dummy", ["LIBGL_DRIVERS_PATH"] = "/nonexistent"
            },
        };
        using Process game = Start(program);
        List<string> told = [];
        try
        {
            while (!told.Contains("The first picture is on the screen") && await game.StandardError.ReadLineAsync(patience.Token) is { } line) told.Add(line);
        }
        finally
        {
            game.Kill(entireProcessTree: true);
            screen.Kill();
        }
        Assert.Contains(told, static line => line.Contains("X refuses a request"));
        Assert.Equal("The first picture is on the screen", told[^1]);
    }

    static Process Start(ProcessStartInfo program)
    {
        program.RedirectStandardOutput = program.RedirectStandardError = true;
        return Process.Start(program)!;
    }
}
