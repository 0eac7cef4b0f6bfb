namespace Tyrmoria.Battle;

/// <summary>Doubles the game's speed while the player wants it so.</summary>
public sealed class TimeScaleSystem(Contexts contexts)
    : ReactiveSystem<GameStateEntity>(contexts.gameState.CreateCollector(GameStateMatcher.SpeedUpSimulation.AddedOrRemoved()))
{
    protected override bool Filter(GameStateEntity entity) => true;

    protected override void Execute(List<GameStateEntity> entities)
    {
        ITimeService time = contexts.meta.services.value.Time;
        if (contexts.gameState.isSpeedUpSimulation) time.SetTimeScale();
        else time.ClearTimeScale();
    }
}
