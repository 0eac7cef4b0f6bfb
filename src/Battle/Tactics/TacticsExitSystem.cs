namespace Tyrmoria.Battle;

/// <summary>The army is arranged: shows everybody's health and goes on to the fight.</summary>
public sealed class TacticsExitSystem(Contexts contexts) : StateSystem(contexts, BattleState.TacticsExit)
{
    protected override void Enter()
    {
        GroupsComponent groups = Contexts.meta.groups.value;
        IMissionConfig mission = Contexts.meta.missionConfig.value;
        if (mission.Mode() == BattleMode.WorldBoss) ShowBoss(groups.EnemyUnits);
        ShowHealthBars(groups.PlayerUnits);
        ShowHealthBars(groups.EnemyUnits);

        Contexts.gameState.isBattleStarted = true;
        if (mission.StartStage() == Contexts.gameState.stage.Current) StateChangeLogic.MoveToStagePrepareToStart(Contexts);
        else Contexts.gameState.ReplaceStateToChange(BattleState.StageLoad);
    }

    static void ShowBoss(Group<UnitEntity> enemies)
    {
        foreach (UnitEntity unit in enemies)
        {
            if (unit.unitInfo.Data.DefaultUnitKind != UnitKind.BigBoss) continue;
            if (unit.hasUnitViewController) unit.unitViewController.Value.SetupBossHealthBar();
            return;
        }
    }

    static void ShowHealthBars(Group<UnitEntity> units)
    {
        foreach (UnitEntity unit in units)
            if (unit.hasUnitViewController) unit.unitViewController.Value.ShowHealthBar();
    }
}
