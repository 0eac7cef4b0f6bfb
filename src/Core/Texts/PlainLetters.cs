using System.Text;

namespace Tyrmoria.Core;

/// <summary>
/// Removes the accents and other marks from the letters of the game's languages, for texts that may only contain A to Z. The runtime could do it only with
/// the data of all cultures, which the game doesn't ship.
/// </summary>
public static class PlainLetters
{
    static readonly string[] s_Rows =
    [
        "aàáâãäåăąạảấầẩẫậắằẳẵặ", "cçć", "dđ", "eèéêëęẹẻẽếềểễệ", "iìíîïịỉĩ", "lł", "nñń", "oòóôõöøơọỏốồổỗộớờởỡợ", "sśš", "uùúûüưụủũứừửữự", "yýÿỳỵỷỹ", "zźżž",
    ];

    public static string Of(string text) => Of(text, Localization.Instance.ActiveLanguage == GameLanguage.Deutch);

    /// <param name="isGerman">an umlaut becomes two letters, such as "ae"</param>
    public static string Of(string text, bool isGerman)
    {
        StringBuilder plain = new(text.Length);
        foreach (char sign in text)
        {
            char small = char.ToLowerInvariant(sign);
            if (small switch { 'ß' => "ss", 'æ' => "ae", 'œ' => "oe", _ => null } is { } two)
                plain.Append(small == sign ? two[0] : char.ToUpperInvariant(two[0])).Append(two[1]);
            else if (small < 128 || Array.Find(s_Rows, row => row.Contains(small)) is not { } row) plain.Append(sign);
            else plain.Append(small == sign ? row[0] : char.ToUpperInvariant(row[0]));
            if (isGerman && small is 'ä' or 'ö' or 'ü') plain.Append('e');
        }
        return plain.ToString();
    }
}
