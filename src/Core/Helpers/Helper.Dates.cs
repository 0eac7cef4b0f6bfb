using System.Collections.Concurrent;
using System.Globalization;
using Cronos;

namespace Tyrmoria.Core;

public static partial class Helper
{
    public static readonly DateTime Epoch = DateTime.UnixEpoch;

    /// <summary>A cache without a limit: there are only a few dozen schedules, and each is used again and again.</summary>
    static readonly ConcurrentDictionary<string, CronExpression> s_Schedules = [];

    /// <summary>The time in UTC. A text without a time zone is in the device's.</summary>
    public static DateTime ParseDateTime(string text) =>
        DateTime.Parse(text, CultureInfo.InvariantCulture, DateTimeStyles.AssumeLocal | DateTimeStyles.AdjustToUniversal);

    public static bool TryParseDateTime(string? text, out DateTime time) =>
        DateTime.TryParse(text, CultureInfo.InvariantCulture, DateTimeStyles.AssumeLocal | DateTimeStyles.AdjustToUniversal, out time);

    public static double DateTimeToTimestampMs(DateTime time) => Math.Round((time - Epoch).TotalMilliseconds, MidpointRounding.ToEven);

    /// <summary>The next moment of a schedule after the given one. A schedule has five fields, or six with seconds in front.</summary>
    public static DateTime GetNextOccurrence(string schedule, DateTime after)
    {
        CronExpression cron = s_Schedules.GetOrAdd(schedule, static text => CronExpression.TryParse(text, CronFormat.Standard, out CronExpression? read)
            ? read : CronExpression.Parse(text, CronFormat.IncludeSeconds));
        return cron.GetNextOccurrence(after) ?? throw new FormatException($"The schedule '{schedule}' never comes");
    }
}
