using System.Diagnostics;
using Tyrmoria.Engine;
using Tyrmoria.Game;
using Tyrmoria.LocalServer;

namespace Tyrmoria.DevTools;

/// <summary>
/// The real game with its own server, only without a window. Both use one clock, which moves with the frames and stands still while other threads or the server
/// are working. So each run with the same seed is the same.
/// </summary>
sealed class WindowlessGame : IDisposable
{
    /// <summary>
    /// In seconds. A fight is decided by its frames, so these are short. Elsewhere nobody sees them, and only sounds would suffer from long ones.
    /// </summary>
    const double FightFrame = 1.0 / 60, Frame = 0.1;

    /// <summary>In so small a window everything has its usual place, but is painted in a sixteenth of the time.</summary>
    public const int WindowWidth = 320;
    static readonly TimeSpan s_Patience = TimeSpan.FromSeconds(60), s_Rest = TimeSpan.FromMilliseconds(2);
    static readonly DateTimeOffset s_Beginning = new(2026, 3, 2, 9, 0, 0, TimeSpan.Zero);

    readonly TemporaryDataFolder m_Folder = new();
    readonly OffscreenHost m_Host = new(WindowWidth, WindowWidth * 9 / 16);
    readonly SharedClock m_Clock;
    readonly Stopwatch m_SinceFrame = Stopwatch.StartNew();
    int m_Servers;

    /// <param name="language">null for the machine's language</param>
    public WindowlessGame(int seed, GameLanguage? language = null)
    {
        if (language is { } chosen) LocalPlayerPrefs.SetGlobalInt(GlobalPlayerPrefKey.language, (int)chosen);
        Chance.Sow(seed);
        string clock = DataFolder.File("clock");
        m_Clock = new SharedClock(clock);
        m_Clock.Set(s_Beginning);
        ServerTime.Clock = m_Clock;
        OwnServer.Program =
            () => new ProcessStartInfo("dotnet", [typeof(GameStart).Assembly.Location, "--serve", "--clock", clock, "--seed", $"{seed * 1000 + m_Servers++}"]);
        ArtLibrary.Shared.DrawsAtOnce = true;
        Layouts.Register(typeof(BaseDialog).Assembly);
        CastleScene.Register();
        MapScene.Register();
        BattleScene.Register();
    }

    public WeakLine Line { get; } = new();

    /// <summary>Seconds that the game has been played.</summary>
    public double Played { get; private set; }

    /// <summary>Runs in real time and doesn't wait for background work, as for players.</summary>
    public bool IsLive { get; init; }

    /// <summary>A new screen is shown, so a picture is drawn: that may fail as well.</summary>
    public bool IsWorthAPicture { get; set; }

    public void Open()
    {
        GameStart.ChooseServer(null);
        Lessons.Open();
        GameStart.Open();
    }

    /// <summary>The player closes the window.</summary>
    public void Close()
    {
        Line.IsCut = false;
        Line.Release();
        GameStart.Leave();
        FrameLoop.Reset();
        InputState.Reset();
    }

    public void KillServer() => OwnServer.Current?.Process?.Kill();

    /// <summary>The clock goes on without any frame.</summary>
    public void Sleep(TimeSpan time) => m_Clock.Advance(time);

    public void Run(double seconds = 0)
    {
        do
        {
            if (!IsLive) WaitForOthers();
            Line.Recover();
            double frame = IsLive ? WaitForFrame() : Scenes.ActiveName == SceneNames.Battle || Audio.Store is not null ? FightFrame : Frame;
            m_Clock.Advance(TimeSpan.FromSeconds(frame));
            FrameLoop.Tick(frame);
            Played += frame;
            seconds -= frame;
            if (!IsWorthAPicture) continue;
            IsWorthAPicture = false;
            m_Host.Picture().Dispose();
        }
        while (seconds > 0);
    }

    /// <summary>Waits for the next frame, and returns the seconds since the last one.</summary>
    double WaitForFrame()
    {
        TimeSpan left = TimeSpan.FromSeconds(FightFrame) - m_SinceFrame.Elapsed;
        if (left > TimeSpan.Zero) FrameLoop.Rest(left);
        double seconds = m_SinceFrame.Elapsed.TotalSeconds;
        m_SinceFrame.Restart();
        return seconds;
    }

    public bool RunUntil(Func<bool> condition, double longest)
    {
        for (double end = Played + longest; !condition(); Run())
            if (Played > end) return false;
        return true;
    }

    /// <summary>Waits for other threads and the server, while the game's time stands still.</summary>
    public void WaitForOthers()
    {
        long start = Stopwatch.GetTimestamp();
        while (IsSomethingUnderWay)
        {
            if (Stopwatch.GetElapsedTime(start) > s_Patience) throw new SessionFailure("Something that was begun never ends");
            FrameLoop.Rest(s_Rest);
            Thread.Yield();
        }
    }

    bool IsSomethingUnderWay => BackgroundWork.Running > 0 || Audio.Store is { IsIdle: false }
        || OwnServer.Current is { IsStarting: true } || (HttpTransfer.UnderWay > 0 && !Line.IsHeld);

    /// <summary>Saves what would be seen now, large enough to be read.</summary>
    public void Save(string pngFile)
    {
        const int Larger = 4;
        (int width, int height) = (Screen.Width, Screen.Height);
        Screen.Resize(width * Larger, height * Larger);
        m_Host.Save(pngFile);
        Screen.Resize(width, height);
    }

    public void Dispose()
    {
        Close();
        Line.Dispose();
        m_Host.Dispose();
        ServerTime.Clock = TimeProvider.System;
        m_Clock.Dispose();
        m_Folder.Dispose();
    }
}
