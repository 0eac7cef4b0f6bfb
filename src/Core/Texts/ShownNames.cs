using System.Globalization;
using System.Text;

namespace Tyrmoria.Core;

/// <summary>
/// What people may call themselves and their guilds: whatever others can see and tell apart. The fields take nothing else, and the server has the last word.
/// </summary>
public static class ShownNames
{
    /// <summary>Letters by their kind that leave an empty place, and the empty sign.</summary>
    const string Unseen = "\u115f\u1160\u3164\uffa0\u2800";

    /// <summary>Letters of other alphabets, and below them those of ours that look the same.</summary>
    const string Alike = "авсеніјкморѕтхуёї" + "ΑΒΕΗΙΚΜΝΟΡΤΧΥΖ" + "αικορυνχ" + "ıɑɡ",
        Latin =          "abcehijkmopstxyëï" + "abehikmnoptxyz" + "aikopuvx" + "iag";

    /// <summary>As many marks as any language puts on one letter.</summary>
    const int MostMarks = 2;

    /// <summary>Blanks of other widths could not be told from none.</summary>
    static bool IsBlank(char letter) => letter is ' ' or '\u00a0' or '\u3000';

    public static bool IsForPlayer(char letter) => IsBlank(letter) || (char.IsLetterOrDigit(letter) && !Unseen.Contains(letter));
    public static bool IsForPlayer(string name) => name.Length is > 0 and <= Constants.PlayerNameCharactersLimit && name.All(IsForPlayer);

    /// <summary>
    /// The same for all names that nobody could tell apart in a chat: neither case nor the kind of a blank counts, nor from which alphabet a letter is.
    /// Whoever writes in another one loses nothing by it: only a name that looks like his counts as taken.
    /// </summary>
    public static string AsRead(string name) => string.Concat(name.Select((letter, place) =>
    {
        if (IsBlank(letter)) return ' ';
        // "LiIy" is read as "Lily".
        if (letter is 'I' && place > 0 && char.IsLower(name[place - 1])) return 'l';
        char small = char.ToLowerInvariant(letter);
        // Some capitals look like a letter of ours and their small ones like another.
        int alike = Alike.IndexOf(letter) is >= 0 and int capital ? capital : Alike.IndexOf(small);
        return alike < 0 ? small : Latin[alike];
    }));

    /// <summary>Names and mottos of guilds have signs as well.</summary>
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
