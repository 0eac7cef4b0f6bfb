using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>Where things can appear on the map: one place on land beside each episode, and the waters that the source names.</summary>
sealed class MapSource
{
    readonly CampaignSource m_Campaign;

    public JsonArray Spawns { get; } = [];

    public MapSource(CampaignSource campaign)
    {
        m_Campaign = campaign;
        foreach (JsonNode? mission in campaign.Missions)
        {
            (double x, double y) = campaign.Places.Behind((int)mission!["number"]!);
            Spawns.Add(new JsonObject
            {
                ["id"] = $"spawn_{mission["number"]}", ["episode_id"] = (string)mission["episode_id"]!,
                ["on_water"] = false, ["position_x"] = x, ["position_y"] = y
            });
        }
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
