using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>
/// Players who live around the player, and whom no client plays. Otherwise they are like all players: <c>context.Other(id)</c> finds them by their ids in
/// <c>content/server/neighbours.json</c>.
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
            // Saved at once, so that lists contain the neighbour even during the present action.
            neighbour.Save();
            Ids.Add(id);
        }
    }
}

partial class WorldState { public NeighboursState Neighbours => Part<NeighboursState>(); }
