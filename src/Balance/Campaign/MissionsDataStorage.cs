namespace Tyrmoria.Balance;

public sealed class MissionsDataStorage() : BaseDataStorage<MissionData, MissionsDataStorage>("missions")
{
    public MissionData? LastCampaignMission { get; private set; }

    /// <summary>The text on a locked place that this mission opens.</summary>
    public string OpensAfter(string? missionId) => Localization.Format("unlock_after_mission", GetById(missionId)?.GetMissionNumber() ?? 0);

    protected override void DataStorageObjectReaded(MissionData mission)
    {
        EpisodeData episode = EpisodesDataStorage.Instance.GetById(mission.EpisodeId)
            ?? throw new FormatException($"'episode_id' names no episode: '{mission.EpisodeId}'");
        SectorData sector = SectorsDataStorage.Instance.GetById(episode.SectorId)
            ?? throw new FormatException($"its episode '{episode.Id}' names no sector: '{episode.SectorId}'");

        if (sector.IsCampaign && mission.NextMissionId is null && episode.NextEpisodeId is null && sector.NextSectorId is null)
            LastCampaignMission = mission;
    }

    /// <summary>Missions are the last part of the campaign to be read, so all of its ways can be walked now.</summary>
    protected override void DataStorageInited()
    {
        foreach (SectorData sector in SectorsDataStorage.Instance.Records)
            Chain.Check("episodes", sector.StartEpisodeId, EpisodesDataStorage.Instance.GetById, static episode => episode.NextEpisodeId);
        foreach (EpisodeData episode in EpisodesDataStorage.Instance.Records)
            Chain.Check("missions", episode.StartMissionId, GetById, static mission => mission.NextMissionId);
    }

    protected override void OnReset() => LastCampaignMission = null;
}
