using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>
/// People who live around the player. They are players like any other, only that nobody logs in as one of them:
/// <c>context.Other(id)</c> finds them by their names in <c>content/server/neighbours.json</c>.
/// </summary>
[StoredAs("neighbours")]
public sealed class NeighboursState : WorldPart
{
    public HashSet<string> Ids { get; init; } = [];

    /// <summary>The day on which their ratings last moved.</summary>
    public DateTime RatingsOf { get; set; }

    internal override void Begin(WorldState world, DateTime now)
    {
        RatingsOf = now.Date;
        JsonObject source = ServerSource.Read("neighbours");
        foreach ((string id, JsonNode? line) in source.Part("players"))
        {
            PlayerState neighbour = world.AddPlayer(id);
            Neighbour.MoveIn(neighbour, line.Record(), source.Part("rules"));
            // So that lists know him at once, not only after the action that asked.
            neighbour.Save();
            Ids.Add(id);
        }
    }
}

partial class WorldState { public NeighboursState Neighbours => Part<NeighboursState>(); }
