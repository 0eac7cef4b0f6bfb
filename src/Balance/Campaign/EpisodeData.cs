/*
 * Reads the episodes of the campaign and links them to their missions and neighbours. An episode
 * stores only the id of its first mission; the others are found by following each mission to its
 * successor, which needs the table of missions to be loaded. The next episode is found by its id,
 * the previous one by its number. The rewards of a siege are read here too, and one of them is
 * chosen for the icon.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A place on the world map: a chain of missions, and what a guild wins by besieging it.</summary>
public sealed class EpisodeData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public string? Name { get; private set; }

    /// <summary>Counted from 1 across all sectors.</summary>
    public int Number { get; private set; }

    public string? SectorId { get; private set; }
    public string? TemplateName { get; private set; }
    public string? StartMissionId { get; private set; }
    public string? Description { get; private set; }
    public string? SiegeMissionId { get; private set; }
    public int SiegeGoldReward { get; private set; }
    public int SiegeCrystalsReward { get; private set; }
    /// <summary>
    /// Only the first entry of "siege_reward_materials" is kept. With an empty list the id is null
    /// and the amount 0.
    /// </summary>
    public string? SiegeMaterialIdReward { get; private set; }
    public int SiegeMaterialRewardAmount { get; private set; }
    public string? NextEpisodeId { get; private set; }
    public string? PrevEpisodeId { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Name = json.TextOrNone("name");
        Number = json.GetInt("number");
        SectorId = json.TextOrNone("sector_id");
        TemplateName = json.TextOrNone("prefab");
        StartMissionId = json.TextOrNone("start_mission");
        Description = json.TextOrNone("description");
        SiegeMissionId = json.TextOrNone("siege_mission");
        // The 0 is the fallback for an episode without this reward.
        SiegeGoldReward = json.GetInt("siege_reward_gold", 0);
        SiegeCrystalsReward = json.GetInt("siege_reward_crystals", 0);
        (SiegeMaterialIdReward, SiegeMaterialRewardAmount) = json
            .Objects("siege_reward_materials", static element => (element.TextOrNone("material_id"), element.GetInt("amount"))).FirstOrDefault();
        // Only the first id is kept, even if the episode names several.
        NextEpisodeId = json.FirstText("open_episodes");
        PrevEpisodeId = json.FirstText("parent_episodes");
        return true;
    }

    /// <summary>The missions in their order.</summary>
    public List<MissionData> GetEpisodeMissionsList() => [.. Missions()];

    /// <summary>
    /// Walks the whole chain at each call. Null if the first mission isn't found.
    /// </summary>
    public MissionData? GetLastMission() => Missions().LastOrDefault();

    public EpisodeData? GetNextEpisode() => EpisodesDataStorage.Instance.GetById(NextEpisodeId);

    /// <summary>The episode with the previous number, in whatever sector it lies.</summary>
    public EpisodeData? GetPreviousEpisode()
    {
        // Numbers start at 1, so the first episode has none before it.
        if (Number < 2) return null;
        // Compares numbers and doesn't use PrevEpisodeId: episode 5 looks for number 4, and a gap
        // in the numbers gives null.
        foreach (EpisodeData episode in EpisodesDataStorage.Instance.Records)
            if (episode.Number == Number - 1) return episode;
        return null;
    }

    /// <summary>
    /// One icon stands for the whole reward: the material comes before crystals, and crystals
    /// before gold. With 50 crystals and 1000 gold the crystal is shown; with no reward the result
    /// is null.
    /// </summary>
    public string? GetEpisodeRewardIconPath()
    {
        // A material id decides the matter: if its record is missing, the result is null, even if
        // there are crystals or gold.
        if (!string.IsNullOrEmpty(SiegeMaterialIdReward))
            return MaterialsDataStorage.Instance.GetById(SiegeMaterialIdReward)?.GetIconPath();
        if (SiegeCrystalsReward > 0) return "Art/icon/Currency/crystal_icon";
        return SiegeGoldReward > 0 ? "Art/icon/Currency/coin_icon" : null;
    }

    /// <summary>
    /// Evaluated lazily, so each use follows the links anew. Chain.Walk ends at a missing mission
    /// or before a repeated one, so a circular chain can't run forever.
    /// </summary>
    IEnumerable<MissionData> Missions() =>
        Chain.Walk(MissionsDataStorage.Instance.GetById(StartMissionId), static mission => mission.GetNextInEpisode());
}
