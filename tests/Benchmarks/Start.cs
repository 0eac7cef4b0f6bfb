using System.Diagnostics;
using System.Globalization;
using Tyrmoria.Core;

namespace Tyrmoria.Benchmarks;

/// <summary>
/// The real program with its own server, from the command to its first picture and to its first scene. Nobody has played in its folder, so that
/// is the first fight, whose figures take longer than the castle.
/// </summary>
static class Start
{
    const int Times = 5;

    /// <summary>The players of whoever measures stay as they are.</summary>
    static readonly string s_Folder = DataFolder.File("start");

    public static readonly Measurement FirstPicture = new("program start to the first picture and to the first fight", "0.4 s, 2 s", () =>
    {
        List<double> pictures = [], scenes = [];
        // The first start reads everything from the disk.
        for (int i = 0; i <= Times; i++)
        {
            if (Run() is not var (picture, scene)) return "no window on this machine";
            if (i == 0) continue;
            pictures.Add(picture);
            scenes.Add(scene);
        }
        pictures.Sort();
        scenes.Sort();
        return string.Create(CultureInfo.InvariantCulture, $"{pictures[Times / 2]:0.00} s, {scenes[Times / 2]:0.00} s");
    });

    static (double Picture, double Scene)? Run()
    {
        long start = Stopwatch.GetTimestamp();
        ProcessStartInfo info = new("dotnet", [Path.Combine(AppContext.BaseDirectory, "Tyrmoria.Game.dll")]) { RedirectStandardError = true };
        info.Environment["XDG_DATA_HOME"] = s_Folder;
        using Process game = Process.Start(info)!;
        try
        {
            double picture = 0;
            while (game.StandardError.ReadLine() is { } line)
            {
                double time = Stopwatch.GetElapsedTime(start).TotalSeconds;
                if (line.Contains("first picture", StringComparison.Ordinal)) picture = time;
                if (line.Contains("The scene is", StringComparison.Ordinal)) return (picture, time);
            }
            return null;
        }
        finally
        {
            game.Kill();
            // Its server ends a moment later.
            SpinWait.SpinUntil(static () => !File.Exists(Path.Combine(s_Folder, "Tyrmoria", "server", "address")), TimeSpan.FromSeconds(5));
        }
    }
}
