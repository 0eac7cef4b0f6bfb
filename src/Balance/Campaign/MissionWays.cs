namespace Tyrmoria.Balance;

/// <summary>The ways from a mission to the next and to the previous one.</summary>
public static class MissionWays
{
    extension(MissionData mission)
    {
        /// <summary>The next mission along the campaign, across episodes and sectors; null after the last one.</summary>
        public MissionData? GetNextMissionData()
        {
            if (mission.Id == MissionsDataStorage.Instance.LastCampaignMission?.Id) return null;
            if (!string.IsNullOrEmpty(mission.NextMissionId)) return mission.GetNextInEpisode();

            EpisodeData? episode = EpisodesDataStorage.Instance.GetById(mission.EpisodeId);
            if (!string.IsNullOrEmpty(episode?.NextEpisodeId))
                return MissionsDataStorage.Instance.GetById(episode.GetNextEpisode()?.StartMissionId);

            SectorData? sector = SectorsDataStorage.Instance.GetById(episode?.SectorId);
            return SectorsDataStorage.Instance.GetById(sector?.NextSectorId)?.GetStartMission();
        }

        /// <summary>The previous mission. For the first mission it is the last one: the campaign is a circle.</summary>
        public MissionData? GetPreviousMissionData()
        {
            if (mission.Id == FirstMission()?.Id) return MissionsDataStorage.Instance.LastCampaignMission;
            if (!string.IsNullOrEmpty(mission.PrevMissionsId)) return MissionsDataStorage.Instance.GetById(mission.PrevMissionsId);

            EpisodeData? episode = EpisodesDataStorage.Instance.GetById(mission.EpisodeId);
            if (episode?.GetPreviousEpisode() is { } previous) return previous.GetLastMission();

            SectorData? sector = SectorsDataStorage.Instance.GetById(episode?.SectorId);
            return SectorsDataStorage.Instance.GetById(sector?.PrevSectorId)?.GetLastEpisode()?.GetLastMission();
        }

        internal MissionData? GetNextInEpisode() => MissionsDataStorage.Instance.GetById(mission.NextMissionId);
    }

    /// <summary>The mission with which every player begins.</summary>
    public static MissionData? FirstMission() =>
        SectorsDataStorage.Instance.GetById(GameData.Instance.Map?.DefaultSector)?.GetStartMission();
}
