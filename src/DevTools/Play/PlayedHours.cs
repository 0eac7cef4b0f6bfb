using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>
/// A simulated player plays for hours, on a bad day: the line breaks, the server dies, the machine falls asleep. From time to time the game is closed and
/// opened again; then the server's state has to agree with what the game had known.
/// </summary>
sealed class PlayedHours : IDisposable
{
    const double LongestStart = 120, LongestLook = 2;

    readonly WindowlessGame m_Game;
    readonly Random m_Dice;
    readonly EyelessPlayer m_Player;
    readonly Ambition m_Ambition;
    readonly (double Minutes, Action Happen)[] m_Troubles;
    readonly double[] m_Next;
    readonly bool m_IsGoodDay;
    object? m_Battle;
    int m_Battles;
    double m_LineBack = double.MaxValue;

    /// <param name="folder">for pictures of faults</param>
    /// <param name="tellsAll">prints each press, to compare two runs</param>
    /// <param name="isGoodDay">nothing goes wrong, and the player is in no hurry</param>
    public PlayedHours(int seed, string folder, bool tellsAll, bool isGoodDay = false, GameLanguage? language = null)
    {
        m_Game = new WindowlessGame(seed, language);
        m_Dice = new Random(seed);
        Witness = new Witness(m_Game, folder, $"play-{seed}") { TellsAll = tellsAll };
        m_Player = new EyelessPlayer(m_Game, Witness, m_Dice);
        m_Ambition = new Ambition(m_Game, Witness, m_Dice, () => Settle());
        m_IsGoodDay = isGoodDay;
        m_Troubles = isGoodDay ? [(4, GoOn)] :
        [
            (0.3, LoseSomething), (0.5, SlowDown), (4, BreakLine), (2, LookAway), (8, KillServer), (15, Sleep), (12, StayUp), (10, ComeBack), (4, GoOn),
        ];
        m_Next = [.. m_Troubles.Select(trouble => Soon(trouble.Minutes))];
        PlayerProfile.OnMissionCompleted += CountVictory;
    }

    public Witness Witness { get; }
    public int Presses => m_Player.Presses;
    public int Battles => m_Battles + m_Ambition.Fights;
    public int Victories { get; private set; }
    public int Kills { get; private set; }
    public int Returns { get; private set; }
    public int Losses => m_Game.Line.Losses;

    /// <summary>Megabytes at each return, after a full garbage collection: those of the program, and those of its objects.</summary>
    public List<(long Program, long Objects)> Memory { get; } = [];

    public void Play(double hours, int mostFaults)
    {
        try { Live(hours, mostFaults); }
        catch (Exception end) { Witness.Tell($"The game has ended: {end}"); }
    }

    void Live(double hours, int mostFaults)
    {
        Open();
        while (m_Game.Played < hours * 3600 && Witness.Faults < mostFaults)
        {
            if (FrameLoop.IsQuitting) Reopen();
            Suffer();
            m_Player.Act();
            if (m_IsGoodDay) m_Game.Run(m_Dice.NextDouble() * LongestLook);
            CountBattle();
            // This was reported already, and a real player would restart the game as well.
            if (Witness.Locked > 60) Reopen();
        }
        if (Witness.Faults < mostFaults) ComeBack();
    }

    void Suffer()
    {
        if (m_Game.Played > m_LineBack)
        {
            m_LineBack = double.MaxValue;
            m_Game.Line.IsCut = false;
            Witness.Remember("The line is back");
        }
        for (int i = 0; i < m_Troubles.Length; i++)
        {
            if (m_Game.Played < m_Next[i]) continue;
            m_Next[i] = Soon(m_Troubles[i].Minutes);
            // No call may be under way: otherwise chance would decide, and not the seed, whether the trouble hits one.
            m_Game.WaitForOthers();
            m_Troubles[i].Happen();
        }
    }

    double Soon(double minutes) => m_Game.Played + minutes * 60 * (0.5 + m_Dice.NextDouble());

    void LoseSomething()
    {
        bool isCall = m_Dice.Next(2) == 0;
        Witness.Remember($"The next {(isCall ? "call" : "answer")} is lost");
        m_Game.Line.LoseNext(isCall);
    }

    /// <summary>The player goes on while replies are held back.</summary>
    void SlowDown()
    {
        Witness.Remember("The line is slow");
        m_Game.Line.Hold();
        for (int i = m_Dice.Next(1, 5); i > 0; i--) m_Player.Act();
        m_Game.Line.Release();
        Witness.Remember("The line is fast again");
    }

