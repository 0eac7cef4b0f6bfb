using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>Where things can appear on the map: one place on land beside each episode, and the waters that the source names.</summary>
sealed class MapSource
{
    /// <summary>From an episode's own place, so that its marker and landmark stay free.</summary>
    const double Right = 0.7, Down = -0.45;

    readonly CampaignSource m_Campaign;

    public JsonArray Spawns { get; } = [];

    public MapSource(CampaignSource campaign)
    {
        m_Campaign = campaign;
        foreach (JsonNode? mission in campaign.Missions)
            Spawns.Add(new JsonObject
            {
                ["id"] = $"spawn_{mission!["number"]}", ["episode_id"] = (string)mission["episode_id"]!, ["on_water"] = false,
                ["position_x"] = Math.Round((double)mission["position_x"]! + Right, 2), ["position_y"] = Math.Round((double)mission["position_y"]! + Down, 2)
            });
        foreach (JsonNode? row in SourceFile.Read("spawns").ToRows())
        {
            row!["on_water"] = true;
            Spawns.Add(row.DeepClone());
        }
    }

    /// <summary>The places on land in these sectors.</summary>
    public JsonArray SpawnsOf(HashSet<string> sectors)
    {
        HashSet<string> episodes =
            [.. m_Campaign.Episodes.Where(episode => sectors.Contains((string)episode!["sector_id"]!)).Select(static episode => (string)episode!["id"]!)];
        return new JsonArray([.. Spawns
            .Where(spawn => !(bool)spawn!["on_water"]! && episodes.Contains((string)spawn["episode_id"]!))
            .Select(static spawn => (JsonNode)(string)spawn!["id"]!)]);
    }
}
