using System.Text.Json.Nodes;
using Tyrmoria.Balance;

namespace Tyrmoria.LocalServer;

[StoredAs("arena")]
public sealed class ArenaState : PlayerPart, IShownInLists
{
    /// <summary>None before the first battle.</summary>
    public int? Rating { get; set; }
    public int HighestLeague { get; set; }

    /// <summary>What was there at the given time; they come back by themselves.</summary>
    public int Tickets { get; set; }
    public DateTime TicketsSince { get; set; }
    public Uses TicketPurchases { get; init; } = new();

    internal override void Begin(PlayerState player, DateTime now)
    {
        (Tickets, TicketsSince) = (GameData.Instance.PvPData.PvpTicketsAmount, now);
        TicketPurchases.Last = player.CreatedAt;
    }

    void IShownInLists.Show(People people, string player) => people.ShowRating(player, Rating ?? -1);

    internal override void Tell(JsonObject profile, PlayerState player, DateTime now)
    {
        if (Rating is { } rating) profile["pvp_rank"] = rating;
        profile["max_bracket_number"] = HighestLeague;
        profile["tickets"] = new JsonObject
        {
            ["amount"] = Tickets,
            ["timestamp"] = Wire.Time(TicketsSince),
            ["purchases"] = TicketPurchases.Count,
            ["purchases_timestamp"] = Wire.Time(TicketPurchases.Last),
        };
    }
}

partial class PlayerState { public ArenaState Arena => Part<ArenaState>(); }
