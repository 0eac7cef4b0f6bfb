using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A part of the world map: a chain of episodes, and the world boss that roams there.</summary>
public sealed class SectorData : IDataStorageObject
{
    /// <summary>Other numbers mark sectors for missions outside the campaign.</summary>
    public enum SectorType { Common }

    public string Id { get; private set; } = null!;
    public string? Name { get; private set; }
    public string? StartEpisodeId { get; private set; }
    public SectorType m_SectorType { get; private set; }
    public int Number { get; private set; }
    public string? BossTimerId { get; private set; }
    public int BossDuration { get; private set; }
    public string? PrevSectorId { get; private set; }
    public string? NextSectorId { get; private set; }

    public bool IsCampaign => m_SectorType == SectorType.Common;

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Name = json.TextOrNone("name");
        StartEpisodeId = json.TextOrNone("start_episode");
        m_SectorType = json.RequiredNumber<SectorType>("type");
        Number = json.GetInt("number");
        if (IsCampaign)
        {
            BossTimerId = json.TextOrEmpty("boss_timer");
            BossDuration = json.GetInt("boss_duration");
        }
        PrevSectorId = json.FirstText("parent_sectors");
        NextSectorId = json.FirstText("open_sectors");
        return true;
    }

    public bool CanGenerateWorldBoss() => BossDuration > 0 && !string.IsNullOrEmpty(BossTimerId);

    public MissionData? GetStartMission() =>
        MissionsDataStorage.Instance.GetById(EpisodesDataStorage.Instance.GetById(StartEpisodeId)?.StartMissionId);

    public EpisodeData? GetLastEpisode() =>
        Chain.Last(EpisodesDataStorage.Instance.GetById(StartEpisodeId), static episode => episode.GetNextEpisode());
}

public sealed class SectorsDataStorage() : BaseDataStorage<SectorData, SectorsDataStorage>("sectors")
{
    public List<SectorData> GetCampaignSectors() => [.. Records.Where(static sector => sector.IsCampaign)];
}
