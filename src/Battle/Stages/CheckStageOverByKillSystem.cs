namespace Tyrmoria.Battle;

/// <summary>Ends the stage when a side has nobody left, and nobody on the way.</summary>
public sealed class CheckStageOverByKillSystem(Contexts contexts) : ReactiveSystem<UnitEntity>(contexts.unit.CreateCollector(UnitMatcher.Killed))
{
    readonly Group<SpawnEntity> _playerSpawns = contexts.spawn.GetGroup(SpawnMatcher.SidePlayer.NoneOf(SpawnMatcher.Destroyed));
    readonly Group<SpawnEntity> _enemySpawns = contexts.spawn.GetGroup(SpawnMatcher.SideEnemy.NoneOf(SpawnMatcher.Destroyed));

    protected override bool Filter(UnitEntity unit) => unit.isKilled && contexts.gameState.state.Value == BattleState.StageInProgress;

    protected override void Execute(List<UnitEntity> units)
    {
        GroupsComponent groups = contexts.meta.groups.value;
        bool playerLives = groups.PlayerLiveUnits.Count > 0, enemyLives = groups.EnemyLiveUnits.Count > 0;
        bool playerComes = groups.PlayerResurrectingUnits.Count > 0 || groups.PlayerSummoningUnits.Count > 0 || _playerSpawns.Count > 0;
        bool enemyComes = groups.EnemyResurrectingUnits.Count > 0 || groups.EnemySummoningUnits.Count > 0 || _enemySpawns.Count > 0;

        if ((playerLives || playerComes) && (enemyLives || enemyComes)) return;
        contexts.gameState.ReplaceStateToChange(BattleState.StageOver);
    }
}
