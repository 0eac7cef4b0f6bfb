using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

[StoredAs("arena")]
public sealed class ArenaState : PlayerPart, IShownInLists
{
    /// <summary>None before the first fights have shown where somebody belongs.</summary>
    public int? Rating { get; set; }
    public int HighestLeague { get; set; }

    /// <summary>Of the first fights, before there is a rating.</summary>
    public int FirstFights { get; set; }
    public int FirstWins { get; set; }

    /// <summary>What was there at the given time; they come back by themselves.</summary>
    public int Tickets { get; set; }
    public DateTime TicketsSince { get; set; }
    public Uses TicketPurchases { get; init; } = new();

    /// <summary>Who is offered for a fight, until others are asked for or one of them is beaten.</summary>
    public List<string> Opponents { get; set; } = [];
    public Uses OtherOpponents { get; init; } = new();

    /// <summary>Whom he has exchanged for others today.</summary>
    public HashSet<string> SentAway { get; init; } = [];
    public ArenaFight? Fight { get; set; }

    /// <summary>Nobody attacks those who have never looked at their defence.</summary>
    public bool HasDefence { get; set; }

    /// <summary>Which of the first ones he had when he was here last; 0 for everybody else.</summary>
    public int Place { get; set; }

    /// <summary>Prizes and attacks are settled up to here.</summary>
    public DateTime SettledUntil { get; set; }

    internal override void Begin(PlayerState player, DateTime now)
    {
        (Tickets, TicketsSince) = (GameData.Instance.PvPData.PvpTicketsAmount, now);
        TicketPurchases.Last = player.CreatedAt;
        SettledUntil = now;
    }

    /// <summary>Counts those that have come back.</summary>
    public void CountTickets(DateTime now) => (Tickets, TicketsSince) = FormulaHelper.CountArenaTickets(Tickets, TicketsSince, now, GameData.Instance.PvPData);

    public void SetRating(int rating)
    {
        Rating = Math.Max(1, rating);
        foreach (Bracket bracket in ArenaRules.Brackets)
            if (Rating >= bracket.From) HighestLeague = Math.Max(HighestLeague, bracket.Number);
    }

    internal override void BeginAnew(ActionContext context) => ArenaActions.EndOpenFight(context);

    /// <summary>A new player's first profile doesn't wait until sixty neighbours have moved in.</summary>
    internal override void CatchUp(ActionContext context)
    {
        if (Rating is not null) ArenaAbsence.Settle(context);
    }

    void IShownInLists.Show(People people, string player) => people.ShowArena(player, Rating ?? -1, HasDefence);

    /// <summary>His rating, which others move as well, and the best league that it ever led to.</summary>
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

/// <param name="Revenge">the fight that it answers, if it does</param>
public sealed record ArenaFight(string Id, string OpponentId, string? Revenge);

partial class PlayerState { public ArenaState Arena => Part<ArenaState>(); }
