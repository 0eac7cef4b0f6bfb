using System.Globalization;
using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>A siege of the whole map and the pause behind it.</summary>
sealed record Siege(DateTime Start, DateTime End, DateTime Next)
{
    public string Id => Start.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    public bool IsRunning(DateTime now) => FormulaHelper.IsRunning(Start, End, now);
}

/// <summary>When guilds fight for the places of the map, and for what, as <c>content/server/guilds.json</c> says.</summary>
static class SiegeRules
{
    /// <summary>More days than lie between two sieges.</summary>
    const int Days = 15;

    public static JsonObject File => GuildRules.File.Part("siege");

    /// <summary>The siege that is running or, in a pause, the last one.</summary>
    public static Siege At(DateTime now)
    {
        string begins = File.Text("begins");
        DateTime start = Helper.GetNextOccurrence(begins, now.AddDays(-Days)), next = Helper.GetNextOccurrence(begins, start);
        while (next <= now) (start, next) = (next, Helper.GetNextOccurrence(begins, next));
        return new Siege(start, start.AddHours(File.Number("hours")), next);
    }

    /// <summary>The next time that places pay.</summary>
    public static DateTime PayDayAfter(DateTime time) => Helper.GetNextOccurrence(File.Text("reward"), time);

    /// <summary>How many places a guild can hold.</summary>
    public static int MostPlaces(Guild guild) => File.Part("places").Step(guild.Level);

    /// <summary>What a neighbour does in one fight, on average.</summary>
    public static double Damage(int level) => GuildRules.File.Part("damage").Line(level);

    /// <summary>The most that is possible in one fight. The levels of the heroes count as well, because they may be far ahead of their player.</summary>
    public static double MostDamage(PlayerState player) =>
        100 * Damage(player.Heroes.Owned.Values.Select(static hero => hero.Level).Append(player.Account.Level).Max());
}
