using System.Globalization;
using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>The rankings of players: by their rating in the Arena, and by the experience that they have collected in a season.</summary>
static class HallOfFame
{
    const int Shown = 100, ShownOfLast = 3, NoRank = -1;

    sealed record Place(Person Person, int Points);

    static RatingData Rules => GameData.Instance.Rating;

    /// <summary>
    /// The season at this moment: from one expiry of the timer to the next. Timers tell only their next expiry, so the search begins some weeks earlier.
    /// </summary>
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
        // Saved first, because the ranking is read from the database.
        context.Player.Save();
        JsonObject told = SeasonActions.Times(context.Now);
        told["leaders"] = Wire.List(context.People.ByRating(Shown).Index(), place => Row(context, place.Index + 1, place.Item));
        Person own = context.People.Find(context.Player.Id)!;
        told["own"] = Row(context, own.Rating < 0 ? NoRank : context.People.CountBefore(own) + 1, own);
        // In the Arena's pause, the season that has just ended is the last one.
        IEnumerable<LastLeader> last = ArenaRules.SeasonAt(context.Now).End > context.Now ? context.World.Seasons.LastLeaders
            : context.People.ByRating(ShownOfLast).Select(static person => new LastLeader(person.Id, person.Name, person.Rating));
        told["previous_leaders"] = Wire.List(last,
            leader => new JsonObject { ["id"] = leader.Id, ["name"] = context.People.Find(leader.Id)?.Name ?? leader.Name, ["rating"] = leader.Rating });
        return told;
    }

    [Answers("RATINGS.SEASON.XP")]
    public static JsonObject ByRenown(ActionContext context)
    {
        (DateTime start, DateTime end) = SeasonAt(context.Now);
        context.Player.Renown.GoOn(context.Now);
        int own = context.Player.Renown.Points;
        DateTime before = SeasonAt(start.AddSeconds(-1)).Start;
        Place[] neighbours = Neighbours(context, start, context.Now);
        return new JsonObject
        {
            ["current_season_start"] = Wire.Time(start), ["current_season_end"] = Wire.Time(end), ["next_season_start"] = Wire.Time(end),
            ["leaders"] = Wire.List(Best(context, start, end, neighbours, Shown).Index(),
                place => Row(context, place.Index + 1, place.Item.Person, place.Item.Points)),
            ["own"] = Row(context, Rank(context, own, start, end, neighbours), context.People.Find(context.Player.Id)!, own),
            ["previous_leaders"] = Wire.List(Best(context, before, start, Neighbours(context, before, start), ShownOfLast).Index(),
                static place => new JsonObject
                {
                    ["id"] = place.Item.Person.Id, ["name"] = place.Item.Person.Name, ["season_xp"] = place.Item.Points, ["position"] = place.Index + 1,
                }),
        };
    }

    static JsonObject Row(ActionContext context, int rank, Person person, int points)
    {
        JsonObject row = Row(context, rank, person);
        row["season_xp"] = points;
        return row;
    }

    static JsonObject Row(ActionContext context, int rank, Person person) => new()
    {
        ["rank"] = rank, ["id"] = person.Id, ["name"] = person.Name, ["avatar_id"] = person.AvatarId,
        ["guild_name"] = context.GuildName(person.GuildId), ["rating"] = person.Rating,
        ["is_neighbour"] = context.World.Neighbours.Ids.Contains(person.Id),
    };

    /// <summary>Sends the prize for the last season in which the player has played, however long ago it ended. Without points there is none.</summary>
    public static void Settle(ActionContext context)
    {
        RenownState renown = context.Player.Renown;
        (DateTime season, int points, DateTime start) = (renown.Season, renown.Points, SeasonAt(context.Now).Start);
        renown.GoOn(context.Now);
        if (renown.IsPaid) return;
        renown.IsPaid = true;
        // The player went on playing after the season had ended, so its points are stored as those of the last season.
        if (season == start) (season, points) = (SeasonAt(start.AddSeconds(-1)).Start, renown.LastPoints);
        if (points == 0) return;
        DateTime end = SeasonAt(season).End;
        int place = Rank(context, points, season, end, Neighbours(context, season, end)), amount = Rules.GetXpRewards(place);
        if (amount <= 0) return;
        Gift gift = new();
        gift.Add(Rules.RewardMaterial!, amount);
        context.Letters.Write(context.Player.Id, "mail_rating_xp_reward", gift, end);
    }

    /// <summary>The players and neighbours who have collected most in a season.</summary>
    static IEnumerable<Place> Best(ActionContext context, DateTime start, DateTime end, Place[] neighbours, int most) =>
        context.People.ByRenown(start, end, most).Select(static row => new Place(row.Person, row.Points)).Concat(neighbours)
            .OrderByDescending(static place => place.Points).ThenBy(static place => place.Person.Id, StringComparer.Ordinal).Take(most);

    /// <summary>The player's place among all players and neighbours; <see cref="NoRank"/> without any points.</summary>
    static int Rank(ActionContext context, int points, DateTime start, DateTime end, Place[] neighbours) =>
        points <= 0 ? NoRank : 1 + context.People.CountBefore(context.Player.Id, points, start, end)
            + neighbours.Count(place => place.Points > points || (place.Points == points && string.CompareOrdinal(place.Person.Id, context.Player.Id) < 0));

    /// <summary>What the neighbours have collected in the season that began at <paramref name="start"/>, up to the given moment.</summary>
    static Place[] Neighbours(ActionContext context, DateTime start, DateTime until) =>
        [.. context.People.Those(context.World.Neighbours.Ids)
            .Select(person => new Place(person, Collected(person, start, until))).Where(static place => place.Points > 0)];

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
