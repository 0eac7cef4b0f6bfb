/*
 * Turns a value and a level into coloured text for AbilityTextPlace. Callers pass a function of
 * the level instead of a finished number, because Text also needs the value one level lower to
 * work out the change. The public methods differ mainly in the pair of formats that they hand to
 * Text.
 */
using System.Globalization;

namespace Tyrmoria.Balance;

/// <summary>Formats the numbers in an ability's text: yellow, or green with the change since the previous level.</summary>
sealed class AbilityTextNumbers(bool showDiff, bool isPercent)
{
    /// <summary>
    /// The percent sign in a format multiplies by 100, so 0.125 reads "12.5%". In the signed
    /// formats the part after the semicolon is for negative numbers.
    /// </summary>
    const string Shortest = "#,0.#######", Hundredths = "#,0.##", SignedHundredths = "+#,0.##;-#,0.##", Percent = "0.##%", SignedPercent = "+0.##%;-0.##%",
        Integer = "#,0", Signed = "+#,0;-#,0";

    public string Plain(Func<int, float> value, int level) => isPercent
        ? Text(value, level, Percent, SignedPercent)
        : Text(value, level, Shortest, SignedHundredths);

    /// <summary>
    /// Value and change are rounded separately: 10.4 growing to 12.6 reads "13 (+2)".
    /// </summary>
    public string Whole(Func<int, float> value, int level) => isPercent
        ? Text(value, level, Percent, SignedPercent)
        : Text(value, level, Integer, Signed);

    /// <summary>
    /// Format3str supplies a format, not the finished text. Both formats are picked by the value at
    /// this level, so the change follows the value's size and not its own.
    /// </summary>
    public string ThreeDigits(Func<int, float> value, int level)
    {
        if (isPercent) return Text(value, level, Percent, SignedPercent);
        // The format pads the value to two digits ("00.#"), but its change must not read "+05".
        string change = UIHelper.Format3str(value(level), withSign: true).Replace("00", "0", StringComparison.Ordinal);
        return Text(value, level, UIHelper.Format3str(value(level), withSign: false), change);
    }

    /// <summary>
    /// Ignores isPercent, so "{%duration}" reads like "{duration}".
    /// </summary>
    public string Duration(Func<int, float> value, int level) => Text(value, level, Hundredths, SignedHundredths);

    public string Stacks(Func<int, int> value, int level) => Text(at => value(at), level, Integer, Signed);

    /// <summary>The level of something that always has the ability's own level.</summary>
    public string Level(int level) => Level(level, hasGrown: showDiff && level >= 2);

    public static string Level(int level, bool hasGrown)
    {
        string text = level.ToString(CultureInfo.InvariantCulture);
        return hasGrown ? Green(text + " (+1)") : Yellow(text);
    }

    /// <summary>
    /// With Plain, 10 at level 1 and 12.5 at level 2 give a green "12.5 (+2.5)" at level 2. Level 1
    /// has nothing to compare with and stays yellow.
    /// </summary>
    string Text(Func<int, float> value, int level, string format, string changeFormat)
    {
        float now = value(level);
        string text = now.ToString(format, Localization.Habits);
        if (!showDiff || level <= 1) return Yellow(text);
        float change = now - value(level - 1);
        return IsNothing(change) ? Yellow(text) : Green($"{text} ({change.ToString(changeFormat, Localization.Habits)})");
    }

    /// <summary>
    /// A millionth of the change is never more than the change itself, so the fixed floor decides:
    /// only zero and the very tiniest floats count as nothing.
    /// </summary>
    static bool IsNothing(float change) => MathF.Abs(change) < MathF.Max(1e-6f * MathF.Abs(change), float.Epsilon * 8);

    static string Yellow(string text) => UIHelper.SetTextColor(text, TextColors.Yellow, withOutline: true);
    static string Green(string text) => UIHelper.SetTextColor(text, TextColors.Green, withOutline: true);
}
