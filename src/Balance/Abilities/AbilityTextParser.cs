using System.Text;

namespace Tyrmoria.Balance;

/// <summary>
/// Fills the placeholders of an ability's texts, such as "{effect1.impact1.value}" or "{%chance}",
/// with the numbers of its level. A placeholder that can't be resolved stays as it is.
/// </summary>
public static class AbilityTextParser
{
    /// <param name="unit">the unit whose attributes count; if null, the values are those of the ability alone</param>
    /// <param name="showDiff">adds how much the value changed with the last level</param>
    public static string ParseDescription(AbilityInfo ability, IAbilityOwner? unit, bool showDiff) =>
        ParseText(ability.m_Data.Description ?? "", ability, unit, showDiff);

    public static string ParseLevelDescription(AbilityInfo ability, IAbilityOwner? unit, bool showDiff) =>
        ParseText(ability.m_Data.LevelDescription ?? "", ability, unit, showDiff);

    public static string ParseText(string term, AbilityInfo ability, IAbilityOwner? unit, bool showDiff)
    {
        string text = Localization.Get(term);
        StringBuilder result = new();
        int done = 0;
        while (text.IndexOf('{', done) is >= 0 and var open && text.IndexOf('}', done) is var close && close > open)
        {
            string place = text[(open + 1)..close];
            bool isPercent = place.StartsWith('%');
            AbilityTextPlace resolver = new(isPercent ? place[1..] : place, ability, unit, showDiff, isPercent);
            result.Append(text, done, open - done);
            if (resolver.Resolve() is { Length: > 0 } value) result.Append(value);
            else result.Append(text, open, close + 1 - open);
            done = close + 1;
        }
        return result.Append(text, done, text.Length - done).ToString();
    }
}