    void BreakLine()
    {
        Witness.Remember("The line breaks");
        m_Game.Line.IsCut = true;
        m_LineBack = m_Game.Played + m_Dice.Next(1, m_Dice.Next(3) == 0 ? 100 : 20);
    }

    void LookAway()
    {
        Witness.Remember("looks at another window");
        FrameLoop.Focus(false);
        FrameLoop.Pause(true);
        m_Game.Run(m_Dice.NextDouble());
        FrameLoop.Pause(false);
        FrameLoop.Focus(true);
    }

    void KillServer()
    {
        Witness.Remember("The server is killed");
        m_Game.KillServer();
        Kills++;
    }

    void Sleep()
    {
        TimeSpan time = TimeSpan.FromMinutes(Math.Pow(10, 0.3 + m_Dice.NextDouble() * 2.7));
        Witness.Remember($"The machine sleeps for {time:h\\:mm}");
        m_Game.Sleep(time);
    }

    /// <summary>Midnight comes while the player is in the game, whatever is open. Sometimes it is the end of a week, so that seasons end as well.</summary>
    void StayUp()
    {
        DateTime now = ServerTime.UtcNow, end = now.Date.AddDays(m_Dice.Next(3) == 0 ? 7 - ((int)now.DayOfWeek + 6) % 7 : 1);
        Witness.Remember($"It is nearly midnight, and {end:dddd} comes");
        m_Game.Sleep(end - now - TimeSpan.FromSeconds(m_Dice.Next(2, 30)));
    }

    /// <summary>A player who only presses buttons is soon beaten, and would never see what opens later.</summary>
    void GoOn()
    {
        if (!GoHome()) return;
        m_Ambition.GoOn();
    }

    /// <summary>Repairs the line and closes all dialogs, so that no open screen shows something that is about to change.</summary>
    bool GoHome()
    {
        m_Game.Line.IsCut = false;
        for (int i = 0; i < 8 && IsHome() && UIManager.Instance!.IsAnyDialogShown(); i++) m_Player.Leave();
        return IsHome() && !UIManager.Instance!.IsAnyDialogShown() && !TutorialManager.Instance.IsActive() && Settle();
    }

    /// <summary>
    /// Compares the books before and after a restart, when the player is in the castle and all calls are answered. Otherwise it waits for the next time.
    /// </summary>
    void ComeBack()
    {
        m_Game.Line.IsCut = false;
        // In its first frame after a sleep the game asks for the time, and its clock may be behind until the next one.
        m_Game.Run();
        // Things that are reset on the hour would differ.
        if (!IsHome() || !Settle() || ServerTime.UtcNow.Minute == 59) return;
        Books before = Read();
        Reopen();
        if (!IsHome()) return;
        string[] differences = [.. before.Differences(Read())];
        if (differences.Length > 0) Witness.Tell($"The books differ: {string.Join("\n    ", differences.Take(12))}");
        GC.Collect();
        GC.WaitForPendingFinalizers();
        Memory.Add((Environment.WorkingSet >> 20, GC.GetTotalMemory(true) >> 20));
    }

    static bool IsHome() => Scenes.ActiveName == SceneNames.Castle && PlayerProfile.Instance.IsInited
        && UIManager.Instance is { IsErrorPanelShown: false, IsUpdatePanelShown: false };

    bool Settle()
    {
        m_Game.Run();
        return m_Game.RunUntil(static () => !RequestsManager.Instance.HasAnyOrderedRequests(), 30);
    }

    Books Read()
    {
        foreach (Moves feature in Moves.All) feature.CatchUp();
        Settle();
        return Books.Of([PlayerProfile.Instance, .. Moves.All.SelectMany(static feature => feature.Books)]);
    }

    void Reopen()
    {
        Witness.Remember("closes the game and opens it again");
        m_Game.Close();
        Open();
        Returns++;
    }

    void Open()
    {
        m_Game.Open();
        if (!m_Game.RunUntil(static () => Scenes.ActiveName is SceneNames.Castle or SceneNames.Battle && UIManager.Instance is not null, LongestStart))
            Witness.Tell("The game doesn't begin");
    }

    void CountBattle()
    {
        object? battle = UIManager.Instance?.BattleContexts;
        if (battle is not null && battle != m_Battle) m_Battles++;
        m_Battle = battle ?? m_Battle;
    }

    void CountVictory(MissionInfo mission) => Victories++;

    public void Dispose()
    {
        PlayerProfile.OnMissionCompleted -= CountVictory;
        Witness.Dispose();
        m_Game.Dispose();
    }
}
