using System.Globalization;
using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>Between the arranged army and the first stage: the server is asked whether the battle may begin.</summary>
public static class BattleStartHelper
{
    /// <summary>Leaves the battle that was not allowed to begin. The battle's scene says how.</summary>
    public static Action ExitScene { get; set; } = static () => { };

    /// <summary>To the page that the battle was chosen on: it may begin there in a moment.</summary>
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

    /// <summary>Enemies that earlier attempts have hurt stand there as the server knows them; those that it knows as dead leave.</summary>
    public static void UpdateEnemiesFromSquadsHp(Contexts contexts, IReadOnlyList<SquadHp> squads)
    {
        foreach (UnitEntity enemy in contexts.meta.groups.value.EnemyLiveUnits.GetEntities([]))
        {
            SquadHp? squad = squads.FirstOrDefault(squad => enemy.hasFieldCell && squad.GetFieldCellIndex() == enemy.fieldCell.Index);
            if (squad?.Hero.Hp() is { } health and not 0) enemy.ReplaceHealth(health);
            else Remove(enemy);
        }
    }

    /// <summary>Others have cleared stages meanwhile: the battle goes on after the last one that was reached.</summary>
    public static void ScoutMoveToNextStage(Contexts contexts, ScoutMissionConfig mission)
    {
        contexts.gameState.ReplaceStage(mission.Info.MissionHp.CurrentStageIndex + 1, mission.MaxStages());
        CallOthers(contexts);
    }

    /// <summary>Those on the field are beaten. When the army is arranged, the battle loads those who stand there now.</summary>
    public static void CallOthers(Contexts contexts)
    {
        foreach (UnitEntity enemy in contexts.meta.groups.value.EnemyUnits.GetEntities([])) Remove(enemy);
    }

    static void Remove(UnitEntity enemy) => (enemy.isDestroyed, enemy.isActive) = (true, false);
}
