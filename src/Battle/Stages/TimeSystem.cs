namespace Tyrmoria.Battle;

/// <summary>Advances the battle's clock. In a tutorial the stages have no time limit.</summary>
public sealed class TimeSystem(Contexts contexts) : IExecuteSystem
{
    readonly ITimeService m_Time = contexts.meta.services.value.Time;

    public void Execute()
    {
        GameStateContext game = contexts.gameState;
        float delta = m_Time.GetFrameDeltaTime();
        game.ReplaceDeltaTime(delta);
        if (game.state.Value == BattleState.StageInProgress && !game.isTutorial) game.ReplaceStageTime(game.stageTime.Value - delta);
    }
}
