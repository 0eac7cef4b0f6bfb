using System.Text.Json;

namespace Tyrmoria.DevTools;

/// <summary>Every scout mission can stand somewhere on the part of the map that the campaign leads through.</summary>
sealed class ScoutsHavePlaces : ICheck
{
    public IEnumerable<string> Run(JsonElement balance) => ScoutMissionsDataStorage.Instance.Records
        .Where(static mission => !mission.Spawns.Any(IsOnTheMap))
        .Select(static mission => $"scout_missions of '{mission.Id}': no place on the map");

    static bool IsOnTheMap(string spawn) =>
        EpisodesDataStorage.Instance.GetById(SpawnsDataStorage.Instance.GetById(spawn)?.EpisodeId) is { } episode
        && SectorsDataStorage.Instance.GetById(episode.SectorId) is { IsCampaign: true };
}
