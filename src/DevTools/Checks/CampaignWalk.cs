using System.Globalization;
using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.DevTools;

/// <summary>The campaign from the first mission to the last: who stands there, and how strong each of them is.</summary>
static class CampaignWalk
{
    public static void Print(TextWriter output)
    {
        output.WriteLine("mission, difficulty and level; in each stage the enemies with their power");
        for (MissionData? mission = MissionWays.FirstMission(); mission is not null; mission = mission.GetNextMissionData())
            for (MissionDifficulty difficulty = MissionDifficulty.Normal; difficulty < MissionDifficulty.Count; difficulty++)
                if (mission.GetStagesAmount(difficulty) > 0)
                    output.WriteLine(string.Create(CultureInfo.InvariantCulture,
                        $"{mission.GetMissionNumber(),2} {difficulty,-8} {mission.GetLastStageSquads(difficulty)?[0].HeroLevel,2}  {string.Join("  |  ", mission.GetSquadsForDifficulty(difficulty).Select(Stage))}"));
    }

    /// <summary>Equal enemies together: "3 e_grunt 107, e_spore 91".</summary>
    static string Stage(List<SquadData>? squads) => string.Join(", ", (squads ?? []).GroupBy(static squad => (squad.HeroId, Power: squad.GetSquadPower())).Select(static equal =>
        string.Create(CultureInfo.InvariantCulture, $"{(equal.Count() > 1 ? $"{equal.Count()} " : "")}{UnitsDataStorage.Instance.GetById(equal.Key.HeroId)?.TemplateName} {equal.Key.Power:0}")));
}
