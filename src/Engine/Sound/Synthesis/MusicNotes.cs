/*
 * Turns a parsed score into timed notes for each part. The constructor lays the sections end to
 * end and gathers their chords into one list in order of time; then Read goes through the sections
 * again for each part. A Player turns signs into notes, finding pitches by the chord that sounds
 * at that moment. It carries its dice and last voicing from sign to sign, so signs must arrive in
 * order of time.
 */
namespace Tyrmoria.Engine.Synthesis;

/// <summary>One note of one part: seconds, midi pitch, velocity around 0.74, dB of its section.</summary>
readonly record struct Note(double Start, double Length, double Pitch, double Velocity, double Gain);

/// <summary>Reads a score as its players do: every part gets its notes.</summary>
sealed class MusicNotes
{
    readonly record struct Passage(MusicScore.Section Section, double Start, int Bars);

    readonly MusicScore m_Score;
    readonly List<Passage> m_Passages = [];
    readonly List<Chord> m_Chords = [];

    public double Seconds { get; }
    public double[] Sections => [.. m_Passages.Select(static passage => passage.Start)];
    public Dictionary<string, List<Note>> Parts { get; } = [];

    public MusicNotes(MusicScore score)
    {
        m_Score = score;
        // All chords come first: bass lines look ahead.
        foreach (MusicScore.Section section in score.Order)
        {
            if (!section.Rows.TryGetValue("chords", out RecipeLine? row)) throw section.Head.Error("the section has no chords");
            List<List<MusicScore.Sign>> bars = MusicScore.Bars(row);
            // Seconds is the start of this section until it grows by the section's length below.
            m_Passages.Add(new Passage(section, Seconds, bars.Count));
            // A '-' adds no chord, so the one before it goes on sounding. A '.' is no chord and
            // makes Parse throw.
            for (int bar = 0; bar < bars.Count; bar++)
                foreach (MusicScore.Sign sign in bars[bar])
                    if (sign.Text != "-") m_Chords.Add(Chord.Parse(row, sign.Text, Seconds + (bar + sign.At) * score.BarSeconds, score.Scale));
            Seconds += bars.Count * score.BarSeconds;
        }
        if (m_Chords.Count == 0) throw score.Song.Error("the piece has no order of sections");
        foreach (MusicScore.Part part in score.Parts) Parts[part.Name] = Read(part);
    }

    List<Note> Read(MusicScore.Part part)
    {
        List<Note> notes = [];
        Player player = new(this, part);
        foreach (Passage passage in m_Passages)
        {
            // A part without a row in this section is silent there.
            if (!passage.Section.Rows.TryGetValue(part.Name, out RecipeLine? row)) continue;
            List<List<MusicScore.Sign>> bars = MusicScore.Bars(row);
            Course gain = passage.Section.Head.Course("g", "0", new Play(player.Dice), passage.Bars * m_Score.BarSeconds);
            // Too few bars: they repeat.
            for (int bar = 0; bar < passage.Bars; bar++)
                foreach (MusicScore.Sign sign in bars[bar % bars.Count]) player.Read(row, sign, passage.Start, bar, gain, notes);
        }
        return notes;
    }

    sealed class Player(MusicNotes piece, MusicScore.Part part)
    {
        readonly MusicScore m_Score = piece.m_Score;
        readonly double m_Strum = MusicScore.Number(part.Line, "strum", 0);
        int[]? m_Laid;
        Chord? m_LaidFor;

        /// <summary>
        /// One sequence serves the whole part, and rests and holds draw no velocity from it; an
        /// added note therefore shifts the small variations of those after it.
        /// </summary>
        public readonly Random Dice = new(Seed.From(part.Name));

        public void Read(RecipeLine row, MusicScore.Sign sign, double start, int bar, Course gain, List<Note> notes)
        {
            double time = start + (bar + sign.At) * m_Score.BarSeconds, length = sign.Length * m_Score.BarSeconds;
            if (sign.Text == ".") return;
            if (sign.Text == "-")
            {
                Hold(notes, length);
                return;
            }
            // The place within the beat, from 0 to 1. With 4 beats, .375 of a bar is beat 1.5 and
            // gives .5. The tiny addition keeps a beat that was rounded down from looking like the
            // end of the one before.
            double inBeat = (sign.At * m_Score.Beats + 1e-6) % 1;
            // The start of a bar gets .84, other beats .76 and the rest .68, each varied by up to
            // .035 either way.
            double velocity = .74 + (sign.At < 1e-6 ? .1 : inBeat < .01 ? .02 : -.06) + (Dice.NextDouble() - .5) * .07
                + sign.Text.Count(c => c == '!') * .16 - sign.Text.Count(c => c == '?') * .2;
            // Only notes halfway through a beat are delayed. Swing is a share of the beat: .1 at
            // tempo 120 is 50 ms.
            if (m_Score.Swing > 0 && Math.Abs(inBeat - .5) < .01) time += m_Score.Swing * m_Score.BeatSeconds;

            int[] pitches = Pitches(row, sign.Text.TrimEnd('!', '?'), time, ref velocity);
            // Each further note lowers the whole chord by 1.2 dB, so a triad is 2.4 dB softer per
            // note. The section's gain is read at the time since the section began.
            for (int k = 0; k < pitches.Length; k++)
                notes.Add(new Note(time + k * m_Strum, length, pitches[k], Math.Clamp(velocity, .3, 1.05), gain.At(time - start) - (pitches.Length - 1) * 1.2));
        }

