namespace Tyrmoria.Balance;

public sealed class EpisodesDataStorage() : BaseDataStorage<EpisodeData, EpisodesDataStorage>("episodes")
{
    /// <summary>The episode with number 1.</summary>
    public EpisodeData? StartEpisode { get; private set; }

    /// <summary>The campaign's episode with the highest number. Sectors are read after episodes, so it is searched for on each call.</summary>
    public EpisodeData? LastEpisode
    {
        get
        {
            EpisodeData? last = null;
            foreach (EpisodeData episode in Records)
            {
                bool isOutside = SectorsDataStorage.Instance.GetById(episode.SectorId) is { IsCampaign: false };
                if (!isOutside && episode.Number >= (last?.Number ?? 0)) last = episode;
            }
            return last;
        }
    }

    protected override void DataStorageObjectReaded(EpisodeData episode)
    {
        if (episode.Number == 1) StartEpisode = episode;
    }

    protected override void OnReset() => StartEpisode = null;
}
