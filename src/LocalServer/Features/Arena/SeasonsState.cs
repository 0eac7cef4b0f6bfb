namespace Tyrmoria.LocalServer;

/// <summary>Who led the Arena when its last season ended.</summary>
[StoredAs("seasons")]
public sealed class SeasonsState : WorldPart
{
    const int Remembered = 3;

    /// <summary>The season that runs.</summary>
    public int? Current { get; set; }
    public List<LastLeader> LastLeaders { get; set; } = [];

    /// <summary>Whoever first looks into the Arena in a new season finds the old one's leaders still in their places.</summary>
    public void GoOn(ActionContext context)
    {
        int number = ArenaRules.SeasonAt(context.Now).Number;
        if (Current == number) return;
        Current = number;
        LastLeaders = [.. context.People.ByRating().Take(Remembered).Select(static person => new LastLeader(person.Id, person.Name, person.Rating))];
    }
}

public sealed record LastLeader(string Id, string Name, int Rating);

partial class WorldState { public SeasonsState Seasons => Part<SeasonsState>(); }
