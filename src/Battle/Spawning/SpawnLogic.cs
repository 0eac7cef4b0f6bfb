/*
 * Turns a squad into a spawn entity that carries the unit's preset, side, cell and hero flag. The
 * rank is calculated first because the attack level and the abilities depend on it.
 */
namespace Tyrmoria.Battle;

public static class SpawnLogic
{
    /// <summary>Requests the unit that the squad describes.</summary>
    public static SpawnEntity CreateUnitSpawn(Contexts contexts, bool isPlayer, ISquad squad, bool isHero)
    {
        GlobalData global = contexts.meta.config.value.Global;
        int rank = squad.CalculateUnitRank(global);
        SpawnEntity spawn = contexts.spawn.CreateEntity();
        // SpawnPreloadSystem collects entities by this component, so adding it is what sets the
        // loading in motion.
        spawn.AddUnitPreset(squad.GetUnitId() ?? "", squad.GetUnitLevel(), rank, squad.CalculateAttackLevel(rank, global),
            squad.GetAbilities(rank, global), squad.GetEquipment(), squad.GetEquippedSets());
        spawn.isSidePlayer = isPlayer;
        spawn.isSideEnemy = !isPlayer;
        spawn.AddFieldCell(squad.GetFieldCellIndex());
        spawn.isHero = isHero;

        // An enemy keeps its hero id only in Pvp; in other modes it is left off.
        bool isKnownHero = isPlayer || contexts.meta.missionConfig.value.Mode() == BattleMode.Pvp;
        if (isKnownHero && squad.GetPlayerDataId() is { Length: > 0 } heroId) spawn.AddPlayerDataId(heroId);
        return spawn;
    }
}
