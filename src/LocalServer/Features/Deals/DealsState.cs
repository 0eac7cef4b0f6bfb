using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>How often the player has taken each of the recurring deals.</summary>
[StoredAs("deals")]
public sealed class DealsState : PlayerPart
{
    static readonly string[] s_Categories = ["daily", "weekly", "monthly"];

    public Dictionary<string, Uses> Taken { get; init; } = [];

    public Uses Of(string deal)
    {
        if (!Taken.TryGetValue(deal, out Uses? uses)) Taken[deal] = uses = new();
        return uses;
    }

    /// <summary>Whether a deal is offered on this day. The client shows only daily ones.</summary>
    internal bool IsOffered(DealsData deal, PlayerState player, DateTime day) => deal.Category == DealsCategory.Daily
        && deal.IsOffered(deal.Category.GetCycle(deal.Category.CountRounds(player.CreatedAt, day)), player.Campaign);

    internal override void Tell(JsonObject profile, PlayerState player, DateTime now)
    {
        profile["deals"] = Wire.List(Taken, static deal => new JsonObject
        {
            ["id"] = deal.Key,
            ["purchase_count"] = deal.Value.Count,
            ["purchase_date"] = Wire.Time(deal.Value.Last),
        });
        // The client counts the rounds from the player's first day, so that it gets the same result at each start.
        string start = Wire.Time(player.CreatedAt);
        profile["deal_cycles"] =
            new JsonObject(s_Categories.Select(name => KeyValuePair.Create<string, JsonNode?>(name, new JsonObject { ["cycle"] = 0, ["update"] = start })));
    }
}

partial class PlayerState { public DealsState Deals => Part<DealsState>(); }
