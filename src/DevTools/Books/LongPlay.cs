using System.Diagnostics;
using Tyrmoria.LocalServer;

namespace Tyrmoria.DevTools;

/// <summary>
/// A simulated new player who makes random moves, as far as they are allowed, on a line that loses data, against a server that is killed from time to time.
/// Each day ends while calls are under way. Whenever the player comes back, everything that the client knew has to agree with what the server tells.
/// </summary>
sealed class LongPlay : IDisposable
{
    /// <summary>How many of a thousand pieces of data are lost.</summary>
    const int Losses = 10;

    /// <summary>A Monday. Two days later a month ends, and two weeks later a season of the Arena.</summary>
    static readonly DateTimeOffset s_Beginning = new(2026, 3, 30, 9, 0, 0, TimeSpan.Zero);

    readonly TemporaryDataFolder m_Folder = new();
    readonly SharedClock m_Clock;
    readonly Random m_Dice;
    readonly Session m_Session = new();
    readonly LossyLine m_Line;
    readonly Move[] m_Moves = [.. Moves.All.SelectMany(static feature => feature.Each())];
    readonly SortedDictionary<string, int> m_Done = [];
    ServerProcess m_Server;

    public LongPlay(int seed)
    {
        m_Dice = new Random(seed);
        m_Line = new LossyLine(seed);
        Directory.CreateDirectory(Path.GetDirectoryName(TimeFile)!);
        m_Clock = new SharedClock(TimeFile);
        m_Clock.Set(s_Beginning);
        ServerTime.Clock = m_Clock;
        m_Server = StartServer();
        m_Session.Begin(m_Line.Address);
        m_Line.LossPerMille = Losses;
        Log.Written += Hear;
    }

    /// <summary>How often each move was made.</summary>
    public IReadOnlyDictionary<string, int> Done => m_Done;
    public int LostPieces => m_Line.Losses;
    public int Kills { get; private set; }
    public int Returns { get; private set; }

    /// <summary>What differed between the client and the server; empty when the books agree.</summary>
    public List<string> Differences { get; } = [];

    static string TimeFile => Path.Combine(Path.GetDirectoryName(GameConfig.LocalServerFile)!, "time");

    /// <param name="days">how many days pass meanwhile. At noon the server is killed, after midnight the books are compared.</param>
    public void Play(int moves, int days)
    {
        for (int day = 0; day < days && Differences.Count == 0; day++)
        {
            for (int i = 0; i < moves / days; i++)
            {
                if (i == moves / days / 2) KillServer();
                if (i == moves / days * 3 / 4) BeLate(NextHour(m_Dice.Next(4)));
                MakeMove();
            }
            BeLate(new(ServerTime.UtcNow.Date.AddDays(1), TimeSpan.Zero));
            Compare();
            Sleep();
        }
    }

    void MakeMove()
    {
        LookAtClock();
        int at = m_Dice.Next(m_Moves.Sum(static move => move.Weight));
        Move move = m_Moves.First(move => (at -= move.Weight) < 0);
        if (move.Try(m_Dice)) m_Done[move.Name] = m_Done.GetValueOrDefault(move.Name) + 1;
        m_Clock.Advance(TimeSpan.FromSeconds(m_Dice.Next(1, 30)));
        // Some players wait for each reply, others press the next button at once.
        if (m_Dice.Next(3) == 0) m_Session.Settle();
        else FrameLoop.Tick(0.01);
    }

    /// <summary>Kills the server in the middle of its work. Calls without a reply are sent again to the next server, or are lost with the client.</summary>
    void KillServer()
    {
        m_Server.Kill();
        m_Server.Dispose();
        Kills++;
        m_Server = StartServer();
        if (m_Dice.Next(2) == 0) ComeBack();
    }

    /// <summary>The player closes the game when all calls are answered, and opens it again.</summary>
    void Compare()
    {
        m_Session.Settle();
        // The first request makes the server work out what neighbours have done, and letters about it come a minute later. Requests after the letters may bring
        // one more.
        Read();
        m_Clock.Advance(TimeSpan.FromMinutes(1));
        Read();
        Books before = Read();
        ComeBack();
        Differences.AddRange(before.Differences(Read()));
    }

    /// <summary>A full hour, because some goods and finds change then.</summary>
    DateTimeOffset NextHour(int later) => new(ServerTime.UtcNow.Date.AddHours(Math.Min(ServerTime.UtcNow.Hour + 1 + later, 23)), TimeSpan.Zero);

    /// <summary>The player's last moves are made before that time, but reach the server after it, when many things have been reset.</summary>
    void BeLate(DateTimeOffset time)
    {
        m_Session.Settle();
        if (time.AddSeconds(-10) <= m_Clock.GetUtcNow()) return;
        WakeAt(time.AddSeconds(-10));
        for (int i = m_Dice.Next(1, 6), tries = 100; i > 0 && tries > 0; tries--)
            if (m_Moves[m_Dice.Next(m_Moves.Length)] is var move && move.Try(m_Dice))
            {
                m_Done[move.Name] = m_Done.GetValueOrDefault(move.Name) + 1;
                i--;
            }
        m_Clock.Set(time.AddSeconds(m_Dice.Next(1, 10)));
    }

    /// <summary>In the morning the player opens the game, or finds it as it was left.</summary>
    void Sleep()
    {
        WakeAt(m_Clock.GetUtcNow().AddHours(m_Dice.Next(6, 20)));
        if (m_Dice.Next(2) == 0) ComeBack();
    }

    void WakeAt(DateTimeOffset time)
    {
        m_Clock.Set(time);
        FrameLoop.Focus(true);
        m_Session.Settle();
        m_Session.SetClock();
    }

    void ComeBack()
    {
        m_Session.Begin(m_Line.Address);
        Returns++;
    }

    /// <summary>If the line has lost the request for the time, the client's clock is wrong by seconds.</summary>
    void LookAtClock() => ServerTime.Update(m_Clock.GetUtcNow().UtcDateTime, 0);

    Books Read()
    {
        LookAtClock();
        foreach (Moves feature in Moves.All) feature.CatchUp();
        m_Session.Settle();
        return Books.Of([PlayerProfile.Instance, .. Moves.All.SelectMany(static feature => feature.Books)]);
    }

    /// <summary>No frames run meanwhile. The client's time is so fast that its calls would time out while a busy machine starts the server.</summary>
    ServerProcess StartServer()
    {
        ProcessStartInfo program = new("dotnet", [typeof(ServerProcess).Assembly.Location, "--clock", TimeFile]);
        ServerProcess server = Task.Run(() => ServerProcess.Start(program, Path.GetDirectoryName(TimeFile)!)).GetAwaiter().GetResult();
        m_Line.LeadTo(server.Address);
        return server;
    }

    /// <summary>If the client has to correct itself, or leaves something out, its books were wrong before.</summary>
    void Hear(LogLevel level, string text)
    {
        if (level >= LogLevel.Warning) FrameLoop.Post(() => Differences.Add(text));
    }

    public void Dispose()
    {
        Log.Written -= Hear;
        m_Server.Dispose();
        m_Line.Dispose();
        ServerTime.Clock = TimeProvider.System;
        m_Clock.Dispose();
        m_Folder.Dispose();
    }
}
