using System.Globalization;
using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

[StoredAs("campaign")]
public sealed class CampaignState : PlayerPart
{
    /// <summary>By mission id, then by difficulty: completed, and whether its milestone was taken.</summary>
    public Dictionary<string, Dictionary<int, bool>> Missions { get; init; } = [];

    public BattleState? Battle { get; set; }

    /// <summary>The places of the map where the player has won before.</summary>
    internal HashSet<string?> ReachedEpisodes => [.. Missions.Keys.Select(static id => MissionsDataStorage.Instance.GetById(id)?.EpisodeId)];

    internal override void Tell(JsonObject profile, PlayerState player, DateTime now) =>
        profile["missions"] = Wire.List(Missions, static mission => new JsonObject { ["id"] = mission.Key, ["rewarded"] = Rewarded(mission.Value) });

    static JsonObject Rewarded(Dictionary<int, bool> difficulties) =>
        new(difficulties.Select(pair => KeyValuePair.Create<string, JsonNode?>(pair.Key.ToString(CultureInfo.InvariantCulture), pair.Value)));
}

/// <summary>The battle that the player is in; only its end can bring a reward.</summary>
public sealed record BattleState(string MissionId, int Difficulty, DateTime Started);

partial class PlayerState { public CampaignState Campaign => Part<CampaignState>(); }
