using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>Who is offered to whom.</summary>
static class Matching
{
    /// <summary>
    /// Of the player's power. Whoever has at most half of it hardly ever beats him, whoever fights in his squad. Between the other two lie those
    /// whom he may beat or not, and his choice of heroes decides.
    /// </summary>
    const double Safe = 0.5, Even = 0.85, Hard = 1.25;

    /// <summary>How many even matches are offered, and among how many of the nearest they are drawn.</summary>
    const int EvenOnes = 2, NearestEvenOnes = 4;

    /// <summary>
    /// Somebody whom he will beat, somebody who is too strong and would bring more, two even matches, and others near his rating; the weakest first.
    /// Of each kind the nearest by rating, as long as there are any. Whom he has sent away today stays away, unless nobody else is safe, or hardly anybody
    /// else is left: every second time he had paid for the five with whom he had begun.
    /// </summary>
    public static List<string> Pick(ActionContext context, IReadOnlyCollection<string> not)
    {
        int most = (int)ArenaRules.File.Number("opponents"), mine = context.Player.Arena.Rating ?? ArenaRules.FirstRating(0);
        double power = Strength.Of(context.Player, context.Player.Armies.Armies[ArmiesState.Attack]);
        double safe = power * Safe, even = power * Even, hard = power * Hard;
        ArenaState arena = context.Player.Arena;
        HashSet<string> sentAway = arena.OtherOpponents.Since(GameData.Instance.PvPData.DailyResetTimerId, context.Now) > 0 ? arena.SentAway : [];
        // Real players have to have looked at their defence, neighbours always have. Of thousands only those are read who can be taken.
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
