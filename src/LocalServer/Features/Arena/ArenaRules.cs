using System.Globalization;
using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>A league's division, or one of the first places.</summary>
/// <param name="League">the number of the league; the lowest one is 0</param>
/// <param name="Number">the number of the division over all leagues; the lowest one is 1</param>
/// <param name="From">the lowest rating of the division</param>
/// <param name="Position">the place, if this is one of the first places; 0 for a division</param>
sealed record Bracket(string Name, int League, int Division, int Number, int From, int Position, string[] Daily, string[] Season, string? Chest);

/// <summary>A season and the pause behind it.</summary>
sealed record Season(int Number, DateTime Start, DateTime End, DateTime Next)
{
    public string Id => Number.ToString(CultureInfo.InvariantCulture);
}

/// <summary>The Arena as <c>content/server/leagues.json</c> describes it.</summary>
static class ArenaRules
{
    static readonly Lazy<JsonObject> s_File = new(static () => ServerSource.Read("leagues"));
    static readonly Lazy<Bracket[]> s_Brackets = new(static () => [.. ReadBrackets()]);
    static readonly Lazy<Bracket[]> s_Leaders = new(static () => [.. File.List("leaders").Select(static node =>
    {
        JsonObject line = node.Record();
        return new Bracket("league_leader", 0, 0, 0, 0, (int)line.Number("position"), line.Texts("daily"), line.Texts("season"), null);
    })]);

    public static JsonObject File => s_File.Value;

    /// <summary>From the lowest to the highest.</summary>
    public static Bracket[] Brackets => s_Brackets.Value;
    public static Bracket[] Leaders => s_Leaders.Value;

    public static int QualifyingFights => (int)File.Part("qualify").Number("fights");
    public static int FirstRating(int wins) => (int)(File.Part("qualify").Number("start") + wins * File.Part("qualify").Number("each_win"));

    public static Season SeasonAt(DateTime now)
    {
        JsonObject season = File.Part("season");
        DateTime first = DateTime.Parse(season.Text("first"), CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal);
        double days = season.Number("days");
        int number = (int)Math.Floor((now - first).TotalDays / days);
        DateTime start = first.AddDays(number * days), next = start.AddDays(days);
        return new Season(number, start, next.AddHours(-season.Number("pause_hours")), next);
    }

    /// <summary>Null when the rating is too low for any league.</summary>
    public static Bracket? BracketOf(int rating) => Array.FindLast(Brackets, bracket => bracket.From <= rating);

    /// <summary>The points that a victory moves from the loser's rating to the winner's.</summary>
    public static int Stake(int winner, int loser)
    {
        JsonObject rating = File.Part("rating");
        return (int)Math.Round(Math.Clamp(rating.Number("equal") + (loser - winner) * rating.Number("for_each_point_between"),
            rating.Number("least"), rating.Number("most")));
    }

    /// <summary>A lost attack costs less than a victory brings, but at least one point.</summary>
    public static int DefeatStake(int attacker, int defender) =>
        Math.Max(1, (int)Math.Round(Stake(defender, attacker) * File.Part("rating").Number("defeat")));

    /// <summary>The rating with which a player begins the next season: a high one loses a part.</summary>
    public static int NextSeason(int rating)
    {
        JsonObject season = File.Part("new_season");
        double above = rating - season.Number("above");
        return above <= 0 ? rating : (int)(season.Number("above") + above * season.Number("keep"));
    }

    static IEnumerable<Bracket> ReadBrackets()
    {
        int number = 0, league = -1;
        string last = "";
        foreach (JsonNode? node in File.List("brackets"))
        {
            JsonObject line = node.Record();
            string name = line.Text("league");
            if (name != last) league++;
            last = name;
            int division = (int)line.Number("division", 0);
            yield return new Bracket(division > 0 ? $"league_{name}_{division}" : $"league_{name}", league, division, ++number, (int)line.Number("from"), 0,
                line.Texts("daily"), line.Texts("season"), line.Has("chest") ? line.Text("chest") : null);
        }
    }
}
