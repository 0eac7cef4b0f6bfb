/*
 * Turns recipe text into lines of a word, names and options, and option text into numbers.
 * RecipeLine.Read splits the text, and the constructor takes each line apart but leaves the values
 * as strings. They become numbers when a caller asks through Number, Numbers, Parse or Course and
 * hands in a Play, so the same line can give other values at each call: ranges draw from Play.Dice
 * and x values multiply Play.Note. Pitch turns note names into hertz for Parse, and Course keeps
 * the points of a moving value until At reads it.
 */
using System.Globalization;

namespace Tyrmoria.Engine.Synthesis;

/// <summary>A recipe that cannot be played; the text names file, line and what was expected.</summary>
public sealed class SoundRecipeException(string where, string what) : Exception($"{where}: {what}");

/// <summary>One line of a recipe: a word, perhaps names, then key=value.</summary>
sealed class RecipeLine
{
    public readonly string Word;
    public readonly string Where;
    public readonly List<string> Names = [];
    public readonly Dictionary<string, string> Options = [];

    RecipeLine(string text, string where)
    {
        Where = where;
        string[] parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // Relies on text that is not blank: Read trims each line and passes on just those with
        // something left, so there is at least one part.
        Word = parts[0];
        foreach (string part in parts.AsSpan(1))
        {
            // The first = separates key and value, so a value may hold further ones. A part
            // without = counts as a name wherever it stands in the line.
            int equals = part.IndexOf('=');
            if (equals < 0) Names.Add(part);
            else if (!Options.TryAdd(part[..equals], part[(equals + 1)..])) throw Error($"'{part[..equals]}' is given twice");
        }
    }

    public SoundRecipeException Error(string what) => new(Where, what);

    public void Allow(string keys)
    {
        string[] known = keys.Split(' ');
        foreach (string key in Options.Keys)
            if (!known.Contains(key)) throw Error($"'{Word}' does not know '{key}'. It knows: {keys}");
    }

    public string Get(string key, string other) => Options.GetValueOrDefault(key, other);

    public double Number(string key, double other, in Play play) => Options.TryGetValue(key, out string? text) ? Parse(text, play) : other;

    /// <summary>
    /// Unlike Number, this parses the fallback text as well, so an empty fallback throws when the
    /// option is missing.
    /// </summary>
    public double[] Numbers(string key, string other, Play play) => [.. Get(key, other).Split(',').Select(text => Parse(text, play))];

    /// <summary>120, 1.2k, A4, F#3, x2 (times the note), a~b (a random number between both, another one each time).</summary>
    public double Parse(string text, in Play play)
    {
        // Both ends are parsed before the draw, so they may be notes or x values: 100~200 with a
        // draw of .25 gives 125.
        int range = text.IndexOf('~');
        if (range > 0)
        {
            double from = Parse(text[..range], play), to = Parse(text[(range + 1)..], play);
            return from + (to - from) * play.Dice.NextDouble();
        }
        // Without a note, x2 falls through to the error at the end, as it is neither a pitch nor a
        // plain number. With a note of 220 Hz it gives 440.
        if (text.Length > 1 && text[0] == 'x' && play.Note > 0) return Parse(text[1..], play) * play.Note;
        if (Pitch.TryParse(text, out double hertz)) return hertz;
        bool thousands = text.EndsWith('k');
        if (double.TryParse(thousands ? text[..^1] : text, NumberStyles.Float, CultureInfo.InvariantCulture, out double value))
            return thousands ? value * 1000 : value;
        throw Error($"'{text}' is no number");
    }

    /// <summary>A value that moves: 180>60/.05>90 goes from 180 to 60 in .05 s, then to 90 by the end.</summary>
    public Course Course(string key, string other, in Play play, double seconds, double factor = 1)
    {
        string[] legs = Get(key, other).Split('>');
        Course course = new(legs.Length);
        double time = 0;
        for (int i = 0; i < legs.Length; i++)
        {
            string[] leg = legs[i].Split('/');
            // The first leg starts at 0. A leg with a slash lasts its own time, scaled by
            // play.Time; one without ends at the given seconds, but at least 1 ms after the point
            // before, so it has a length to divide by in At. With .4 seconds and a Time of 1,
            // 180>60/.05>90 gives 180 at 0, 60 at .05 and 90 at .4.
            if (i > 0) time = leg.Length > 1 ? time + Parse(leg[1], play) * play.Time : Math.Max(time + .001, seconds);
            course.Set(i, time, Parse(leg[0], play) * factor);
        }
        return course;
    }

    public static List<RecipeLine> Read(string name, string text)
    {
        List<RecipeLine> lines = [];
        int number = 0;
        foreach (string raw in text.Split('\n'))
        {
            // Counts blank and comment lines too, so that the number in an error matches the text.
            number++;
            int comment = raw.IndexOf("//", StringComparison.Ordinal);
            string line = (comment < 0 ? raw : raw[..comment]).Trim();
            if (line != "") lines.Add(new RecipeLine(line, $"{name}:{number}"));
        }
        return lines;
    }
}

/// <summary>What a voice is played with: its random numbers, the note (instruments only), factors for pitch and time.</summary>
readonly record struct Play(Random Dice, double Note = 0, double Gate = 0, double Velocity = 1, double Pitch = 1, double Time = 1);

static class Pitch
{
    public static double ToHertz(double midi) => 440 * Math.Pow(2, (midi - 69) / 12);
    public static int ToMidi(double hertz) => (int)Math.Round(69 + 12 * Math.Log2(hertz / 440));

    /// <summary>A4, F#3, Bb2.</summary>
    public static bool TryParse(string text, out double hertz)
    {
        hertz = 0;
        if (text.Length < 2 || text[0] is < 'A' or > 'G') return false;
        // The place of the letter in the string is its semitone above C: A is 9, so A4 is 12 * 5 +
        // 9 = 69, which ToHertz turns into 440.
        int at = 1, semitone = "C D EF G A B".IndexOf(text[0]);
        if (text[at] == '#') { semitone++; at++; }
        else if (text[at] == 'b') { semitone--; at++; }
        if (!int.TryParse(text.AsSpan(at), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int octave)) return false;
        hertz = ToHertz(12 * (octave + 1) + semitone);
        return true;
    }
}

/// <summary>The way of a moving value through time. Pitches and cut-offs move in equal ratios.</summary>
sealed class Course(int points)
{
    readonly double[] m_Times = new double[points];
    readonly double[] m_Values = new double[points];

    public void Set(int point, double time, double value) => (m_Times[point], m_Values[point]) = (time, value);

    public double At(double time)
    {
        // Looks for the first point that is not yet passed. A course with a single point, or a
        // time after the last one, gives the last value.
        int next = 1;
        while (next < m_Times.Length && time > m_Times[next]) next++;
        if (next >= m_Times.Length) return m_Values[^1];
        double x = (time - m_Times[next - 1]) / (m_Times[next] - m_Times[next - 1]), a = m_Values[next - 1], b = m_Values[next];
        // Halfway from 100 to 400 is 200. A ratio needs two positive values, so a leg that touches
        // zero or goes below it moves in a straight line.
        return a > 0 && b > 0 ? a * Math.Pow(b / a, x) : a + (b - a) * x;
    }
}
