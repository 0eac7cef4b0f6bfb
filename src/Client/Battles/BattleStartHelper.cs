using System.Globalization;
using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>After the army is arranged and before the first stage, the server is asked whether the battle may begin.</summary>
public static class BattleStartHelper
{
    /// <summary>Leaves a battle that was not allowed to begin. Set by the battle's scene.</summary>
    public static Action ExitScene { get; set; } = static () => { };

    /// <summary>Goes back to the page where the battle was chosen, because it may be allowed in a moment.</summary>
    public static Action StepBack { get; set; } = static () => { };

    public static void StartMission(Contexts contexts, Action<BattleStartResult> callback) =>
        BattleKind.Of(contexts.meta.missionConfig.value).Start(new BattleStart(contexts, CheckUnits(contexts), callback));

    static JsonObject CheckUnits(Contexts contexts)
    {
        JsonObject check = [];
        foreach (UnitEntity unit in contexts.unit.GetEntities([]))
            if (unit is { hasPlayerDataId: true, isSideEnemy: false })
                check[unit.playerDataId.Value] = string.Create(CultureInfo.InvariantCulture, $"{unit.unitInfo.Level}.{unit.unitInfo.Rank}");
        return check;
    }

    /// <summary>Gives the enemies the health that earlier attempts have left them, as the server tells it, and removes the dead ones.</summary>
    public static void UpdateEnemiesFromSquadsHp(Contexts contexts, IReadOnlyList<SquadHp> squads)
    {
        foreach (UnitEntity enemy in contexts.meta.groups.value.EnemyLiveUnits.GetEntities([]))
        {
            SquadHp? squad = squads.FirstOrDefault(squad => enemy.hasFieldCell && squad.GetFieldCellIndex() == enemy.fieldCell.Index);
            if (squad?.Hero.Hp() is { } health and not 0) enemy.ReplaceHealth(health);
            else Remove(enemy);
        }
    }

    /// <summary>Other players have cleared stages meanwhile, so the battle goes on after the last one that they reached.</summary>
    public static void ScoutMoveToNextStage(Contexts contexts, ScoutMissionConfig mission)
    {
        contexts.gameState.ReplaceStage(mission.Info.MissionHp.CurrentStageIndex + 1, mission.MaxStages());
        CallOthers(contexts);
    }

    /// <summary>Removes the beaten enemies from the field. When the army is arranged, the battle loads the present ones.</summary>
    public static void CallOthers(Contexts contexts)
    {
        foreach (UnitEntity enemy in contexts.meta.groups.value.EnemyUnits.GetEntities([])) Remove(enemy);
    }

    static void Remove(UnitEntity enemy) => (enemy.isDestroyed, enemy.isActive) = (true, false);
}
