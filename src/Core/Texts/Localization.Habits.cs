using System.Globalization;

namespace Tyrmoria.Core;

/// <summary>
/// How the player's language writes long numbers, decimals, percentages and dates.
/// A few terms of its texts say so, because the system's own knowledge may be missing.
/// </summary>
public sealed partial class Localization
{
    CultureInfo? m_Habits;
    string[]? m_TimeUnits;

    /// <summary>For every number and date that the player reads.</summary>
    public static CultureInfo Habits => Instance.m_Habits ??= ReadHabits();

    /// <summary>"d", "h", "min", "s": they stay in lower case when a title is written in capitals.</summary>
    public static string[] TimeUnits => Instance.m_TimeUnits ??= [.. ((string[])["time_fmt_d", "time_fmt_h", "time_fmt_m", "time_fmt_s"])
        .Select(static term => Get(term).Replace("{0}", "", StringComparison.Ordinal).Trim()).Where(static unit => unit.Length > 0)];

    static CultureInfo ReadHabits()
    {
        CultureInfo habits = (CultureInfo)CultureInfo.InvariantCulture.Clone();
        habits.NumberFormat.NumberGroupSeparator = Habit("habit_groups", " ");
        habits.NumberFormat.NumberDecimalSeparator = Habit("habit_decimal", ".");
        habits.NumberFormat.PercentSymbol = Habit("habit_percent", "%");
        habits.DateTimeFormat.ShortDatePattern = Habit("habit_date", "dd/MM/yyyy");
        habits.DateTimeFormat.ShortTimePattern = Habit("habit_time", "HH:mm");
        // No text of the game needs seconds.
        habits.DateTimeFormat.LongTimePattern = habits.DateTimeFormat.ShortTimePattern;
        return habits;
    }

    /// <summary>Writes whole numbers in sentences with separators between the groups of digits. Numbers that are names must be passed as texts.</summary>
    sealed class GroupedNumbers : IFormatProvider, ICustomFormatter
    {
        public static readonly GroupedNumbers Shared = new();

        public object? GetFormat(Type? formatType) => formatType == typeof(ICustomFormatter) ? this : Habits.GetFormat(formatType);

        public string Format(string? format, object? value, IFormatProvider? provider) => value switch
        {
            int or long when string.IsNullOrEmpty(format) => UIHelper.FormatLongNumber(Convert.ToInt64(value, Habits)),
            IFormattable number => number.ToString(format, Habits),
            _ => value?.ToString() ?? ""
        };
    }

    static string Habit(string term, string usual) => TryGetTranslation(term, out string text) && text.Length > 0 ? text : usual;
}
