namespace Tyrmoria.Client;

/// <summary>An episode as the map shows it.</summary>
public sealed class MapEpisodeInfo(EpisodeData? data)
{
    public readonly EpisodeData? m_Data = data;

    public MapEpisodeInfo(JsonObject json) : this(EpisodesDataStorage.Instance.GetById(json.Get<string>("id"))) { }
}
