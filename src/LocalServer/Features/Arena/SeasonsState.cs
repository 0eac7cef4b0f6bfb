namespace Tyrmoria.LocalServer;

/// <summary>Who led the Arena when its last season ended.</summary>
[StoredAs("seasons")]
public sealed class SeasonsState : WorldPart
{
    const int Remembered = 3, Luck = 90;

    /// <summary>The number of the current season.</summary>
    public int? Current { get; set; }
    public List<LastLeader> LastLeaders { get; set; } = [];

    /// <summary>
    /// The ratings of the last season's first places, and one more. Players who come back later are paid by them. The additional one is needed because such a
    /// player may be among them.
    /// </summary>
    public List<int> LastRatings { get; set; } = [];

    /// <summary>
    /// Begins a new season when the first player opens the Arena in it. At that moment the leaders of the old season still have their places.
    /// </summary>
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
        // The ratings of real players change when they come back.
        foreach (PlayerState neighbour in context.World.Neighbours.Ids.Select(context.Other))
        {
            if (neighbour.Arena.Rating is not { } rating) continue;
            neighbour.Arena.SetRating(ArenaRules.NextSeason(rating));
            neighbour.Save();
        }
    }

    /// <summary>No season was recorded before the first one. So the neighbours' ratings in it are invented, in another order than today's.</summary>
    static int Earlier(ActionContext context, Person person) => !context.World.Neighbours.Ids.Contains(person.Id) ? person.Rating
        : Math.Max(0, person.Rating + Seeds.Dice(person.Id, "season").Next(-Luck, Luck + 1));
}

public sealed record LastLeader(string Id, string Name, int Rating);

partial class WorldState { public SeasonsState Seasons => Part<SeasonsState>(); }
