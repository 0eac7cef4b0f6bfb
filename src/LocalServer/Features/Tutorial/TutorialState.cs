using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>How many stages of each lesson are over.</summary>
[StoredAs("tutorial")]
public sealed class TutorialState : PlayerPart
{
    public Dictionary<string, int> Stages { get; init; } = [];

    internal override void Tell(JsonObject profile, PlayerState player, DateTime now) =>
        profile["tutorial"] = new JsonObject(Stages.Select(group => KeyValuePair.Create<string, JsonNode?>(group.Key, group.Value)));
}

partial class PlayerState { public TutorialState Tutorial => Part<TutorialState>(); }
