namespace Tyrmoria.Battle;

/// <summary>Ends the stage when a side has no units left and none that are about to appear.</summary>
public sealed class CheckStageOverByKillSystem(Contexts contexts) : ReactiveSystem<ISummonEntity>(
    contexts.unit.CreateCollector(UnitMatcher.Killed, UnitMatcher.Destroyed),
    // A summoned unit that never appears may have been the last one of its side.
    contexts.spawn.CreateCollector(SpawnMatcher.Destroyed))
{
    readonly Group<SpawnEntity> m_PlayerSpawns = contexts.spawn.GetGroup(SpawnMatcher.SidePlayer.NoneOf(SpawnMatcher.Destroyed));
    readonly Group<SpawnEntity> m_EnemySpawns = contexts.spawn.GetGroup(SpawnMatcher.SideEnemy.NoneOf(SpawnMatcher.Destroyed));
    readonly Group<UnitEntity> m_NewPlayerUnits = contexts.unit.GetGroup(UnitMatcher.SidePlayer.NoneOf(UnitMatcher.View, UnitMatcher.Destroyed));
    readonly Group<UnitEntity> m_NewEnemyUnits = contexts.unit.GetGroup(UnitMatcher.SideEnemy.NoneOf(UnitMatcher.View, UnitMatcher.Destroyed));

    protected override bool Filter(ISummonEntity entity) =>
        contexts.gameState.state.Value == BattleState.StageInProgress && entity is UnitEntity or { hasSummon: true };

    protected override void Execute(List<ISummonEntity> entities)
    {
        GroupsComponent groups = contexts.meta.groups.value;
        bool isPlayerLeft = groups.PlayerLiveUnits.Count > 0 || groups.PlayerResurrectingUnits.Count > 0 || groups.PlayerSummoningUnits.Count > 0
            || m_PlayerSpawns.Count > 0 || m_NewPlayerUnits.Count > 0;
        bool isEnemyLeft = groups.EnemyLiveUnits.Count > 0 || groups.EnemyResurrectingUnits.Count > 0 || groups.EnemySummoningUnits.Count > 0
            || m_EnemySpawns.Count > 0 || m_NewEnemyUnits.Count > 0;
        if (!isPlayerLeft || !isEnemyLeft) contexts.gameState.ReplaceStateToChange(BattleState.StageOver);
    }
}
