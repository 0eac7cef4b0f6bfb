using Tyrmoria.Battle;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>Everything that a battle is seen and heard through.</summary>
sealed class BattleViewController : Behaviour, IStateListener
{
    const string Music = "Music/battle_background";

    Contexts? _contexts;
    double _lastApplicationPauseTime, m_LastGameTime;

    public required FieldLayers Layers { get; init; }
    public required BattleEnvironment BattleEnvironment { get; init; }
    public required BattleHud BattleHud { get; init; }
    public required BackMusic BackgroundMusic { get; init; }
    public required TextPool TextPool { get; init; }

    public void Initialize(Contexts contexts)
    {
        _contexts = contexts;
        BattleHud.Initialize(contexts);
        TextPool.Initialize();
        BackgroundMusic.SetMusicPath(Music);
        BackgroundMusic.Play(force: true);
        contexts.gameState.stateEntity!.AddStateListener(this);
    }

    public void OnState(GameStateEntity entity, BattleState state)
    {
        if (state == BattleState.StagePrepareToStart && _contexts!.gameState.stage.Current == 1) BackgroundMusic.Play(force: true);
        else if (state == BattleState.StageOver) BattleHud.HidePause();
        else if (state == BattleState.TacticsSetup) BattleControllerBehaviour.Host.ShowTactics(_contexts!);
        else if (state == BattleState.StageGameOver)
        {
            BackgroundMusic.Stop(force: true, null);
            BattleControllerBehaviour.Host.ShowResult(_contexts!, _contexts!.gameState is { hasGameOver: true, gameOver.Victory: true });
        }
    }

    bool IsFighting => _contexts is { gameState: { hasState: true, state.Value: BattleState.StageInProgress } };

    void OnSceneBackButtonPressed()
    {
        if (IsFighting) BattleHud.ShowPause();
    }

    /// <summary>The window was left or entered again. A battle that may not be paused goes on without the player.</summary>
    void OnApplicationPause(bool paused)
    {
        if (!IsFighting) return;
        if (BattleLogic.IsPauseAvailable(_contexts!))
        {
            if (UIManager.Instance?.IsAnyDialogShown() != true && !BattleControllerBehaviour.Host.IsTutorialPageActive) BattleHud.ShowPause();
        }
        else if (paused) (_lastApplicationPauseTime, m_LastGameTime) = (GameTime.RealtimeSinceStartup, GameTime.Time);
        else
        {
            GameStateContext game = _contexts!.gameState;
            // What the battle has fought through meanwhile is gone from the countdown already.
            double missed = GameTime.RealtimeSinceStartup - _lastApplicationPauseTime - (GameTime.Time - m_LastGameTime);
            if (_lastApplicationPauseTime > 0 && missed > 0) game.ReplaceStageTime(game.stageTime.Value - (float)missed);
            _lastApplicationPauseTime = 0;
        }
    }

    protected override void OnEnabled()
    {
        UIManager.OnSceneBackButtonPressed += OnSceneBackButtonPressed;
        FrameLoop.Paused += OnApplicationPause;
    }

    protected override void OnDisabled()
    {
        UIManager.OnSceneBackButtonPressed -= OnSceneBackButtonPressed;
        FrameLoop.Paused -= OnApplicationPause;
    }
}
