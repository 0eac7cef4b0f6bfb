using System.Text.Json;

namespace Tyrmoria.DevTools;

/// <summary>The campaign leads from the first mission through all others to the last, and back the same way.</summary>
sealed class CampaignChain : ICheck
{
    public IEnumerable<string> Run(JsonElement balance)
    {
        List<MissionData> way = [];
        HashSet<string> seen = [];
        MissionData? at = MissionWays.FirstMission();
        for (; at is not null && seen.Add(at.Id); at = at.GetNextMissionData()) way.Add(at);
        if (at is not null) yield return $"missions: after '{way[^1].Id}' the campaign leads back to '{at.Id}'";
        if (way.Count == 0) yield return "config/map/start_sector: the campaign has no first mission";

        for (int i = 0; i < way.Count; i++)
        {
            if (way[i].GetMissionNumber() != i + 1)
                yield return $"missions of '{way[i].Id}': number {way[i].GetMissionNumber()} in place {i + 1}";
            if (i > 0 && way[i].GetPreviousMissionData() != way[i - 1])
                yield return $"missions of '{way[i].Id}': the way back does not lead to '{way[i - 1].Id}'";
        }
        foreach (MissionData mission in MissionsDataStorage.Instance.Records)
            if (mission.GetMissionNumber() > 0 && !seen.Contains(mission.Id))
                yield return $"missions of '{mission.Id}': it has a number, but the campaign never comes to it";

        EpisodeData[] episodes = [.. EpisodesDataStorage.Instance.Records.Where(IsInCampaign).OrderBy(static episode => episode.Number)];
        for (int i = 0; i < episodes.Length; i++)
            if (episodes[i].Number != i + 1) yield return $"episodes of '{episodes[i].Id}': number {episodes[i].Number} in place {i + 1}";
    }

    static bool IsInCampaign(EpisodeData episode) => SectorsDataStorage.Instance.GetById(episode.SectorId) is { IsCampaign: true };
}
