using System.Diagnostics;
using System.Globalization;
using Tyrmoria.Core;
using Tyrmoria.LocalServer;

namespace Tyrmoria.Benchmarks;

/// <summary>What the game waits for when it starts its own server: from the command to the address.</summary>
static class ServerStart
{
    const int Times = 7;

    public static readonly Measurement Address = new("game server: start to its address, second start on", "0.5 s", () =>
    {
        string folder = DataFolder.File("server start");
        List<double> seconds = [];
        for (int i = 0; i <= Times; i++)
        {
            long start = Stopwatch.GetTimestamp();
            using ServerProcess server = ServerProcess.Start(folder).GetAwaiter().GetResult();
            if (i > 0) seconds.Add(Stopwatch.GetElapsedTime(start).TotalSeconds);
        }
        seconds.Sort();
        return string.Create(CultureInfo.InvariantCulture, $"{seconds[Times / 2]:0.00} s");
    });
}
