using System.Globalization;

namespace Tyrmoria.Core;

/// <summary>Formats numbers, spans of time and coloured texts for the player, one file for each topic.</summary>
public static partial class UIHelper
{
    const string WordJoiner = "\u2060";

    /// <summary>Unknown colours give an empty text.</summary>
    public static string SetTextColor(string text, TextColors color, bool withOutline = false)
    {
        if (color == TextColors.None) return text;
        string? material = color switch
        {
            TextColors.Green => "Green",
            TextColors.Yellow => "Yellow",
            TextColors.Red => "Red",
            TextColors.Light => "Light",
            TextColors.DarkOrange => "Dark Orange",
            TextColors.DarkGreen => "Dark Green",
            _ => null,
        };
        if (material is null) return "";
        // The two dark colours have no outlined variant.
        if (withOutline && color < TextColors.DarkOrange) material += " Outline";
        return $"""<font="Roboto-Bold SDF" material="Roboto-Bold SDF - {material}">{text}</font>""";
    }

    /// <summary>
    /// For another player's words inside a coloured sentence: an invisible character behind each bracket keeps them from
    /// being read as markup.
    /// </summary>
    public static string EscapeRichText(string? text) => (text ?? "").Replace("<", "<" + WordJoiner);

    /// <summary>Cuts a text that is longer than the limit, never through the middle of what the player sees as one character.</summary>
    public static string ConcatString(string text, int limit)
    {
        if (limit <= 0 || limit >= text.Length) return text;
        int end = 0;
        while (end + StringInfo.GetNextTextElementLength(text, end) is var next && next <= limit) end = next;
        return text[..end] + "...";
    }

    /// <summary>Shows a text that is cut at the limit, or where its field ends if there is no limit.</summary>
    public static void LongTextOutput(ITextField field, string text, int limit = 0)
    {
        field.Text = ConcatString(text, limit);
        if (limit <= 0 && field.IsCut && field.FittingCharacters is >= 4 and var fitting) field.Text = ConcatString(text, fitting - 3);
    }
}
