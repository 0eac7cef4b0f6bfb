namespace Tyrmoria.LocalServer;

/// <summary>The account's experience of one season of the Hall of Fame, and of the season before it.</summary>
[StoredAs("renown")]
public sealed class RenownState : PlayerPart, IShownInLists
{
    /// <summary>The start of the season that is counted.</summary>
    public DateTime Season { get; set; }
    public int Points { get; set; }
    public int LastPoints { get; set; }

    /// <summary>Whether the season before was settled. A player who goes on playing while it ends gets the prize as well.</summary>
    public bool IsPaid { get; set; } = true;

    internal override void Begin(PlayerState player, DateTime now) => Season = HallOfFame.SeasonAt(now).Start;

    public void Add(int points, DateTime now)
    {
        GoOn(now);
        Points += points;
    }

    /// <summary>Begins to count anew when a new season has begun.</summary>
    public void GoOn(DateTime now)
    {
        (DateTime start, _) = HallOfFame.SeasonAt(now);
        if (start == Season) return;
        LastPoints = HallOfFame.SeasonAt(start.AddSeconds(-1)).Start == Season ? Points : 0;
        (Season, Points, IsPaid) = (start, 0, false);
    }

    void IShownInLists.Show(People people, string player) => people.ShowRenown(player, Season, Points, LastPoints);

    internal override void CatchUp(ActionContext context) => HallOfFame.Settle(context);
}

partial class PlayerState { public RenownState Renown => Part<RenownState>(); }
