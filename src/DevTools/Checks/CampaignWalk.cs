using System.Globalization;
using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.DevTools;

/// <summary>The campaign from the first mission to the last: who stands there, and how strong they are.</summary>
static class CampaignWalk
{
    public static void Print(TextWriter output)
    {
        for (MissionData? mission = MissionWays.FirstMission(); mission is not null; mission = mission.GetNextMissionData())
            for (MissionDifficulty difficulty = MissionDifficulty.Normal; difficulty < MissionDifficulty.Count; difficulty++)
                output.WriteLine($"{(difficulty == MissionDifficulty.Normal ? mission.GetMissionNumber().ToString(CultureInfo.InvariantCulture) : ""),3} {difficulty,-8} {string.Join("  |  ", Stages(mission, difficulty))}");
    }

    static IEnumerable<string> Stages(MissionData mission, MissionDifficulty difficulty) =>
        mission.GetSquadsForDifficulty(difficulty).Select(static squads => string.Join(", ", (squads ?? []).Select(Squad)));

    static string Squad(SquadData squad) =>
        string.Create(CultureInfo.InvariantCulture, $"{UnitsDataStorage.Instance.GetById(squad.HeroId)?.TemplateName} {squad.HeroLevel} = {squad.GetSquadPower():0}");
}
