using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>
/// Missions that are no part of the story: the tower's, the dungeons' and those of sieges. They share one episode in a sector
/// of its own, so that none of them is ever taken for the campaign's last.
/// </summary>
sealed class OutsideMissions
{
    const int OutsideSector = 1;
    const string Sector = "sector_outside", Episode = "episode_outside";

    readonly CampaignSource m_Campaign;
    readonly SquadSource m_Squads;

    public OutsideMissions(CampaignSource campaign, SquadSource squads)
    {
        (m_Campaign, m_Squads) = (campaign, squads);
        campaign.Sectors.Add(new JsonObject
        {
            ["id"] = Sector, ["name"] = "sector_outside_name", ["start_episode"] = Episode, ["type"] = OutsideSector,
            ["number"] = campaign.Sectors.Count + 1, ["parent_sectors"] = new JsonArray(), ["open_sectors"] = new JsonArray()
        });
        campaign.Episodes.Add(new JsonObject
        {
            ["id"] = Episode, ["name"] = "sector_outside_name", ["number"] = 0, ["sector_id"] = Sector, ["start_mission"] = "siege_titan",
            ["siege_reward_materials"] = new JsonArray(), ["open_episodes"] = new JsonArray(), ["parent_episodes"] = new JsonArray()
        });
    }

    /// <summary>Adds a mission with these stages of enemies, each at its own level.</summary>
    public void Add(string id, string name, string ground, double seconds, IEnumerable<(double Level, string[] Enemies)> stages, bool isBoss = false)
    {
        JsonArray squads = [];
        int count = 0;
        foreach ((double level, string[] enemies) in stages)
        {
            count++;
            foreach (string squad in m_Squads.Stage(id, MissionDifficulty.Normal, count, level, enemies)) squads.Add(squad);
        }
        m_Campaign.Missions.Add(Mission(id, name, ground, seconds, count, squads, isBoss, Episode));
    }

    public static JsonObject Mission(string id, string name, string ground, double seconds, int stages, JsonArray squads, bool isBoss, string episode) => new()
    {
        ["id"] = id, ["episode_id"] = episode, ["name"] = name, ["boss"] = isBoss, ["background"] = ground, ["squads"] = squads,
        ["stages_0"] = stages, ["stages_1"] = 0, ["stages_2"] = 0, ["position_x"] = 0, ["position_y"] = 0,
        ["next_missions"] = new JsonArray(), ["prev_missions"] = new JsonArray(),
        ["lootboxes_0"] = new JsonArray(), ["lootboxes_1"] = new JsonArray(), ["lootboxes_2"] = new JsonArray(),
        ["time_limit_0"] = seconds, ["time_limit_1"] = seconds, ["time_limit_2"] = seconds, ["gold_0"] = 0, ["gold_1"] = 0, ["gold_2"] = 0
    };
}
