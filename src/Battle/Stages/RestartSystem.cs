namespace Tyrmoria.Battle;

/// <summary>Brings the battle back to its first stage, or to that of another mission.</summary>
public sealed class RestartSystem(Contexts contexts, BattleSystems systems) : StateSystem(contexts, BattleState.Restart)
{
    protected override void Enter()
    {
        systems.ClearGameSystems();
        systems.DeactivateGameSystems();
        systems.ClearSpawnSystems();
        systems.DeactivateSpawnSystems();

        ResetLogic.DestroyEnemyUnits(Contexts);
        ResetLogic.DestroyPlayerUnits(Contexts);
        ResetLogic.DestroyProjectiles(Contexts);
        ResetLogic.DestroyAbilityTriggers(Contexts);
        ResetLogic.DestroyAbilityImpacts(Contexts);
        ResetLogic.DestroySpawns(Contexts);
        ResetLogic.DestroyFx(Contexts);
        ResetLogic.DestroyAbilities(Contexts);
        systems.ExecuteDestroySystems();
        Contexts.action.DestroyAllEntities();
        Contexts.input.DestroyAllEntities();
        systems.ClearReactiveSystems();
        Contexts.meta.services.value.View.InvalidateUnits();

        if (Contexts.gameState.hasRestartGame && Contexts.gameState.restartGame.Mission is { } mission && mission != Contexts.meta.missionConfig.value)
        {
            Contexts.meta.ReplaceMissionConfig(mission);
            systems.ReinitializeMissionInitializeSystems();
        }
        ResetGameState();
        systems.ActivateSpawnSystems();
        systems.ActivateTacticsSystems();
        Contexts.gameState.ReplaceStateToChange(BattleState.StageLoad);
    }

    void ResetGameState()
    {
        GameStateContext game = Contexts.gameState;
        if (game.hasGameOver) game.RemoveGameOver();
        if (game.hasGameOverResult) game.RemoveGameOverResult();
        game.isGameOverTimeout = false;
        if (game.hasRestartGame) game.RemoveRestartGame();
        game.isSurrender = false;
        game.isBattleStarted = false;

        IMissionConfig mission = Contexts.meta.missionConfig.value;
        game.ReplaceStage(mission.StartStage(), mission.MaxStages());
        game.ReplaceStageTime(mission.StageTimeLimit(mission.StartStage()));
        game.statistics.Value?.Clear();
    }
}
