namespace Tyrmoria.Engine;

/// <summary>Writes titles in capitals.</summary>
static class Capitals
{
    /// <summary>
    /// Keeps the length of the text, so that each <see cref="TextLook"/> still begins at the same index. Units after a number stay as they are: "2 h 36 min"
    /// doesn't become "2 H 36 MIN".
    /// </summary>
    public static string Of(string text) => string.Create(text.Length, text, static (letters, text) =>
    {
        for (int i = 0; i < letters.Length; i++)
        {
            if (UnitAt(text, i) is { } unit)
            {
                unit.CopyTo(letters[i..]);
                i += unit.Length - 1;
            }
            // The runtime knows no single capital for ß.
            else letters[i] = text[i] == 'ß' ? 'ẞ' : char.ToUpperInvariant(text[i]);
        }
    });

    static string? UnitAt(string text, int at)
    {
        int number = at - 1;
        if (number >= 0 && text[number] is ' ' or '\u00a0') number--;
        if (number < 0 || !char.IsAsciiDigit(text[number])) return null;
        foreach (string unit in Localization.TimeUnits)
            if (string.CompareOrdinal(text, at, unit, 0, unit.Length) == 0
                && (at + unit.Length == text.Length || !char.IsLetter(text[at + unit.Length]))) return unit;
        return null;
    }

    /// <summary>Whether the text has letters with a capital form. Chinese, Japanese and Korean have none, so titles get heavier letters there.</summary>
    public static bool AreThereIn(string text)
    {
        foreach (char letter in text)
            if (char.ToUpperInvariant(letter) != char.ToLowerInvariant(letter)) return true;
        return false;
    }
}
