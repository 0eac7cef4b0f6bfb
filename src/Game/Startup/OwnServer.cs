using System.ComponentModel;
using System.Diagnostics;
using Tyrmoria.LocalServer;

namespace Tyrmoria.Game;

/// <summary>
/// The game server on this machine, for a game that joins no other one: a second process of the game's program. It starts before the window opens. Whenever
/// it has ended or hangs, another one starts at the same address, and the game goes on where it was.
/// </summary>
sealed class OwnServer : Behaviour
{
    const string AnyPort = "http://127.0.0.1:0";
    const int TriesAtOneAddress = 3;
    const float LookSeconds = 0.1f, TrySeconds = 1, PatienceSeconds = 2, SilenceSeconds = 10;

    /// <summary>How long a closed window waits for the server to end.</summary>
    static readonly TimeSpan s_LongestEnd = TimeSpan.FromSeconds(1);

    Task<ServerProcess> m_Starting;
    ServerProcess? m_LookedAfter;
    string? m_Address;
    double m_NextLook;
    int m_Failures;
    CancellationTokenSource m_GivenUp = new();
    double m_BegunAt;

    /// <summary>
    /// Seconds of frames since the present server was started or became ready. The frames' time is limited after a stall, so that a sleeping machine doesn't
    /// make the server look silent.
    /// </summary>
    float m_Time;

    float m_LongestSilence = SilenceSeconds;
    bool m_IsOthers;

    /// <summary>Null in a game that uses another server.</summary>
    public static OwnServer? Current { get; private set; }

    /// <summary>The server of this machine needs no network.</summary>
    public static bool IsServerInReach => Current is not null || PlatformPlugins.HasInternet();

    /// <summary>The program that is started as the server; tests have one of their own.</summary>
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
        // The first request needs the system's cryptography, and its first use is slow. So it happens while the server starts.
        _ = Task.Run(static () => DoorPass.OfHost(""), givenUp);
        ServerProcess process = await ServerProcess.Start(Program(), Folder, url, givenUp: givenUp);
        // Posted, because texts may only be used on the thread of the frame loop.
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

    /// <summary>The server has told its address, and requests are sent there.</summary>
    public bool IsReady => m_Address is not null;

    /// <summary>Why the server does not start; null while it still may.</summary>
    public Exception? Failure => m_Starting.Exception?.GetBaseException();

    /// <summary>The server was there and has ended. The next one is starting.</summary>
    public bool IsGone { get; private set; }

    /// <summary>
    /// How long the slowest request has been waiting. If this game uses the server of another game process, nothing else tells that the server has ended.
    /// </summary>
    static float LongestWait => RequestsManager.Instance is { } line ? line.LongestWaitHere : 0;

    /// <summary>Starts the server anew after a <see cref="Failure"/>.</summary>
    public void TryAgain() => m_Starting = Begin(m_Failures < TriesAtOneAddress ? m_Address ?? AnyPort : AnyPort);

    /// <summary>
    /// For how many seconds the server has been silent. A new server isn't blamed for requests that were already waiting for the one before it.
    /// </summary>
    public float Silence => m_IsOthers ? LongestWait
        : IsStarting ? m_Time
        : Math.Min(LongestWait, m_Time);

    /// <summary>Replaces a server that hangs, like one that has ended. Each request that it was working on is saved completely or not at all.</summary>
    void Replace()
    {
        // The machine may just be slow, so the next server gets more time.
        m_LongestSilence *= 2;
        // Friends may be playing there, and whoever has started the server by hand looks after it.
        if (GameServer.IsOnItsOwn(Folder)) return;
        Log.Warning("The game server runs but says nothing; another one begins");
        // Ends the server, whichever game process has started it.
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

    /// <summary>All parts of the game know the address from the endpoint document, so the game has to restart when the address changes.</summary>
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
        // Nothing waits any more for a server that is still starting, or for one that hangs.
        m_GivenUp.Cancel();
        try { Process?.End(s_LongestEnd); }
        catch (Exception reason) when (reason is Win32Exception or InvalidOperationException or IOException)
        {
            Log.Warning($"The game server may still run: {reason.Message}");
        }
    }
}
