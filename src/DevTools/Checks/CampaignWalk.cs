namespace Tyrmoria.DevTools;

/// <summary>The campaign from the first mission to the last: its enemies, and how strong each of them is.</summary>
static class CampaignWalk
{
    public static void Print(TextWriter output)
    {
        output.WriteLine("mission, difficulty and level; in each stage the enemies with their power");
        for (MissionData? mission = MissionWays.FirstMission(); mission is not null; mission = mission.GetNextMissionData())
            for (MissionDifficulty difficulty = MissionDifficulty.Normal; difficulty < MissionDifficulty.Count; difficulty++)
            {
                if (mission.GetStagesAmount(difficulty) == 0) continue;
                int? level = mission.GetLastStageSquads(difficulty)?[0].HeroLevel;
                string stages = string.Join("  |  ", mission.GetSquadsForDifficulty(difficulty).Select(Stage));
                output.WriteLine($"{mission.GetMissionNumber(),2} {difficulty,-8} {level,2}  {stages}");
            }
    }

    /// <summary>Equal enemies are named together: "3 e_grunt 107, e_spore 91".</summary>
    static string Stage(List<SquadData>? squads) =>
        string.Join(", ", (squads ?? []).GroupBy(Name).Select(static equal => equal.Count() > 1 ? $"{equal.Count()} {equal.Key}" : equal.Key));

    static string Name(SquadData squad) => $"{UnitsDataStorage.Instance.GetById(squad.HeroId)?.TemplateName} {squad.GetSquadPower():0}";
}
