namespace Tyrmoria.Battle;

/// <summary>Clears the field while a picture covers it, and goes on to the next stage.</summary>
public sealed class StageClearStateSystem(Contexts contexts, BattleSystems systems) : StateSystem(contexts, BattleState.StageClearState)
{
    protected override void Enter()
    {
        List<UnitEntity> units = Contexts.meta.listPool.value.Units.Claim();
        foreach (UnitEntity unit in Contexts.meta.groups.value.PlayerUnits.GetEntities(units))
        {
            if (unit.isKilled || !unit.isActive || unit.hasSummon) unit.isDestroyed = true;
            else UnitResetLogic.ResetOnStageClear(Contexts, unit);
        }
        Contexts.meta.listPool.value.Units.Release(units);
        ResetLogic.DestroyEnemyUnits(Contexts);
        ResetLogic.DestroyFx(Contexts);

        systems.ExecuteDestroySystems();
        systems.ClearGameSystems();
        systems.ActivateGameSystems();
        systems.ClearSpawnSystems();
        systems.ActivateSpawnSystems();

        GameStateContext game = Contexts.gameState;
        game.ReplaceStage(game.stage.Current + 1, game.stage.Max);
        game.ReplaceStateToChange(BattleState.StageLoad);
        game.ReplaceStageTime(Contexts.meta.stageTime.Value);
        if (Contexts.meta.missionConfig.value is CarriedHealthMissionConfig mission) mission.MoveToNextStage();
    }
}
