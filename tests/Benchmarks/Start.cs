using System.Diagnostics;
using System.Globalization;

namespace Tyrmoria.Benchmarks;

/// <summary>The real program, from the command to its first picture.</summary>
static class Start
{
    const int Times = 5;

    public static readonly Measurement FirstPicture = new("program start to the first picture, second start on", "0.4 s", () =>
    {
        List<double> seconds = [];
        for (int i = 0; i <= Times; i++)
        {
            if (Run() is not { } time) return "no window on this machine";
            if (i > 0) seconds.Add(time);
        }
        seconds.Sort();
        return string.Create(CultureInfo.InvariantCulture, $"{seconds[Times / 2]:0.00} s");
    });

    static double? Run()
    {
        long start = Stopwatch.GetTimestamp();
        ProcessStartInfo info = new("dotnet", [Path.Combine(AppContext.BaseDirectory, "Tyrmoria.Game.dll")]) { RedirectStandardError = true };
        using Process game = Process.Start(info)!;
        try
        {
            while (game.StandardError.ReadLine() is { } line)
                if (line.Contains("first picture", StringComparison.Ordinal)) return Stopwatch.GetElapsedTime(start).TotalSeconds;
            return null;
        }
        finally { game.Kill(); }
    }
}
