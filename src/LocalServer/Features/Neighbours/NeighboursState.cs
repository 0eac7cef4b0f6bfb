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

    internal override void Begin(WorldState world, DateTime now)
    {
        JsonObject source = ServerSource.Read("neighbours");
        foreach ((string id, JsonNode? line) in source.Part("players"))
        {
            Neighbour.MoveIn(world.AddPlayer(id), line.Record(), source.Part("rules"));
            Ids.Add(id);
        }
    }
}

partial class WorldState { public NeighboursState Neighbours => Part<NeighboursState>(); }
