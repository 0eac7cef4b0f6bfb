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

    /// <summary>As many marks as any language puts on one letter.</summary>
    const int MostMarks = 2;

    /// <summary>Blanks of other widths could not be told from none.</summary>
    static bool IsBlank(char letter) => letter is ' ' or '\u00a0' or '\u3000';

    public static bool IsForPlayer(char letter) => IsBlank(letter) || (char.IsLetterOrDigit(letter) && !Unseen.Contains(letter));
    public static bool IsForPlayer(string name) => name.Length is > 0 and <= Constants.PlayerNameCharactersLimit && name.All(IsForPlayer);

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
