namespace Tyrmoria.Core;

/// <summary>
/// Each format rounds its smallest unit up: a countdown shows 1 minute until the last second is over, and never 0 before.
/// </summary>
public static partial class UIHelper
{
    /// <summary>
    /// The time that a player still has to wait: days and hours, in the last two days hours and minutes, and in the last hour minutes and seconds. So near
    /// the end, a time that is rounded up to whole hours would be too far off.
    /// </summary>
    public static string TimeLeft(TimeSpan span)
    {
        long seconds = RoundedUp(span, TimeSpan.MillisecondsPerSecond),
            minutes = RoundedUp(span, TimeSpan.MillisecondsPerMinute), hours = RoundedUp(span, TimeSpan.MillisecondsPerHour);
        return minutes >= 2 * TimeSpan.MinutesPerDay ? Short(hours / 24, hours % 24, "time_fmt_d", "time_fmt_h", "time_fmt_d_h")
            : seconds >= TimeSpan.SecondsPerHour ? Short(minutes / 60, minutes % 60, "time_fmt_h", "time_fmt_m", "time_fmt_h_m")
            : Short(seconds / 60, seconds % 60, "time_fmt_m", "time_fmt_s", "time_fmt_m_s");
    }

    /// <summary>As a clock shows it, "3:59:07" or "9:11": for narrow places, where the words of some languages are too long. Only for countdowns.</summary>
    public static string ClockLeft(TimeSpan span)
    {
        TimeSpan left = TimeSpan.FromSeconds(RoundedUp(span, TimeSpan.MillisecondsPerSecond));
        return left < TimeSpan.FromHours(1) ? $"{left.Minutes}:{left.Seconds:00}" : $"{(long)left.TotalHours}:{left.Minutes:00}:{left.Seconds:00}";
    }

    /// <summary>Leaves out a unit of which there are 0.</summary>
    static string Short(long large, long small, string onlyLarge, string onlySmall, string both) =>
        large == 0 ? Localization.Format(onlySmall, small) : small == 0 ? Localization.Format(onlyLarge, large) : Localization.Format(both, large, small);

    public static string TimeFormatterDayHour(TimeSpan span)
    {
        long hours = RoundedUp(span, TimeSpan.MillisecondsPerHour);
        return Localization.Format("time_fmt_d_h", hours / 24, hours % 24);
    }

    public static string TimeFormatterDayHourMin(TimeSpan span)
    {
        long minutes = RoundedUp(span, TimeSpan.MillisecondsPerMinute);
        return Localization.Format("time_fmt_d_h_m", minutes / 60 / 24, minutes / 60 % 24, minutes % 60);
    }

    public static string TimeFormatterHourMin(TimeSpan span)
    {
        long minutes = RoundedUp(span, TimeSpan.MillisecondsPerMinute);
        return Localization.Format("time_fmt_h_m", minutes / 60, minutes % 60);
    }

    public static string TimeFormatterHourMinSec(TimeSpan span)
    {
        long seconds = RoundedUp(span, TimeSpan.MillisecondsPerSecond);
        return Localization.Format("time_fmt_h_m_s", seconds / 3600, seconds / 60 % 60, seconds % 60);
    }

    public static string TimeFormatterMinSec(TimeSpan span)
    {
        long seconds = RoundedUp(span, TimeSpan.MillisecondsPerSecond);
        return Localization.Format("time_fmt_m_s", seconds / 60, seconds % 60);
    }

    public static string TimeFormatterMin(TimeSpan span) =>
        Localization.Format("time_fmt_m", RoundedUp(span, TimeSpan.MillisecondsPerMinute));

    /// <summary>When a player was last online: green if online now, else red.</summary>
    public static string FormatOnlineStatus(DateTime lastSeen)
    {
        bool isHere = IsOnline(lastSeen);
        return SetTextColor(OnlineStatus(isHere, lastSeen), isHere ? TextColors.Green : TextColors.Red, true);
    }

    public static bool IsOnline(DateTime lastSeen) => (ServerTime.UtcNow - lastSeen).TotalSeconds < Constants.OnlineStatusTimeInSec;

    /// <summary>Like <see cref="FormatOnlineStatus"/>, without a colour.</summary>
    public static string OnlineStatus(bool isHere, DateTime lastSeen)
    {
        TimeSpan away = ServerTime.UtcNow - lastSeen;
        return isHere ? Localization.Get("status_online")
            : away.Days > 0 ? Localization.Format("last_login_timespan", away.Days)
            : away.Hours > 0 ? Localization.Format("last_login_hours", away.Hours)
            : Localization.Format("last_login_minutes", Math.Max(0, away.Minutes));
    }

    static long RoundedUp(TimeSpan span, long unitMs) => Math.Max(0, (span.Ticks / TimeSpan.TicksPerMillisecond + unitMs - 1) / unitMs);
}
