using System.Text.Json;

namespace Tyrmoria.DevTools;

/// <summary>Every stage has enemies, each on a cell of its own.</summary>
sealed class StagesHoldEnemies : ICheck
{
    public IEnumerable<string> Run(JsonElement balance)
    {
        foreach (MissionData mission in MissionsDataStorage.Instance.Records)
            for (MissionDifficulty difficulty = MissionDifficulty.Normal; difficulty < MissionDifficulty.Count; difficulty++)
                foreach (string problem in Problems($"missions of '{mission.Id}', {difficulty}", mission.GetSquadsForDifficulty(difficulty)))
                    yield return problem;
        foreach (ScoutMissionData mission in ScoutMissionsDataStorage.Instance.Records)
            foreach (string problem in Problems($"scout_missions of '{mission.Id}'", mission.Squads)) yield return problem;
        foreach (WorldBossMissionData mission in WorldBossMissionsDataStorage.Instance.Records)
            foreach (string problem in Problems($"boss_missions of '{mission.Id}'", mission.Squads)) yield return problem;
    }

    static IEnumerable<string> Problems(string where, List<SquadData>?[] stages)
    {
        for (int stage = 0; stage < stages.Length; stage++)
        {
            if (stages[stage] is not { } squads)
            {
                yield return $"{where}: nobody stands in stage {stage + 1}";
                continue;
            }
            foreach (IGrouping<int, SquadData> cell in squads.GroupBy(static squad => squad.SectorNum))
                if (cell.Key is < 1 or > Constants.CellsInArmy || cell.Count() > 1)
                    yield return $"{where}, stage {stage + 1}: {string.Join(" and ", cell.Select(static squad => squad.Id))} on cell {cell.Key}";
        }
    }
}
