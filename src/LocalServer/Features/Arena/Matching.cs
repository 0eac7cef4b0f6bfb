using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>Who is offered to whom.</summary>
static class Matching
{
    /// <summary>So far away by rating is clearly weaker or stronger.</summary>
    const int ClearlyApart = 60;

    /// <summary>Whoever has at most this share of the player's power hardly ever beats him, whoever fights in his squad.</summary>
    const double Beatable = 0.5;

    /// <summary>The nearest by rating, among them somebody whom he will beat and somebody stronger, as long as there are any; the weakest first.</summary>
    public static List<string> Pick(ActionContext context, IReadOnlyCollection<string> not)
    {
        int most = (int)ArenaRules.File.Number("opponents"), mine = context.Player.Arena.Rating ?? ArenaRules.FirstRating(0);
        double beatable = Strength.Of(context.Player, context.Player.Armies.Armies[ArmiesState.Attack]) * Beatable;
        // Real players have to have looked at their defence, neighbours always have. Of thousands only those are read who can be taken.
        List<Person> others = [.. context.People.Defenders(mine, ClearlyApart, beatable, most * 2 + not.Count + 1)
            .Concat(context.People.Those(context.World.Neighbours.Ids)).Distinct()
            .Where(person => person.Id != context.Player.Id && !not.Contains(person.Id))
            .OrderByDescending(static person => person.Rating).ThenBy(static person => person.Id, StringComparer.Ordinal)];
        List<Person> near = [.. others.OrderBy(person => Math.Abs(person.Rating - mine)).Take(most * 2)], picked = [];
        Take(others.Where(person => person.Rating <= mine - ClearlyApart && person.Power <= beatable).MaxBy(static person => person.Rating)
            ?? others.MinBy(static person => person.Rating));
        Take(others.Where(person => person.Rating >= mine + ClearlyApart).MinBy(static person => person.Rating));
        while (picked.Count < most && near.Count > 0) Take(near[context.Dice.Next(near.Count)]);
        return [.. picked.OrderBy(static person => person.Rating).Select(static person => person.Id)];

        void Take(Person? person)
        {
            if (person is null) return;
            near.Remove(person);
            if (!picked.Contains(person)) picked.Add(person);
        }
    }
}
