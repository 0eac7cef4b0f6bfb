/*
 * Reads the text of a piece and its instruments into parts, sections and timing. The constructor
 * reads the instruments, then the song line, then the other lines from top to bottom, so a 'play'
 * line must stand above the rows of its part, and a section above those that copy it. Rows stay
 * unsplit until Bars turns them into signs, whose times are shares of a bar and become seconds
 * only through BarSeconds.
 */
namespace Tyrmoria.Engine.Synthesis;

/// <summary>A piece of music as text (*.music): parts that read chords, scale steps or hits, in sections.</summary>
sealed class MusicScore
{
    /// <summary>
    /// At is the midi pitch around which the part plays. Voices is the band's own list, shared by
    /// parts with the same instrument, so it must not be changed for one of them.
    /// </summary>
    public sealed record Part(RecipeLine Line, string Name, List<RecipeLine> Voices, string Reads, double At);

    public sealed class Section(RecipeLine head)
    {
        public readonly RecipeLine Head = head;
        /// <summary>
        /// Keyed by part name, or "chords" for the harmony.
        /// </summary>
        public readonly Dictionary<string, RecipeLine> Rows = [];
    }

    /// <summary>A sign in a row: when in its bar, how long as a share of the bar, and what.</summary>
    public readonly record struct Sign(double At, double Length, string Text);

    /// <summary>The least length of an opening in seconds: a shorter one would repeat too soon.</summary>
    const double LeastOpening = 16;

    static readonly Play s_Plain = new(new Random(1));

    public readonly RecipeLine Song;
    public readonly List<Part> Parts = [];
    public readonly List<Section> Order = [];
    public readonly Scale Scale;
    public readonly int Beats;
    public readonly double BeatSeconds;
    public readonly double Swing;

    public double BarSeconds => Beats * BeatSeconds;

    public MusicScore(string name, string text, string instruments, bool isOpening = false)
    {
        Dictionary<string, List<RecipeLine>> band = ReadBand(instruments);
        List<RecipeLine> lines = RecipeLine.Read(name + ".music", text);
        if (lines.Count == 0 || lines[0].Word != "song") throw new SoundRecipeException(name + ".music", "the first line must be 'song'");
        Song = lines[0];
        Song.Allow("tempo beats key scale room level loop swing dip");
        Scale = new Scale(Song);
        Beats = (int)Number(Song, "beats", 4);
        // Tempo is in beats per minute: 120 gives .5 seconds.
        BeatSeconds = 60 / Number(Song, "tempo", 100);
        Swing = Number(Song, "swing", 0);

        Dictionary<string, Section> sections = [];
        Section? section = null;
        RecipeLine? order = null;
        foreach (RecipeLine line in lines.Skip(1))
        {
            switch (line.Word)
            {
                case "play": Parts.Add(ReadPart(line, band)); break;
                case "section": section = ReadSection(line, sections); break;
                case "order": order = line; break;
                default:
                    // A row needs a section above it and must be 'chords' or a part already
                    // declared.
                    if (section is null || (line.Word != "chords" && !Parts.Exists(part => part.Name == line.Word)))
                        throw line.Error($"'{line.Word}' is no part");
                    // Replaces a row copied from another section, or an earlier one of the same
                    // name.
                    section.Rows[line.Word] = line;
                    break;
            }
        }
        // The order is resolved last, because it may stand above the sections that it names.
        if (order is not null) Order.AddRange(order.Names.Select(n => sections.GetValueOrDefault(n) ?? throw order.Error($"no section '{n}'")));
        if (isOpening) KeepOpening();
    }

    void KeepOpening()
    {
        double seconds = 0;
        // The section that reaches the limit is kept too, hence the + 1: lengths of 6, 6 and 6
        // seconds add up to 6, 12 and 18, so two pass and three stay. If the limit is not reached,
        // the count exceeds the list and nothing is removed.
        int count = Order.TakeWhile(section => (seconds += SecondsOf(section)) < LeastOpening).Count() + 1;
        if (count < Order.Count) Order.RemoveRange(count, Order.Count - count);
    }

