using System.Diagnostics;
using System.Globalization;
using System.Text.Json.Nodes;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.LocalServer;

namespace Tyrmoria.Benchmarks;

/// <summary>One action after another through the client's whole line to a server process that stores each of them.</summary>
static class SignedActions
{
    const int WarmUp = 1000, Actions = 10_000;
    static readonly TimeSpan s_Patience = TimeSpan.FromSeconds(30);

    public static readonly Measurement RoundTrip = new("signed action, stored, over loopback: median and 99 %", "1 ms, 5 ms", () =>
    {
        Log.Least = LogLevel.Error;
        DataFolder.Root = Directory.CreateTempSubdirectory("benchmark").FullName;
        using (ServerProcess server = ServerProcess.Start(Path.GetDirectoryName(GameConfig.LocalServerFile)!).GetAwaiter().GetResult())
        {
            GameConfig.UseLocalServer(server.Address);
            Wait(done => Authenticator.Instance.AuthenticateWithGuest(done, null));
            double[] times = new double[WarmUp + Actions];
            for (int i = 0; i < times.Length; i++)
            {
                long start = Stopwatch.GetTimestamp();
                Wait(done => GameRequest.SendAction("HEROES.POWER.POST", new JsonObject { ["power"] = i }, _ => done()));
                times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            }
            Array.Sort(times, WarmUp, Actions);
            return string.Create(CultureInfo.InvariantCulture, $"{times[WarmUp + Actions / 2]:0.00} ms, {times[WarmUp + Actions * 99 / 100]:0.00} ms");
        }
    });

    static void Wait(Action<Action> begin)
    {
        bool isDone = false;
        begin(() => isDone = true);
        if (!FrameLoop.RunUntil(() => isDone, s_Patience)) throw new TimeoutException("The server does not answer");
    }
}
