namespace Tyrmoria.Battle;

/// <summary>Starts the fight of a stage: all units look for a target.</summary>
public sealed class StageStartSystem(Contexts contexts) : StateSystem(contexts, BattleState.StageStart)
{
    protected override void Enter()
    {
        Group<UnitEntity> players = Contexts.meta.groups.value.PlayerUnits, enemies = Contexts.meta.groups.value.EnemyUnits;
        if (players.Count > 0 && enemies.Count > 0)
        {
            bool isFirst = Contexts.gameState.stage.Current == Contexts.meta.missionConfig.value.StartStage();
            foreach (UnitEntity unit in players)
            {
                unit.isAttackFindTarget = true;
                if (!isFirst) UnitLogic.ActivateAbilitiesOnNextStageStart(Contexts, unit);
            }
            foreach (UnitEntity unit in enemies) unit.isAttackFindTarget = true;
            Contexts.gameState.ReplaceStateToChange(BattleState.StageInProgress);
        }
        else Contexts.gameState.ReplaceStateToChange(BattleState.StageOver);
        Contexts.gameState.statistics.Value?.StartNewStage(Contexts);
    }
}