    /// <summary>
    /// A section without chords counts as zero here; MusicNotes rejects it when it reads the order.
    /// </summary>
    double SecondsOf(Section section) => section.Rows.TryGetValue("chords", out RecipeLine? chords) ? Bars(chords).Count * BarSeconds : 0;

    public static double Number(RecipeLine line, string key, double other) => line.Number(key, other, s_Plain);

    static Dictionary<string, List<RecipeLine>> ReadBand(string text)
    {
        Dictionary<string, List<RecipeLine>> band = [];
        List<RecipeLine>? current = null;
        foreach (RecipeLine line in RecipeLine.Read("band.inst", text))
        {
            // The list enters the band while still empty and is filled by the lines that follow. A
            // repeated name replaces the earlier instrument.
            if (line.Word == "inst") band[line.Names[0]] = current = [];
            else
            {
                Voice.Check(line);
                (current ?? throw line.Error("the first line must be 'inst'")).Add(line);
            }
        }
        return band;
    }

    static Part ReadPart(RecipeLine line, Dictionary<string, List<RecipeLine>> band)
    {
        line.Allow("read at g pan wet gate strum");
        if (line.Names.Count == 0) throw line.Error("'play' needs a name");
        // The last name is the instrument and the first is the part; a single name serves as both.
        if (!band.TryGetValue(line.Names[^1], out List<RecipeLine>? voices)) throw line.Error($"no instrument '{line.Names[^1]}'");
        return new Part(line, line.Names[0], voices, line.Get("read", "scale"), Synthesis.Pitch.ToMidi(line.Parse(line.Get("at", "C4"), s_Plain)));
    }

    /// <summary>"section A2 A" is like A, with the rows below it changed.</summary>
    static Section ReadSection(RecipeLine line, Dictionary<string, Section> sections)
    {
        line.Allow("g");
        Section section = new(line);
        if (line.Names.Count > 1)
        {
            Section like = sections.GetValueOrDefault(line.Names[1]) ?? throw line.Error($"no section '{line.Names[1]}'");
            // Copies the references to the rows into a new dictionary, so later rows change only
            // this section. The gain 'g' is not taken over, because Head is the new line.
            foreach ((string part, RecipeLine row) in like.Rows) section.Rows[part] = row;
        }
        sections[line.Names[0]] = section;
        return section;
    }

    /// <summary>Bars are split evenly by their signs; [a b] splits one sign again; '-' holds, '.' rests.</summary>
    public static List<List<Sign>> Bars(RecipeLine row)
    {
        List<List<Sign>> bars = [];
        // Empty bars are dropped, so a leading or doubled '|' adds none; a silent bar has to be
        // written as '.'.
        foreach (string bar in string.Join(' ', row.Names).Split('|', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            List<Sign> signs = [];
            Split(bar, 0, 1, signs);
            bars.Add(signs);
        }
        return bars;
    }

    static void Split(string text, double at, double length, List<Sign> signs)
    {
        List<string> words = Words(text);
        double share = length / words.Count;
        for (int i = 0; i < words.Count; i++)
        {
            // Computed from the index instead of adding up shares, so rounding errors do not grow.
            // "1 [2 3]" gives 1 at 0 for .5, 2 at .5 for .25 and 3 at .75 for .25.
            double start = at + length * i / words.Count;
            if (words[i][0] == '[') Split(words[i][1..^1], start, share, signs);
            else signs.Add(new Sign(start, share, words[i]));
        }
    }

    static List<string> Words(string text)
    {
        List<string> words = [];
        for (int i = 0; i < text.Length;)
        {
            if (text[i] == ' ') { i++; continue; }
            // A group is one word up to the first ']', so groups do not nest. Other words end at a
            // space or just before a '['.
            int end = text[i] == '[' ? text.IndexOf(']', i) + 1 : text.IndexOfAny([' ', '['], i);
            // A missing ']' gives 0 and a missing separator -1; either way the word runs to the
            // end of the text.
            if (end <= 0) end = text.Length;
            words.Add(text[i..end]);
            i = end;
        }
        return words;
    }
}
