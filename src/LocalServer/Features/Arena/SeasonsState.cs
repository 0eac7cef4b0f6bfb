namespace Tyrmoria.LocalServer;

/// <summary>Who led the Arena when its last season ended.</summary>
[StoredAs("seasons")]
public sealed class SeasonsState : WorldPart
{
    const int Remembered = 3, Luck = 90;

    /// <summary>The season that runs.</summary>
    public int? Current { get; set; }
    public List<LastLeader> LastLeaders { get; set; } = [];

    /// <summary>Of its first places and one more, by which it is paid to whoever comes back later: he may be among them himself.</summary>
    public List<int> LastRatings { get; set; } = [];

    /// <summary>Whoever first looks into the Arena in a new season finds the old one's leaders still in their places.</summary>
    public void GoOn(ActionContext context)
    {
        int number = ArenaRules.SeasonAt(context.Now).Number;
        if (Current == number) return;
        bool isFirst = Current is null;
        Current = number;
        List<Person> people = context.People.ByRating();
        LastRatings = [.. people.Take(ArenaRules.Leaders.Length + 1).Select(static person => person.Rating)];
        LastLeaders = [.. people.Select(person => new LastLeader(person.Id, person.Name, isFirst ? Earlier(context, person) : person.Rating))
            .OrderByDescending(static leader => leader.Rating).Take(Remembered)];
        if (isFirst) return;
        // Players do the same when they come back.
        foreach (PlayerState neighbour in context.World.Neighbours.Ids.Select(context.Other))
        {
            if (neighbour.Arena.Rating is not { } rating) continue;
            neighbour.Arena.SetRating(ArenaRules.NextSeason(rating));
            neighbour.Save();
        }
    }

    /// <summary>Nobody has seen how the season before the first one ended, and it wasn't in the order of today.</summary>
    static int Earlier(ActionContext context, Person person) => !context.World.Neighbours.Ids.Contains(person.Id) ? person.Rating
        : Math.Max(0, person.Rating + Seeds.Dice(person.Id, "season").Next(-Luck, Luck + 1));
}

public sealed record LastLeader(string Id, string Name, int Rating);

partial class WorldState { public SeasonsState Seasons => Part<SeasonsState>(); }
