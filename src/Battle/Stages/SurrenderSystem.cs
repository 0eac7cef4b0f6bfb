namespace Tyrmoria.Battle;

/// <summary>Ends the stage when the player retreats. Outside a fight the request is ignored.</summary>
public sealed class SurrenderSystem(Contexts contexts) : ReactiveSystem<GameStateEntity>(contexts.gameState.CreateCollector(GameStateMatcher.Surrender))
{
    protected override bool Filter(GameStateEntity entity) => entity.isSurrender;

    protected override void Execute(List<GameStateEntity> entities)
    {
        if (contexts.gameState.state.Value == BattleState.StageInProgress) contexts.gameState.ReplaceStateToChange(BattleState.StageOver);
        else contexts.gameState.isSurrender = false;
    }
}
