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
        // Real players have to have looked at their defence, neighbours always have.
        List<Person> others = [.. context.People.ByRating().Where(person => person.Id != context.Player.Id && !not.Contains(person.Id)
            && (context.World.Neighbours.Ids.Contains(person.Id) || context.Other(person.Id).Arena.HasDefence))];
        List<Person> near = [.. others.OrderBy(person => Math.Abs(person.Rating - mine)).Take(most * 2)], picked = [];
        double power = Strength.Of(context.Player, context.Player.Armies.Armies[ArmiesState.Attack]);
        Take(others.Where(person => person.Rating <= mine - ClearlyApart && person.Power <= power * Beatable).MaxBy(static person => person.Rating) ?? others.MinBy(static person => person.Rating));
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