        /// <summary>'-' makes the last note longer, or all notes of the last chord.</summary>
        static void Hold(List<Note> notes, double length)
        {
            // Strummed notes start slightly apart, so all that began less than 90 ms before the
            // last one count as its chord. With no notes yet, nothing happens.
            for (int k = notes.Count - 1; k >= 0 && notes[k].Start > notes[^1].Start - .09; k--) notes[k] = notes[k] with { Length = notes[k].Length + length };
        }

        int[] Pitches(RecipeLine row, string sign, double time, ref double velocity)
        {
            // The tolerance lets a note on a chord change find the new chord even if rounding puts
            // its time a little earlier.
            int index = piece.m_Chords.FindLastIndex(chord => chord.Start <= time + 1e-4);
            Chord now = piece.m_Chords[index];
            // Laid only when the chord changes, so repeated signs keep the same voicing. Chords
            // during which this part has no sounding sign are not laid and do not influence the
            // next one.
            if (now != m_LaidFor && part.Reads is "pad" or "chord") m_Laid = now.Lay(m_Laid, part.At);
            m_LaidFor = now;
            switch (part.Reads)
            {
                case "hit":
                    velocity += sign switch { "X" => .16, "o" => -.2, _ => 0 };
                    return [(int)part.At];
                case "pad":
                    return m_Laid!;
                case "chord":
                    int note = sign[0] - '1';
                    if (note is < 0 or > 8) throw row.Error($"chord reads 1 to 9, not '{sign}'");
                    // Numbers beyond the chord's size go on an octave higher: in a triad, 5 is
                    // index 4 and gives the second voice plus 12.
                    return [m_Laid![note % m_Laid.Length] + 12 * (note / m_Laid.Length)];
                case "bass":
                    // After the last chord the bass leads into the first, as when the piece
                    // repeats.
                    return [Bass(row, sign, now, piece.m_Chords[(index + 1) % piece.m_Chords.Count])];
                default:
                    int pitch = Melody(row, sign);
                    velocity += (pitch - part.At) * .006;      // players lean into high notes
                    return [pitch];
            }
        }

        int Melody(RecipeLine row, string sign)
        {
            int shift = Scale.Sharpen(sign[0]), at = shift == 0 ? 0 : 1;
            if (at >= sign.Length || sign[at] is < '1' or > '7') throw row.Error($"'{sign}' is no scale step");
            int octave = 0;
            foreach (char c in sign.AsSpan(at + 1)) octave += c switch { '\'' => 1, ',' => -1, _ => throw row.Error($"'{sign}' is no scale step") };
            // Steps count from the tonic nearest to the part's centre. In C major around 60, "b3,"
            // is 60 + 4 - 12 - 1 = 51.
            return Scale.Near(m_Score.Scale.Tonic, part.At) + m_Score.Scale.Step(sign[at] - '0', octave) + shift;
        }

        int Bass(RecipeLine row, string sign, Chord now, Chord next)
        {
            int bass = Scale.Near(now.Bass, part.At);
            return sign switch
            {
                "1" or "x" => bass,
                "8" => bass + 12,
                "3" => Above(now.Notes[1], bass),
                "5" => Above(now.Notes[2], bass),
                ">" => Approach(Scale.Near(next.Bass, part.At), bass),
                _ => throw row.Error($"bass reads 1 3 5 8 >, not '{sign}'"),
            };
        }

        static int Above(int pitchClass, int floor)
        {
            // The nearest note can lie below the floor: D near 43 is 38, so 50 is returned.
            int note = Scale.Near(pitchClass, floor);
            return note < floor ? note + 12 : note;
        }

        /// <summary>The scale step beside the next bass note, on the side we come from.</summary>
        int Approach(int next, int from)
        {
            // From 36 to 41 in C major this comes from below and gives 40. An equal note is also
            // approached from below.
            int direction = next >= from ? -1 : 1, note = next + direction;
            while (!m_Score.Scale.Holds(note)) note += direction;
            return note;
        }
    }
}
