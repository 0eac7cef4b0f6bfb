using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Runs one battle for as long as its scene is open.</summary>
partial class BattleControllerBehaviour(BattleViewController viewController) : Behaviour
{
    /// <summary>
    /// Seconds after which a battle that is stuck outside of a fight is left. The phases before and after a fight end by themselves in a few seconds.
    /// </summary>
    const float LongestWait = 30;

    readonly EngineTimeService m_Time = new();
    BattleController _battleController = null!;
    float m_Waited;
    Contexts? _contexts;

    /// <summary>The battle to run: set it before opening the scene "Battle".</summary>
    public static IMissionConfig? BattleToStart { get; set; }

    /// <summary>The player and the rest of the client, as far as a battle needs them.</summary>
    public static IBattleHost Host { get; set; } = new QuietBattleHost();

    public BattleViewController ViewController => viewController;

    public Contexts? Contexts => _contexts;

    /// <summary><see cref="BattleState.None"/> before the battle and after it.</summary>
    public BattleState State => _contexts is { gameState.hasState: true } ? _contexts.gameState.state.Value : BattleState.None;

    protected override void OnCreated()
    {
        if (BattleToStart is not { } mission)
        {
            Log.Warning("The battle scene was opened without a battle");
            Host.LoadScene(SceneNames.Castle);
            return;
        }
        BattleToStart = null;
        mission.IsTestMode = false;
        Contexts contexts = new();
        Prepare(contexts);
        // A lesson has no button to turn Auto off, and it may still be on from another castle on this machine.
        bool isAutoBattle = Host.IsAutoBattleOn && !contexts.gameState.isTutorial;
        Begin(contexts, mission, Host.GetArmy(mission.ArmyType()), isAutoBattle, Host.ShowHpBar ? HealthBarsViewMode.Show : HealthBarsViewMode.Hide);
        // Usually the speed is set at the end of the line-up. A fight that is resumed has no line-up any more.
        if (contexts.gameState is { isBattleStarted: true, isTutorial: false }) contexts.gameState.isSpeedUpSimulation = Host.IsBattleSpeedUpped;
    }

    /// <summary>Called before the battle begins: the last moment to set flags for it.</summary>
    protected virtual void Prepare(Contexts contexts) => Host.PrepareBattle(contexts);

    protected virtual IRandomService CreateRandom() => new EngineRandomService();

    protected void Begin(Contexts contexts, IMissionConfig mission, IReadOnlyList<ISquad> squads, bool isAutoBattle, HealthBarsViewMode bars)
    {
        _contexts = contexts;
        _battleController = new BattleController();
        Services services = new(new EngineViewService(contexts, viewController), m_Time, CreateRandom(), Host.ServerApi, Host.Game);
        _battleController.Initialize(contexts, services, mission, squads, isAutoBattle, bars, WantedSoundMode);
        viewController.Initialize(contexts);
        UIManager.Instance?.BattleContexts = contexts;
    }

    protected override void Update()
    {
        if (_contexts is null) return;
        LeaveIfStuck(_contexts.gameState);
        if (_contexts.gameState.hasExit) Exit();
        else Advance(_contexts.gameState);
    }

    /// <summary>
    /// Runs the battle's steps of this frame. They end when the battle's state changes, because the next state waits for views, which update only once a
    /// frame. Between two stages all steps are run as well: heroes recover then, and on a slow machine the next stage would otherwise begin differently.
    /// </summary>
    void Advance(GameStateContext game)
    {
        m_Time.Divide();
        BattleState before = State;
        for (int left = m_Time.Steps; left > 0; left--)
        {
            _battleController.Update();
            if (game.isPause || game.hasExit || State != before) return;
        }
    }

    /// <summary>Leaves a battle that has waited too long, so that a fault never keeps the player behind a black screen.</summary>
    void LeaveIfStuck(GameStateContext game)
    {
        bool passes = !game.isPause && State is not (BattleState.TacticsSetup or BattleState.StageInProgress or BattleState.StageGameOver);
        m_Waited = passes ? m_Waited + GameTime.UnscaledDeltaTime : 0;
        if (m_Waited < LongestWait || game.hasExit) return;
        Log.Error($"The battle came no further than {State} and is left");
        game.ReplaceExit(SceneNames.Castle);
    }

    void Exit()
    {
        viewController.BattleHud.ShowSplashImage();
        Object.SetActive(false);
        string scene = _contexts!.gameState.exit.SceneToLoad;
        try { End(); }
        finally { Host.LoadScene(scene); }
    }

    void End()
    {
        if (_contexts is null) return;
        if (UIManager.Instance is { } manager && manager.BattleContexts == _contexts) manager.BattleContexts = null;
        _battleController.Destroy();
        _contexts = null;
    }

    /// <summary>Also ends a battle whose scene was closed in another way.</summary>
    protected override void OnDestroyed() => End();

    [Listens(typeof(LocalGameState), nameof(LocalGameState.OnSoundsSettingsChanged))]
    void OnToggleSounds() => _contexts?.gameState.ReplaceSoundMode(WantedSoundMode);

    static SoundMode WantedSoundMode => LocalGameState.IsSoundsEnabled ? SoundMode.On : SoundMode.Off;
}
