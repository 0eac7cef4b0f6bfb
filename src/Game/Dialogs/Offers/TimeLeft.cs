using Tyrmoria.Core;

namespace Tyrmoria.Game;

/// <summary>How exactly a waiting player wants to know it.</summary>
static class TimeLeft
{
    public static string OfOffer(TimeSpan left) => left.TotalDays >= 1 ? UIHelper.TimeFormatterDayHourMin(left) : UIHelper.TimeFormatterHourMinSec(left);
    public static string OfChest(TimeSpan left) => left.TotalHours >= 1 ? UIHelper.TimeFormatterHourMin(left) : UIHelper.TimeFormatterMinSec(left);
}
