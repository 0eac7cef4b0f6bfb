using System.Diagnostics;
using System.Globalization;
using SkiaSharp;
using Tyrmoria.Battle;
using Tyrmoria.Core;
using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.Benchmarks;

/// <summary>What the game takes from the machine in the fullest battle, and what battles leave behind.</summary>
static class BattleMemory
{
    const int FirstCounted = 20, LastCounted = 120, Compared = 10;
    const string Rest = "rest";
    const double Frame = 1 / 30.0, LongestBattle = 150, SecondsWatched = 60;

    static readonly TimeSpan s_LongestWait = TimeSpan.FromSeconds(5);
    static readonly ManualResetEventSlim s_Never = new();

    public static readonly Measurement AtReferenceSize = new("memory of the game in this battle at 1280x720", "200 MB", static () => InWindow("1280x720"));
    public static readonly Measurement Large = new("memory of the game in this battle at 1920x1080", "320 MB", static () => InWindow("1920x1080"));

    /// <summary>
    /// One scene after another, as for a player; a new game for each battle would measure what nobody does. The stores of pictures
    /// are a few megabytes fuller after one battle than after another, so ten are compared with ten.
    /// </summary>
    public static readonly Measurement Growth = new("growth of memory from the 20th to the 120th battle in a row", "1 %", static () =>
    {
        using OffscreenHost host = new();
        Layouts.Register(typeof(TestBattle).Assembly);
        BattleStart.LoadBalance();
        long first = 0, last = 0;
        for (int i = 1; i <= LastCounted; i++)
        {
            Fight((ulong)i, host);
            if (i is > FirstCounted - Compared and <= FirstCounted) first += UsedHere() / Compared;
            if (i > LastCounted - Compared) last += UsedHere() / Compared;
        }
        FrameLoop.Reset();
        return string.Create(CultureInfo.InvariantCulture, $"{(last - first) * 100.0 / first:0.0} % of {first >> 20} MB");
    });

    static void Fight(ulong seed, OffscreenHost host)
    {
        const string Name = "fight";
        FightScene scene = new(seed);
        Scenes.Register(Name, () => scene);
        Scenes.Load(Name);
        FrameLoop.Tick(Frame);
        double end = GameTime.Time + LongestBattle;
        for (bool began = false; GameTime.Time < end
            && (!began || scene.Battle!.State == BattleState.StageInProgress); began |= scene.Battle!.State == BattleState.StageInProgress)
        {
            if (!began) BackgroundWork.WaitForResults(s_LongestWait);
            FrameLoop.Tick(Frame);
            // A picture each second of the game, with all its figures.
            if (GameTime.FrameCount % 30 != 0) continue;
            host.Picture().Dispose();
            while (ArtLibrary.Shared.PreloadsLeft > 0) s_Never.Wait(1);
        }
    }

    sealed class EmptyScene : Scene
    {
        protected override void Open() { }
    }

    sealed class FightScene(ulong seed) : Scene
    {
        public BattleControllerBehaviourTest? Battle { get; private set; }

        protected override void Open() => Battle = BattleStart.Open(TestBattle.NineAgainstNine(seed));
    }

    /// <summary>Back in a scene without a battle.</summary>
    static long UsedHere()
    {
        Scenes.Register(Rest, static () => new EmptyScene());
        Scenes.Load(Rest);
        FrameLoop.Tick(Frame);
        for (int i = 0; i < 3; i++)
        {
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive);
            GC.WaitForPendingFinalizers();
            s_Never.Wait(100);
        }
        using Process self = Process.GetCurrentProcess();
        return Used(self);
    }

    /// <summary>The most that the real program takes in the first minute, sounds and all.</summary>
    static string InWindow(string size)
    {
        ProcessStartInfo info = new("dotnet", [Path.Combine(AppContext.BaseDirectory, "Tyrmoria.Game.dll"), "--battle", "full", "--size", size])
        {
            RedirectStandardError = true
        };
        using Process game = Process.Start(info)!;
        game.ErrorDataReceived += static (_, _) => { };
        game.BeginErrorReadLine();
        long most = 0;
        for (Stopwatch watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < SecondsWatched; s_Never.Wait(500))
        {
            if (game.HasExited) return "no window on this machine";
            most = Math.Max(most, Used(game));
        }
        game.Kill();
        return $"{most >> 20} MB";
    }

    /// <summary>
    /// What a task manager shows: memory that is there and belongs to nobody else. What is only reserved, such as the stack of a
    /// thread, counts nowhere.
    /// </summary>
    static long Used(Process process)
    {
        string file = $"/proc/{process.Id}/smaps_rollup";
        process.Refresh();
        if (!File.Exists(file)) return process.PrivateMemorySize64;
        long kilobytes = 0;
        foreach (string line in File.ReadLines(file))
            if (line.StartsWith("Private_", StringComparison.Ordinal))
                kilobytes += long.Parse(line.Split(' ', StringSplitOptions.RemoveEmptyEntries)[1], CultureInfo.InvariantCulture);
        return kilobytes << 10;
    }
}
