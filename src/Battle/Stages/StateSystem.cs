namespace Tyrmoria.Battle;

/// <summary>Runs once in the frame after the battle has come into a state.</summary>
public abstract class StateSystem(Contexts contexts, BattleState state)
    : ReactiveSystem<GameStateEntity>(contexts.gameState.CreateCollector(GameStateMatcher.State))
{
    protected Contexts Contexts => contexts;

    protected abstract void Enter();

    protected sealed override bool Filter(GameStateEntity entity) => entity.hasState && entity.state.Value == state;
    protected sealed override void Execute(List<GameStateEntity> entities) => Enter();
}
