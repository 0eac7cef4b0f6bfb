using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>Chooses the opponents who are offered to a player.</summary>
static class Matching
{
    /// <summary>
    /// Shares of the player's power. An opponent with at most <see cref="Safe"/> hardly ever wins, whatever heroes fight. Between <see cref="Even"/> and
    /// <see cref="Hard"/> the choice of heroes decides who wins.
    /// </summary>
    const double Safe = 0.5, Even = 0.85, Hard = 1.25;

    /// <summary>How many even matches are offered, and from how many of the nearest ones by rating they are drawn.</summary>
    const int EvenOnes = 2, NearestEvenOnes = 4;

    /// <summary>
    /// Picks an opponent whom the player will beat, one who is too strong but would bring more, two even matches, and others near the player's rating. The
    /// lowest rating comes first. Of each kind those with the nearest ratings are preferred. Opponents whom the player has exchanged today don't come back:
    /// otherwise every second exchange would bring the first five again. They do come back when nobody else is safe, or when hardly anybody else is left.
    /// </summary>
    public static List<string> Pick(ActionContext context, IReadOnlyCollection<string> not)
    {
        int most = (int)ArenaRules.File.Number("opponents"), mine = context.Player.Arena.Rating ?? ArenaRules.FirstRating(0);
        double power = Strength.Of(context.Player, context.Player.Armies.Armies[ArmiesState.Attack]);
        double safe = power * Safe, even = power * Even, hard = power * Hard;
        ArenaState arena = context.Player.Arena;
        HashSet<string> sentAway = arena.OtherOpponents.Since(GameData.Instance.PvPData.DailyResetTimerId, context.Now) > 0 ? arena.SentAway : [];
        // Real players are offered only when they have changed their defence, neighbours always. The query reads only the players who can be picked, not
        // thousands.
        List<Person> all = [.. context.People.Defenders(mine, safe, even, hard, most * 2 + sentAway.Count + not.Count + 1)
            .Concat(context.People.Those(context.World.Neighbours.Ids)).Distinct()
            .Where(person => person.Id != context.Player.Id && !not.Contains(person.Id))
            .OrderBy(person => Math.Abs(person.Rating - mine)).ThenBy(static person => person.Id, StringComparer.Ordinal)];
        List<Person> others = [.. all.Where(person => !sentAway.Contains(person.Id))], picked = [];
        if (others.Count < most) others = all;
        Take(others.Find(IsSafe) ?? all.Find(IsSafe) ?? all.MinBy(static person => person.Power));
        Take(others.Find(person => person.Rating > mine && person.Power >= hard) ?? others.Find(person => person.Rating > mine));
        Draw([.. others.Where(person => person.Power > even && person.Power < hard).Take(NearestEvenOnes)], picked.Count + EvenOnes);
        Draw([.. others.Take(most * 2)], most);
        return [.. picked.OrderBy(static person => person.Rating).Select(static person => person.Id)];

        bool IsSafe(Person person) => person.Rating <= mine && person.Power <= safe;

        void Take(Person? person)
        {
            if (person is not null && !picked.Contains(person)) picked.Add(person);
        }

        void Draw(List<Person> from, int until)
        {
            from.RemoveAll(picked.Contains);
            while (picked.Count < until && from.Count > 0)
            {
                Person person = from[context.Dice.Next(from.Count)];
                from.Remove(person);
                picked.Add(person);
            }
        }
    }
}
