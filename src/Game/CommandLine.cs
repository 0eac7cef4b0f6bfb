using System.Globalization;

namespace Tyrmoria.Game;

/// <summary>The arguments of the program: "--shot QuestsDialog --out quests.png --size 2560x1080".</summary>
sealed class CommandLine(string[] words)
{
    static readonly string[] s_Known = ["battle", "army", "seed", "reach", "shot", "show", "out", "size", "language", "draw", "sounds", "server"];

    /// <summary>The first argument that the program doesn't know; null if it knows them all.</summary>
    public string? Unknown => words.Where((word, at) => word.StartsWith("--", StringComparison.Ordinal) ? !s_Known.Contains(word[2..])
        : at == 0 || !words[at - 1].StartsWith("--", StringComparison.Ordinal)).FirstOrDefault();

    /// <summary>The value after an option; empty when the option has none, null when the option is missing.</summary>
    public string? this[string option]
    {
        get
        {
            int at = Array.IndexOf(words, "--" + option);
            if (at < 0) return null;
            return at + 1 < words.Length && !words[at + 1].StartsWith("--", StringComparison.Ordinal) ? words[at + 1] : "";
        }
    }

    public (int Width, int Height)? Size
    {
        get
        {
            string[] sides = (this["size"] ?? "1280x720").Split('x');
            return sides.Length == 2 && int.TryParse(sides[0], CultureInfo.InvariantCulture, out int width)
                && int.TryParse(sides[1], CultureInfo.InvariantCulture, out int height)
                && width is >= 320 and <= 8192 && height is >= 240 and <= 8192 ? (width, height) : null;
        }
    }
}
