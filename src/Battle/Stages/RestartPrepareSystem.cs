namespace Tyrmoria.Battle;

/// <summary>Starts another fight after the end of a battle. In all other states the request is ignored.</summary>
public sealed class RestartPrepareSystem(Contexts contexts) : ReactiveSystem<GameStateEntity>(contexts.gameState.CreateCollector(GameStateMatcher.RestartGame))
{
    const float SplashFade = 0.5f;

    protected override bool Filter(GameStateEntity entity) => entity.hasRestartGame;

    protected override void Execute(List<GameStateEntity> entities)
    {
        if (contexts.gameState.state.Value != BattleState.StageGameOver)
        {
            contexts.gameState.RemoveRestartGame();
            return;
        }
        contexts.gameState.ReplaceStateToChange(BattleState.PrepareToRestart);
        StateChangeLogic.ChangeLater(contexts, BattleState.Restart, SplashFade);
    }
}
