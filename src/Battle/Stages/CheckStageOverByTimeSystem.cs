namespace Tyrmoria.Battle;

/// <summary>Ends the stage when its time is up.</summary>
public sealed class CheckStageOverByTimeSystem(Contexts contexts)
    : ReactiveSystem<GameStateEntity>(contexts.gameState.CreateCollector(GameStateMatcher.StageTime))
{
    protected override bool Filter(GameStateEntity entity) =>
        entity.hasStageTime && entity.stageTime.Value <= 0 && contexts.gameState.state.Value == BattleState.StageInProgress;

    protected override void Execute(List<GameStateEntity> entities)
    {
        contexts.gameState.ReplaceStageTime(0);
        contexts.gameState.ReplaceStateToChange(BattleState.StageOver);
    }
}
