using System.ComponentModel;
using System.Diagnostics;
using Tyrmoria.LocalServer;

namespace Tyrmoria.Game;

/// <summary>
/// The game server of this machine, for a game that joins no other: the game's program a second time. It begins before the
/// window opens. Whenever it is gone or hangs another one begins at the same address, and the game goes on where it was.
/// </summary>
sealed class OwnServer : Behaviour
{
    const string AnyPort = "http://127.0.0.1:0";
    const int TriesAtOneAddress = 3;
    const float LookSeconds = 0.1f, TrySeconds = 1, PatienceSeconds = 2, SilenceSeconds = 10;

    /// <summary>Of a window that is closed.</summary>
    static readonly TimeSpan s_LongestEnd = TimeSpan.FromSeconds(1);

    Task<ServerProcess> m_Starting;
    ServerProcess? m_LookedAfter;
    string? m_Address;
    double m_NextLook;
    int m_Failures;
    CancellationTokenSource m_GivenUp = new();
    double m_BegunAt;

    /// <summary>Seconds of frames since the present one was begun, or was there: a machine that sleeps or stalls isn't held against it.</summary>
    float m_Time;

    float m_LongestSilence = SilenceSeconds;
    bool m_IsOthers;

    /// <summary>None in a game that was given a server.</summary>
    public static OwnServer? Current { get; private set; }

    /// <summary>The server of this machine needs no network.</summary>
    public static bool IsServerInReach => Current is not null || PlatformPlugins.HasInternet();

    /// <summary>Which program becomes the server; tests have one of their own.</summary>
    public static Func<ProcessStartInfo> Program { get; set; } = static () => ThisProgram.Again("--serve");

    public static OwnServer Open()
    {
        Current = new OwnServer();
        return new SceneObject("own server") { OutlivesScene = true }.Add(Current);
    }

    OwnServer() => m_Starting = Begin(AnyPort);

    Task<ServerProcess> Begin(string url)
    {
        m_BegunAt = GameTime.RealtimeSinceStartup;
        m_Time = 0;
        CancellationToken givenUp = (m_GivenUp = new()).Token;
        return Task.Run(() => Begin(url, givenUp));
    }

    static async Task<ServerProcess> Begin(string url, CancellationToken givenUp)
    {
        // While the server begins: the first call will need it, and the first use of the system's cryptography takes its time.
        _ = Task.Run(static () => DoorPass.OfHost(""), givenUp);
        ServerProcess process = await ServerProcess.Start(Program(), Folder, url, givenUp: givenUp);
        // The texts belong to the frame loop.
        if (process.Replacement is { } instead) FrameLoop.Post(() => Tell(instead));
        return process;
    }

    static void Tell(Replacement instead)
    {
        if (instead.Age is { } age) PlatformPlugins.TellPlayer("progress_from_copy", UIHelper.TimeLeft(age), Folder);
        else PlatformPlugins.TellPlayer("progress_lost", Folder);
    }

    /// <summary>The folder in which the server keeps its players.</summary>
    public static string Folder => Path.GetDirectoryName(GameConfig.LocalServerFile)!;

    internal ServerProcess? Process => m_Starting.IsCompletedSuccessfully ? m_Starting.GetAwaiter().GetResult() : null;

    internal bool IsStarting => !m_Starting.IsCompleted;

    /// <summary>It has told its address, and calls go there.</summary>
    public bool IsReady => m_Address is not null;

    /// <summary>Why it does not start; none while there is hope.</summary>
    public Exception? Failure => m_Starting.Exception?.GetBaseException();

    /// <summary>It was there and is gone. The next one is on its way.</summary>
    public bool IsGone { get; private set; }

    /// <summary>Where this game was led to another one's server, nothing else tells that it has ended.</summary>
    static float LongestWait => RequestsManager.Instance is { } line ? line.LongestWaitHere : 0;

    /// <summary>Starts the server anew after a <see cref="Failure"/>.</summary>
    public void TryAgain() => m_Starting = Begin(m_Failures < TriesAtOneAddress ? m_Address ?? AnyPort : AnyPort);

    /// <summary>Seconds since it should have said something. A new one isn't blamed for calls that have waited for the one before it.</summary>
    public float Silence => m_IsOthers ? LongestWait
        : IsStarting ? m_Time
        : Math.Min(LongestWait, m_Time);

    /// <summary>One that hangs is replaced like one that is gone. What it was doing happens whole or not at all.</summary>
    void Replace()
    {
        // A machine may just be slow.
        m_LongestSilence *= 2;
        // Friends may be playing there, and whoever has begun it by hand looks after it himself.
        if (GameServer.IsOnItsOwn(Folder)) return;
        Log.Warning("The game server runs but says nothing; another one begins");
        // The server ends, whichever game has begun it.
        GameServer.EndWhoeverWorksIn(Folder);
        m_IsOthers = false;
        if (IsStarting) m_GivenUp.Cancel();
        else if (Process is { } silent)
        {
            if (!silent.HasEnded) silent.Kill();
            silent.Dispose();
            IsGone = true;
        }
        TryAgain();
    }

    protected override void Update()
    {
        m_Time += GameTime.UnscaledDeltaTime;
        if (Silence > m_LongestSilence && Failure is null) Replace();
        if (GameTime.RealtimeSinceStartup < m_NextLook || !m_Starting.IsCompleted) return;
        if (IsReady) m_NextLook = GameTime.RealtimeSinceStartup + LookSeconds;
        if (Process is { } process) LookAfter(process);
        else if (m_Address is not null)
        {
            Log.Warning($"The game server does not come back yet: {Failure?.Message}");
            m_Failures++;
            m_NextLook += TrySeconds;
            TryAgain();
        }
    }

    void LookAfter(ServerProcess process)
    {
        if (m_Address != process.Address) Move(process.Address);
        if (m_LookedAfter != process) m_Time = 0;
        m_LookedAfter = process;
        m_IsOthers = process.WasLedToAnother;
        if (!process.HasEnded)
        {
            IsGone = false;
            m_Failures = 0;
        }
        else if (!process.WasLedToAnother || LongestWait > PatienceSeconds && GameTime.RealtimeSinceStartup - m_BegunAt > PatienceSeconds)
        {
            Log.Warning("The game server is gone; another one begins");
            IsGone = true;
            process.Dispose();
            TryAgain();
        }
        else IsGone = false;
    }

    /// <summary>Everybody knows the address from the endpoint document: with another one the game has to start anew.</summary>
    void Move(string address)
    {
        bool isFirst = m_Address is null;
        m_Address = address;
        GameConfig.UseLocalServer(address);
        if (!isFirst) UIManager.Instance?.RestartGame();
    }

    protected override void OnDestroyed()
    {
        if (Current == this) Current = null;
        // Nobody is left who could wait for one that is still starting, or for one that hangs.
        m_GivenUp.Cancel();
        try { Process?.End(s_LongestEnd); }
        catch (Exception reason) when (reason is Win32Exception or InvalidOperationException or IOException)
        {
            Log.Warning($"The game server may still run: {reason.Message}");
        }
    }
}
