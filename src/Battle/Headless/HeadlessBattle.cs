namespace Tyrmoria.Battle;

/// <summary>A battle that nobody watches, as fast as the machine can: for tests, for balancing and for measuring.</summary>
public sealed class HeadlessBattle : IDisposable
{
    readonly BattleController _controller = new();

    /// <param name="isAutoBattle">false: nobody presses the heroes' ultimates</param>
    public HeadlessBattle(IMissionConfig mission, IReadOnlyList<ISquad> army, ulong seed, float frameSeconds = 1f / 60,
        IViewService? view = null, IGameService? game = null, bool isAutoBattle = true)
    {
        Services services = new(view ?? new EmptyViewService(), new SteppedTimeService(frameSeconds), new SeededRandomService(seed),
            new SilentServerService(), game ?? new SilentGameService());
        _controller.Initialize(Contexts, services, mission, army, isAutoBattle, HealthBarsViewMode.Hide, SoundMode.Off);
    }

    public Contexts Contexts { get; } = new();
    public BattleState State => Contexts.gameState.state.Value;
    public bool IsOver => State == BattleState.StageGameOver;
    public bool IsVictory => Contexts.gameState.hasGameOver && Contexts.gameState.gameOver.Victory;
    public BattleStatistics? Statistics => Contexts.gameState.statistics.Value;

    /// <summary>Battle seconds so far, the way to the first stage included.</summary>
    public double Seconds { get; private set; }

    /// <summary>One frame. The army fights as it stands: nobody arranges it.</summary>
    public void Step()
    {
        if (State == BattleState.TacticsSetup && !Contexts.spawnSector.isClearSectors)
        {
            PreloadAssetsLogic.ParseSummons(Contexts, []);
            Contexts.spawnSector.isClearSectors = true;
            Contexts.gameState.ReplaceStateToChange(BattleState.TacticsExit);
        }
        _controller.Update();
        if (!Contexts.gameState.isPause) Seconds += Contexts.gameState.deltaTime.Value;
    }

    /// <summary>Fights to the end. A battle has a time limit, so it has one.</summary>
    public void Run()
    {
        while (!IsOver) Step();
    }

    public void Dispose() => _controller.Destroy();
}
