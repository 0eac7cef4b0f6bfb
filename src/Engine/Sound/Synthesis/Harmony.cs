/*
 * Turns the key and chord symbols of a score into pitch numbers. Chord.Parse reads a symbol with
 * the help of Scale and keeps only pitch classes from 0 to 11, without octaves. Lay chooses the
 * octaves later and compares them with the voicing it is given, so chords should be laid in
 * playing order.
 */
namespace Tyrmoria.Engine.Synthesis;

/// <summary>A key and its seven steps, in semitones.</summary>
sealed class Scale
{
    static readonly Dictionary<string, int[]> s_Kinds = new()
    {
        ["major"] = [0, 2, 4, 5, 7, 9, 11],
        ["minor"] = [0, 2, 3, 5, 7, 8, 10],
        ["dorian"] = [0, 2, 3, 5, 7, 9, 10],
        ["mixolydian"] = [0, 2, 4, 5, 7, 9, 10],
    };

    readonly int[] m_Steps;
    public readonly int Tonic;

    public Scale(RecipeLine song)
    {
        if (!s_Kinds.TryGetValue(song.Get("scale", "major"), out int[]? steps)) throw song.Error("scale is one of: " + string.Join(' ', s_Kinds.Keys));
        // The octave only completes the name so that it parses as a note; the remainder by 12
        // drops it again.
        if (!Pitch.TryParse(song.Get("key", "C") + "4", out double tonic)) throw song.Error($"'{song.Get("key", "C")}' is no key");
        m_Steps = steps;
        Tonic = Pitch.ToMidi(tonic) % 12;
    }

    /// <summary>Semitones above the tonic of a step counted from 1.</summary>
    public int Step(int degree, int octave = 0) => m_Steps[(degree - 1) % 7] + 12 * ((degree - 1) / 7 + octave);

    /// <summary>
    /// The second remainder lifts notes below the tonic into 0 to 11, as % keeps the sign: -2
    /// becomes 10.
    /// </summary>
    public bool Holds(int midi) => m_Steps.Contains(((midi - Tonic) % 12 + 12) % 12);

    public static int Sharpen(char sign) => sign switch { '#' => 1, 'b' => -1, _ => 0 };

    /// <summary>The note of this pitch class that lies nearest to the centre.</summary>
    public static int Near(int pitchClass, double centre) => (int)Math.Round((centre - pitchClass) / 12) * 12 + pitchClass;
}

/// <summary>A chord from its start on; bass and notes are pitch classes.</summary>
sealed record Chord(double Start, int Bass, int[] Notes)
{
    /// <summary>Steps of the scale: 1, 4M, b7, 2^7, 1/3. M m s make it major, minor, suspended; ^ adds a note; / names the bass.</summary>
    public static Chord Parse(RecipeLine row, string text, double start, Scale scale)
    {
        int at = 0;
        (int degree, int shift) = ReadStep(row, text, ref at);
        int root = scale.Step(degree) + shift;
        char kind = at < text.Length && text[at] is 'M' or 'm' or 's' ? text[at++] : ' ';
        // Without a letter, the third and fifth come from the scale: 2 in major gives 2, 5, 9, a
        // minor chord.
        List<int> notes = kind switch
        {
            'M' => [root, root + 4, root + 7],
            'm' => [root, root + 3, root + 7],
            's' => [root, root + 5, root + 7],
            _ => [root, scale.Step(degree + 2) + shift, scale.Step(degree + 4) + shift],
        };
        if (at + 1 < text.Length && text[at] == '^' && text[at + 1] is '6' or '7' or '9')
        {
            // The digit counts the root as 1: 4^7 takes step 10, which in major is 4 + 12 = 16,
            // eleven semitones above the root at 5.
            notes.Add(scale.Step(degree + text[at + 1] - '0' - 1) + shift);
            at += 2;
        }
        int bass = root;
        if (at < text.Length && text[at] == '/')
        {
            at++;
            (int step, int bassShift) = ReadStep(row, text, ref at);
            bass = scale.Step(step) + bassShift;
        }
        if (at != text.Length) throw row.Error($"'{text}' is no chord");
        return new Chord(start, Class(bass), [.. notes.Select(Class)]);

        // The added 12 covers a flattened first step: -1 with tonic 0 becomes 11.
        int Class(int note) => (note + scale.Tonic + 12) % 12;
    }

    static (int Degree, int Shift) ReadStep(RecipeLine row, string text, ref int at)
    {
        int shift = at < text.Length ? Scale.Sharpen(text[at]) : 0;
        if (shift != 0) at++;
        if (at >= text.Length || text[at] is < '1' or > '7') throw row.Error($"'{text}' is no chord");
        return (text[at++] - '0', shift);
    }

    /// <summary>Of all ways to lay the chord around the centre, the one whose voices move least.</summary>
    public int[] Lay(int[]? last, double centre)
    {
        // Tries three octaves for each note, 27 layings for three notes and 81 for four; on equal
        // cost the first one found stays.
        int[] best = [], pick = new int[Notes.Length];
        double least = double.MaxValue;
        Try(0);
        return best;

        void Try(int note)
        {
            if (note == pick.Length)
            {
                // Sorted, so that Cost compares voices from low to high, whichever chord note each
                // one carries.
                int[] voices = [.. pick.Order()];
                double cost = Cost(voices, last, centre);
                if (cost < least) (least, best) = (cost, voices);
                return;
            }
            int near = Scale.Near(Notes[note], centre);
            for (int octave = -12; octave <= 12; octave += 12)
            {
                pick[note] = near + octave;
                Try(note + 1);
            }
        }
    }

    static double Cost(int[] voices, int[]? last, double centre)
    {
        // Each semitone of span beyond 14 costs 3: 48, 64, 67 spans 19 and pays 15.
        double cost = Math.Abs(voices.Average() - centre) * .6 + Math.Max(0, voices[^1] - voices[0] - 14) * 3;
        for (int k = 1; k < voices.Length; k++)
            if (voices[k] - voices[k - 1] < 3) cost += 1.5;
        // If the last chord had fewer voices, the extra ones are measured from its top note.
        if (last is not null)
            for (int k = 0; k < voices.Length; k++) cost += Math.Abs(voices[k] - last[Math.Min(k, last.Length - 1)]);
        return cost;
    }
}
