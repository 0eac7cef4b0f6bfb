using System.Globalization;
using System.Text;

namespace Tyrmoria.Core;

/// <summary>
/// Which names players may give to themselves and to their guilds: only characters that others can see and tell apart. The input fields accept no others, and
/// the server checks the names again.
/// </summary>
public static class ShownNames
{
    /// <summary>Characters that count as letters or symbols, but can't be seen.</summary>
    const string Unseen = "\u115f\u1160\u3164\uffa0\u2800";

    /// <summary>Letters of other alphabets, and below each the Latin letter that looks the same.</summary>
    const string Alike = "авсеніјкморѕтхуёї" + "ΑΒΕΗΙΚΜΝΟΡΤΧΥΖ" + "αικορυνχ" + "ıɑɡ",
        Latin =          "abcehijkmopstxyëï" + "abehikmnoptxyz" + "aikopuvx" + "iag";

    /// <summary>The largest number of marks that any language puts on one letter.</summary>
    const int MostMarks = 2;

    /// <summary>Only these blanks are allowed. Others may be so narrow that nobody would see them.</summary>
    static bool IsBlank(char letter) => letter is ' ' or '\u00a0' or '\u3000';

    public static bool IsForPlayer(char letter) => IsBlank(letter) || (char.IsLetterOrDigit(letter) && !Unseen.Contains(letter));
    public static bool IsForPlayer(string name) => name.Length is > 0 and <= Constants.PlayerNameCharactersLimit && name.All(IsForPlayer);

    /// <summary>
    /// Returns the same text for all names that players couldn't tell apart in a chat: upper and lower case, kinds of blanks and alphabets don't count. This
    /// is no disadvantage for players who write in another alphabet: only a name that looks like theirs counts as taken.
    /// </summary>
    public static string AsRead(string name) => string.Concat(name.Select((letter, place) =>
    {
        if (IsBlank(letter)) return ' ';
        // "LiIy" is read as "Lily". Therefore "McIntyre" and "Mcintyre" differ here, and names must also be compared as they are written.
        if (letter is 'I' && place > 0 && char.IsLower(name[place - 1])) return 'l';
        char small = char.ToLowerInvariant(letter);
        // Some capital letters look like one Latin letter, and their small forms like another.
        int alike = Alike.IndexOf(letter) is >= 0 and int capital ? capital : Alike.IndexOf(small);
        return alike < 0 ? small : Latin[alike];
    }));

    /// <summary>Names and mottos of guilds may contain punctuation and symbols as well.</summary>
    public static bool IsForGuild(string words, int longest)
    {
        if (words.Length == 0 || words.Length > longest) return false;
        int marks = 0;
        foreach (Rune sign in words.EnumerateRunes())
        {
            bool isMark = Rune.GetUnicodeCategory(sign) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark;
            marks = isMark ? marks + 1 : 0;
            if (marks > MostMarks || !(isMark || IsSeen(sign) || (sign.IsBmp && IsBlank((char)sign.Value)))) return false;
        }
        return true;
    }

    static bool IsSeen(Rune sign) =>
        (Rune.IsLetterOrDigit(sign) || Rune.IsPunctuation(sign) || Rune.IsSymbol(sign)) && !(sign.IsBmp && Unseen.Contains((char)sign.Value));
}
