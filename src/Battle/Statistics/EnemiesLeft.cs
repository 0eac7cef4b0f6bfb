namespace Tyrmoria.Battle;

/// <summary>Stores what a battle has left of enemies that will be fought again.</summary>
public static class EnemiesLeft
{
    /// <summary>Called when an attempt has been decided.</summary>
    public static void Finish(this MissionHp mission, Contexts contexts) =>
        mission.Finish(contexts.gameState.stage.Current - 1, squad => HpOf(squad, contexts));

    static float HpOf(SquadHp squad, Contexts contexts)
    {
        foreach (UnitEntity enemy in contexts.meta.groups.value.EnemyUnits)
        {
            if (enemy.hasSummon || !enemy.hasFieldCell || enemy.fieldCell.Index != squad.GetFieldCellIndex()) continue;
            return enemy is { isKilled: false, isCorpse: false, isActive: true, hasHealth: true } ? enemy.health.Value : 0;
        }
        return 0;
    }
}
