using System.Globalization;

namespace Tyrmoria.LocalServer;

/// <summary>Who led the Arena when its last season ended.</summary>
[StoredAs("seasons")]
public sealed class SeasonsState : WorldPart
{
    const int Remembered = 3, Luck = 90;

    /// <summary>The season that runs.</summary>
    public int? Current { get; set; }
    public List<LastLeader> LastLeaders { get; set; } = [];

    /// <summary>Of its first places, by which it is paid to whoever comes back later.</summary>
    public List<int> LastRatings { get; set; } = [];

    /// <summary>Whoever first looks into the Arena in a new season finds the old one's leaders still in their places.</summary>
    public void GoOn(ActionContext context)
    {
        int number = ArenaRules.SeasonAt(context.Now).Number;
        if (Current == number) return;
        bool isFirst = Current is null;
        Current = number;
        List<Person> people = context.People.ByRating();
        LastRatings = [.. people.Take(ArenaRules.Leaders.Length).Select(static person => person.Rating)];
        LastLeaders = [.. people.Select(person => new LastLeader(person.Id, person.Name, Final(context, person, number - 1)))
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

    /// <summary>Neighbours hardly move from season to season. With a bit of luck on the last day they don't end two of them in the same order.</summary>
    static int Final(ActionContext context, Person person, int season) => !context.World.Neighbours.Ids.Contains(person.Id) ? person.Rating
        : Math.Max(0, person.Rating + Seeds.Dice(person.Id, "season", season.ToString(CultureInfo.InvariantCulture)).Next(-Luck, Luck + 1));
}

public sealed record LastLeader(string Id, string Name, int Rating);

partial class WorldState { public SeasonsState Seasons => Part<SeasonsState>(); }
