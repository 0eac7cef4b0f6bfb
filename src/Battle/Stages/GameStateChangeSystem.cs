namespace Tyrmoria.Battle;

/// <summary>Applies the state that was requested last.</summary>
public sealed class GameStateChangeSystem(Contexts contexts, BattleSystems systems)
    : ReactiveSystem<GameStateEntity>(contexts.gameState.CreateCollector(GameStateMatcher.StateToChange))
{
    protected override bool Filter(GameStateEntity entity) => entity.hasStateToChange && entity.stateToChange.NewState != BattleState.None;

    protected override void Execute(List<GameStateEntity> entities)
    {
        GameStateContext game = contexts.gameState;
        BattleState last = game.state.Value, next = game.stateToChange.NewState;
        game.ReplaceLastState(last);
        game.ReplaceState(next);

        if (last == BattleState.TacticsExit)
        {
            systems.DisableTacticsSystems();
            systems.ActivateGameSystems();
        }

        IGameService service = contexts.meta.services.value.Game;
        if (next == BattleState.StageStart)
        {
            service.TutorialNotify(TutorialEvent.StageStarted);
            if (game.stage.Current == 1) service.AnalyticsBattleStart(contexts);
        }
        else if (next == BattleState.StageGameOver)
        {
            game.isSpeedUpSimulation = false;
            service.AnalyticsBattleOver(contexts);
        }
    }
}
