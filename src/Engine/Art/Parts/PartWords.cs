using System.Globalization;

namespace Tyrmoria.Engine;

/// <summary>The smallest pieces of a part file's line. The messages of its exceptions quote the words of the file.</summary>
static class PartWords
{
    public static string[] Split(string line)
    {
        int comment = line.IndexOf("//", StringComparison.Ordinal);
        return (comment < 0 ? line : line[..comment]).Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
    }

    /// <summary>"prim--" is the colour "prim", two steps darker.</summary>
    public static (string Name, float Step) SplitSteps(string word)
    {
        string name = word.TrimEnd('+', '-');
        float step = 0;
        foreach (char sign in word.AsSpan(name.Length)) step += sign == '+' ? 1 : -1;
        return (name, step);
    }

    public static float Number(string word) =>
        float.TryParse(word, CultureInfo.InvariantCulture, out float value) ? value : throw new FormatException($"expected a number, not '{word}'");

    public static float[] Numbers(string word, int least)
    {
        string[] words = word.Split(',');
        if (words.Length < least) throw new FormatException($"expected {least} numbers with commas between them, not '{word}'");
        return Array.ConvertAll(words, Number);
    }

    /// <summary>"12,-40" or, for a corner, "12,-40!".</summary>
    public static CurvePoint Point(string word)
    {
        float[] v = Numbers(word.TrimEnd('!'), 2);
        return new CurvePoint(v[0], v[1], word.EndsWith('!'));
    }

    public static List<CurvePoint> Points(string text) => [.. Split(text).Select(Point)];
}
