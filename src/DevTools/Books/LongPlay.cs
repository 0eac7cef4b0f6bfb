using Tyrmoria.LocalServer;

namespace Tyrmoria.DevTools;

/// <summary>
/// A new player who does whatever is allowed, by chance, on a line that loses things, against a server that is killed now and
/// then. Whenever he comes back, everything that the client held of him has to be what the server tells.
/// </summary>
sealed class LongPlay : IDisposable
{
    /// <summary>Of a thousand pieces on the wire.</summary>
    const int Losses = 10;

    readonly TemporaryDataFolder m_Folder = new();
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
        // At noon there is always a season in the Arena; in its pause nobody tells the client what has become of his rating.
        DateTime now = TimeProvider.System.GetUtcNow().UtcDateTime;
        m_Server = StartServer(now.Date.AddHours(now.Hour < 12 ? 12 : 36) - now);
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

    /// <param name="days">that pass meanwhile. At noon the server is killed, in the evening the books are compared.</param>
    public void Play(int moves, int days)
    {
        for (int day = 0; day < days && Differences.Count == 0; day++)
        {
            for (int i = 0; i < moves / days; i++)
            {
                if (i == moves / days / 2) KillServer();
                MakeMove();
            }
            Compare();
            Sleep();
        }
    }

    void MakeMove()
    {
        int at = m_Dice.Next(m_Moves.Sum(static move => move.Weight));
        Move move = m_Moves.First(move => (at -= move.Weight) < 0);
        if (move.Try(m_Dice)) m_Done[move.Name] = m_Done.GetValueOrDefault(move.Name) + 1;
        // Some players wait for each answer, others press the next button.
        if (m_Dice.Next(3) == 0) m_Session.Settle();
        else FrameLoop.Tick(0.01);
    }

    /// <summary>In the middle of what it does. What has no answer yet is sent again to the next one, or is lost with the client.</summary>
    void KillServer()
    {
        m_Server.Kill();
        m_Server.Dispose();
        Kills++;
        m_Server = StartServer();
        if (m_Dice.Next(2) == 0) ComeBack();
    }

    /// <summary>The player closes the game when all is quiet, and opens it again.</summary>
    void Compare()
    {
        m_Session.Settle();
        Books before = Read();
        ComeBack();
        Differences.AddRange(before.Differences(Read()));
    }

    /// <summary>A day later he opens the game, or finds it as he has left it.</summary>
    void Sleep()
    {
        m_Server.Dispose();
        m_Server = StartServer(TimeSpan.FromDays(1));
        if (m_Dice.Next(2) == 0) ComeBack();
        else
        {
            FrameLoop.Focus(true);
            m_Session.Settle();
            m_Session.SetClock();
        }
    }

    void ComeBack()
    {
        m_Session.Begin(m_Line.Address);
        Returns++;
    }

    Books Read()
    {
        foreach (Moves feature in Moves.All) feature.CatchUp();
        m_Session.Settle();
        return Books.Of([PlayerProfile.Instance, .. Moves.All.SelectMany(static feature => feature.Books)]);
    }

    /// <summary>The client's time stands still meanwhile: it runs so fast that calls would give up on a server that a busy machine starts slowly.</summary>
    ServerProcess StartServer(TimeSpan forward = default)
    {
        string folder = Path.GetDirectoryName(GameConfig.LocalServerFile)!;
        ServerProcess server = Task.Run(() => ServerProcess.Start(folder, forward: forward)).GetAwaiter().GetResult();
        m_Line.LeadTo(server.Address);
        return server;
    }

    /// <summary>A client that has to correct itself, or leaves something out, had wrong books before.</summary>
    void Hear(LogLevel level, string text)
    {
        if (level >= LogLevel.Warning) FrameLoop.Post(() => Differences.Add(text));
    }

    public void Dispose()
    {
        Log.Written -= Hear;
        m_Server.Dispose();
        m_Line.Dispose();
        m_Folder.Dispose();
    }
}
