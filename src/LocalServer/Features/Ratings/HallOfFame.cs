using System.Globalization;
using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>Who is known most: by the Arena's rating, and by the experience of the season.</summary>
static class HallOfFame
{
    const int Shown = 100, ShownOfLast = 3;

    sealed record Place(Person Person, int Points);

    static RatingData Rules => GameData.Instance.Rating;

    /// <summary>From one turn of the timer to the next one. Timers know only what comes, so it looks from a bit before.</summary>
    public static (DateTime Start, DateTime End) SeasonAt(DateTime now)
    {
        DateTime start = default, next = Helper.ParseGameTimer(Rules.ResetTimerId, now.AddDays(-40));
        for (; next <= now; next = Helper.ParseGameTimer(Rules.ResetTimerId, next)) start = next;
        return (start, next);
    }

    [Answers("RATINGS.SEASON.PVP")]
    public static JsonObject ByRating(ActionContext context)
    {
        ArenaAbsence.Settle(context);
        JsonObject told = SeasonActions.Times(context.Now);
        List<Person> all = context.People.ByRating();
        told["leaders"] = Wire.List(all.Take(Shown).Index(), place => Row(context, place.Index + 1, place.Item));
        told["own"] = Row(context, Rank(all.FindIndex(person => person.Id == context.Player.Id)), context.People.Find(context.Player.Id)!);
        told["previous_leaders"] = Wire.List(context.World.Seasons.LastLeaders, static leader => new JsonObject { ["id"] = leader.Id, ["name"] = leader.Name, ["rating"] = leader.Rating });
        return told;
    }

    [Answers("RATINGS.SEASON.XP")]
    public static JsonObject ByRenown(ActionContext context)
    {
        (DateTime start, DateTime end) = SeasonAt(context.Now);
        List<Place> all = Order(context, start, context.Now);
        int own = all.FindIndex(place => place.Person.Id == context.Player.Id);
        return new JsonObject
        {
            ["current_season_start"] = Wire.Time(start), ["current_season_end"] = Wire.Time(end), ["next_season_start"] = Wire.Time(end),
            ["leaders"] = Wire.List(all.Take(Shown).Index(), place => Row(context, place.Index + 1, place.Item.Person, place.Item.Points)),
            ["own"] = Row(context, Rank(own), context.People.Find(context.Player.Id)!, own < 0 ? 0 : all[own].Points),
            ["previous_leaders"] = Wire.List(Order(context, SeasonAt(start.AddSeconds(-1)).Start, start).Take(ShownOfLast).Index(), static place => new JsonObject
            {
                ["id"] = place.Item.Person.Id, ["name"] = place.Item.Person.Name, ["season_xp"] = place.Item.Points, ["position"] = place.Index + 1,
            }),
        };
    }

    /// <summary>Who isn't among them has none.</summary>
    static int Rank(int index) => index < 0 ? -1 : index + 1;

    static JsonObject Row(ActionContext context, int rank, Person person, int points)
    {
        JsonObject row = Row(context, rank, person);
        row["season_xp"] = points;
        return row;
    }

    static JsonObject Row(ActionContext context, int rank, Person person) => new()
    {
        ["rank"] = rank, ["id"] = person.Id, ["name"] = person.Name, ["avatar_id"] = person.AvatarId, ["guild_name"] = context.GuildName(person.GuildId), ["rating"] = person.Rating,
    };

    /// <summary>Prizes for the season that has ended since the player was here. Who didn't collect anything has no place.</summary>
    public static void Settle(ActionContext context)
    {
        RenownState renown = context.Player.Renown;
        (DateTime start, _) = SeasonAt(context.Now);
        renown.GoOn(context.Now);
        if (renown.IsPaid) return;
        renown.IsPaid = true;
        if (renown.LastPoints == 0) return;
        int place = Order(context, SeasonAt(start.AddSeconds(-1)).Start, start).FindIndex(one => one.Person.Id == context.Player.Id) + 1, amount = Rules.GetXpRewards(place);
        if (amount <= 0) return;
        Gift gift = new();
        gift.Add(Rules.RewardMaterial!, amount);
        context.Letters.Write(context.Player.Id, "mail_rating_xp_reward", gift, start);
    }

    /// <summary>Everybody by what he collected in the season that began at <paramref name="start"/>, up to the given moment.</summary>
    static List<Place> Order(ActionContext context, DateTime start, DateTime until)
    {
        bool isCurrent = SeasonAt(context.Now).Start == start;
        List<Place> places = [];
        foreach (Person person in context.People.All())
        {
            int points;
            if (context.World.Neighbours.Ids.Contains(person.Id)) points = Collected(person, start, until);
            else
            {
                RenownState renown = context.Other(person.Id).Renown;
                renown.GoOn(context.Now);
                points = isCurrent ? renown.Points : renown.LastPoints;
            }
            if (points > 0) places.Add(new Place(person, points));
        }
        return [.. places.OrderByDescending(static place => place.Points).ThenBy(static place => place.Person.Id, StringComparer.Ordinal)];
    }

    /// <summary>What a neighbour collects follows from his level, a fifth more or less each day.</summary>
    static int Collected(Person neighbour, DateTime start, DateTime until)
    {
        double aDay = ArenaRules.File.Part("renown_a_day").Line(neighbour.Level), sum = 0;
        for (DateTime day = start; day < until; day = day.AddDays(1))
        {
            double luck = 0.8 + Seeds.Dice(neighbour.Id, "renown", day.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture)).NextDouble() * 0.4;
            sum += aDay * luck * Math.Min(1, (until - day).TotalDays);
        }
        return (int)sum;
    }
}
