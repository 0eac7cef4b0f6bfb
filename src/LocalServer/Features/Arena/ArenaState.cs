using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

[StoredAs("arena")]
public sealed class ArenaState : PlayerPart, IShownInLists
{
    /// <summary>Null until the first fights have shown how strong the player is.</summary>
    public int? Rating { get; set; }
    public int HighestLeague { get; set; }

    /// <summary>The number of the first fights, before there is a rating, and how many of them were won.</summary>
    public int FirstFights { get; set; }
    public int FirstWins { get; set; }

    /// <summary>The number of tickets at the time <see cref="TicketsSince"/>. Used tickets come back with time.</summary>
    public int Tickets { get; set; }
    public DateTime TicketsSince { get; set; }
    public Uses TicketPurchases { get; init; } = new();

    /// <summary>The opponents whom the player is offered, until one is beaten or others are asked for.</summary>
    public List<string> Opponents { get; set; } = [];
    public Uses OtherOpponents { get; init; } = new();

    /// <summary>The opponents whom the player has exchanged for others today.</summary>
    public HashSet<string> SentAway { get; init; } = [];
    public ArenaFight? Fight { get; set; }

    /// <summary>Whether the player has ever changed the defence. Until then the player isn't attacked.</summary>
    public bool HasDefence { get; set; }

    /// <summary>The player's place at the last visit, if it was one of the first places, otherwise 0.</summary>
    public int Place { get; set; }

    /// <summary>The time up to which prizes and attacks are settled.</summary>
    public DateTime SettledUntil { get; set; }

    internal override void Begin(PlayerState player, DateTime now)
    {
        (Tickets, TicketsSince) = (GameData.Instance.PvPData.PvpTicketsAmount, now);
        TicketPurchases.Last = player.CreatedAt;
        SettledUntil = now;
    }

    /// <summary>Adds the tickets that have come back since they were last counted.</summary>
    public void CountTickets(DateTime now) => (Tickets, TicketsSince) = FormulaHelper.CountArenaTickets(Tickets, TicketsSince, now, GameData.Instance.PvPData);

    public void SetRating(int rating)
    {
        Rating = Math.Max(1, rating);
        foreach (Bracket bracket in ArenaRules.Brackets)
            if (Rating >= bracket.From) HighestLeague = Math.Max(HighestLeague, bracket.Number);
    }

    internal override void BeginAnew(ActionContext context) => ArenaActions.EndOpenFight(context);

    /// <summary>Skipped without a rating: otherwise a new player's first profile would wait until sixty neighbours are created.</summary>
    internal override void CatchUp(ActionContext context)
    {
        if (Rating is not null) ArenaAbsence.Settle(context);
    }

    void IShownInLists.Show(People people, string player) => people.ShowArena(player, Rating ?? -1, HasDefence);

    /// <summary>Tells the player's rating, which also changes when others attack, and the best league ever reached.</summary>
    public void TellStanding(JsonObject told)
    {
        if (Rating is { } rating) told["pvp_rank"] = rating;
        told["max_bracket_number"] = HighestLeague;
    }

    internal override void Tell(JsonObject profile, PlayerState player, DateTime now)
    {
        TellStanding(profile);
        profile["tickets"] = new JsonObject
        {
            ["amount"] = Tickets,
            ["timestamp"] = Wire.Time(TicketsSince),
            ["purchases"] = TicketPurchases.Count,
            ["purchases_timestamp"] = Wire.Time(TicketPurchases.Last),
        };
    }
}

/// <param name="Revenge">the id of the fight for which this one is the revenge; null if it is none</param>
public sealed record ArenaFight(string Id, string OpponentId, string? Revenge);

partial class PlayerState { public ArenaState Arena => Part<ArenaState>(); }
