/*
 * Turns the lines of one part block into slots filled with shapes. Read splits each line into
 * words and ReadLine acts on the first one: it opens a slot, adds a shape to the current slot, or
 * takes slots and shapes from other parts. Those come from the book, which builds them on demand
 * with a reader of their own. The current slot and the last solid shape are carried from line to
 * line, so the order of lines matters. A reader serves a single Read, because its slot list
 * becomes the list of the finished part.
 */
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Builds one part from its lines. The words at the start of a line are those of the part files.</summary>
sealed class PartReader(PartBook book)
{
    readonly List<PartSlot> m_Slots = [];
    /// <summary>
    /// Null until a slot is opened and again after "use"; a shape line then fails in Slot.
    /// </summary>
    PartSlot? m_Slot;
    /// <summary>
    /// What a following "&lt;" shape is cut to. Only shapes read from this part's own lines set it,
    /// not those brought in by "put".
    /// </summary>
    PartShape? m_LastSolid;
    (string File, int Line) m_At;

    public ArtPart Read(string name, string file, int firstLine, List<string> lines)
    {
        for (int i = 0; i < lines.Count; i++)
        {
            string[] words = PartWords.Split(lines[i]);
            if (words.Length == 0) continue;
            m_At = (file, firstLine + i);
            try { ReadLine(words); }
            catch (Exception fault) when (fault is FormatException or ArgumentException or IndexOutOfRangeException)
            {
                string message = fault is IndexOutOfRangeException ? $"expected more words after '{words[0]}'" : fault.Message;
                throw new ArtException(m_At.File, m_At.Line, message);
            }
        }
        return new ArtPart(name, m_Slots);
    }

    void ReadLine(string[] words)
    {
        switch (words[0])
        {
            case "part": break;
            case "at": StartSlot(words[1]); break;
            case "use": Use(words); break;
            case "put": Put(Slot, words[1], words[2], [.. words.Skip(3)]); break;
            // For "copy", "sign" and "ruin", words[1] is the new part's name, under which the book
            // has already filed the block, so the arguments start at words[2].
            case "copy": Copy(words[2], words[3..]); break;
            case "sign": MakeSign(words[2], words[3], words[4..]); break;
            // Ruin.Of runs lazily; AddRange walks it here, so its faults are still reported with
            // this line. The words are joined again because it splits the outlines at " / ".
            case "ruin": m_Slots.AddRange(Ruin.Of(book.Find(words[2]), string.Join(' ', words[3..]), m_At)); break;
            // Any other first word is taken as a colour. Whether that colour exists is only found
            // out when a PartSkin looks it up.
            default: Slot.Shapes.Add(ReadShape(words)); break;
        }
    }

    PartSlot Slot => m_Slot ?? throw new FormatException("expected 'at' and a slot before the first shape");

    PartSlot StartSlot(string name)
    {
        m_Slots.Add(m_Slot = new PartSlot(name));
        // A cut never reaches back into the slot before.
        m_LastSolid = null;
        return m_Slot;
    }

    /// <summary>use NAME [slot]</summary>
    void Use(string[] words)
    {
        // The slots are shared with the other part, not copied. Clearing m_Slot afterwards keeps
        // later shape lines from being added to the other part's slot.
        foreach (PartSlot slot in book.Find(words[1]).Slots)
            if (words.Length < 3 || slot.Name == words[2]) m_Slots.Add(slot);
        m_Slot = null;
    }

    /// <summary>put NAME x,y [scale] [degrees] [colour=colour;...]: the first slot of another part, moved into this one.</summary>
    void Put(PartSlot slot, string name, string place, string[] rest)
    {
        float[] at = PartWords.Numbers(place, 2);
        float scale = rest.Length > 0 ? PartWords.Number(rest[0]) : 1;
        float degrees = rest.Length > 1 ? PartWords.Number(rest[1]) : 0;
        // Points are scaled first, then turned, then moved. With scale 0.5, 90 degrees and place
        // 10,0, the point 4,0 becomes 2,0, then 0,2, then 10,2.
        SKMatrix matrix = SKMatrix.CreateTranslation(at[0], at[1])
            .PreConcat(SKMatrix.CreateRotationDegrees(degrees))
            .PreConcat(SKMatrix.CreateScale(scale, scale));
        // Maps each source shape to its copy, so that a cut copy refers to the moved shape and not
        // to the one in the other part.
        Dictionary<PartShape, PartShape> copied = [];
        foreach (PartShape shape in book.Find(name).Slots[0].Shapes)
        {
            PartShape copy = shape.Copy(copied, matrix, scale);
            // A window within its wall has no outline of its own; in an icon the copied part is the object itself.
            copy.HasOutline &= slot.Name == "icon";
            // Colour changes come after scale and degrees, so both must be written before them.
            // Math.Min keeps the start within a shorter list.
            Recolour(copy, rest.AsSpan(Math.Min(2, rest.Length)));
            slot.Shapes.Add(copy);
        }
    }

    /// <summary>copy NEW OLD [colour=colour ...]: the same part in other colours.</summary>
    void Copy(string from, string[] colours)
    {
        foreach (PartSlot source in book.Find(from).Slots)
        {
            // The last slot started here stays current, so shape lines below a "copy" line are
            // added to it.
            PartSlot target = StartSlot(source.Name);
            Dictionary<PartShape, PartShape> copied = [];
            foreach (PartShape shape in source.Shapes)
            {
                // Without a matrix the copy keeps the same SKPath object as its source; only
                // colour, step and origin may change.
                PartShape copy = shape.Copy(copied);
                Recolour(copy, colours);
                target.Shapes.Add(copy);
            }
        }
    }

    /// <summary>sign NEW PLATE ELEMENT SYMBOL [small symbol]: abilities, states, emblems and markers.</summary>
    void MakeSign(string plate, string element, string[] symbols)
    {
        string colour = $"prim=el_{element}";
        (string at, string size) = (plate, symbols.Length) switch
        {
            ("pin", _) => ("0,-11", "0.50"),
            ("shield", _) => ("0,-3", "0.62"),
            ("flag", _) => ("-3,-15", "0.5"),
            (_, 2) => ("-5,-5", "0.60"),
            _ => ("0,0", "0.68"),
        };
        // Plate and symbols get a slot each, and so an outline each. "1" and "0" fill the places
        // of scale and degrees before the colour change.
        Put(StartSlot("icon"), "plate_" + plate, "0,0", ["1", "0", colour]);
        Put(StartSlot("icon"), symbols[0], at, [size, "0", colour]);
        if (symbols.Length == 2) Put(StartSlot("icon"), symbols[1], "25,25", ["0.38", "0", colour]);
    }

    /// <summary>
    /// The first change that matches wins and ends the search, so "prim=gold;gold=prim" swaps the
    /// two instead of changing one back. Steps add up: "prim-" changed by "prim=gold+" becomes gold
    /// with step 0.
    /// </summary>
    void Recolour(PartShape shape, ReadOnlySpan<string> changes)
    {
        foreach (string several in changes)
        {
            foreach (string change in several.Split(';'))
            {
                string[] pair = change.Split('=');
                if (pair.Length != 2) throw new FormatException($"expected colour=colour, not '{change}'");
                if (shape.Colour != pair[0]) continue;
                (shape.Colour, float step) = PartWords.SplitSteps(pair[1]);
                shape.Step += step;
                // From now on an unknown colour is the fault of the line that made the change.
                shape.Origin = m_At;
                return;
            }
        }
    }

    /// <summary>colour[steps] [flags] points</summary>
    PartShape ReadShape(string[] words)
    {
        (string colour, float step) = PartWords.SplitSteps(words[0]);
        PartShape shape = new() { Colour = colour, Step = step, Path = s_NoPath, Origin = m_At };
        int i = 1;
        while (i < words.Length && ReadFlag(shape, words[i])) i++;
        // The flags must be read before the points, because "~" decides whether the curve is
        // closed.
        shape.Path = ReadPath(words.AsSpan(i), shape.Line == 0);
        // Cut shapes and open lines leave m_LastSolid alone, so several "<" lines in a row are all
        // cut to the same shape.
        if (shape.IsCut) shape.CutTo = m_LastSolid ?? throw new FormatException("'<' needs an uncut shape above it");
        else if (shape.Line == 0) m_LastSolid = shape;
        return shape;
    }

    static readonly SKPath s_NoPath = new();

    /// <summary>
    /// Returns false at the first word that is no flag; the points begin there.
    /// </summary>
    static bool ReadFlag(PartShape shape, string word)
    {
        switch (word[0])
        {
            case '<': shape.IsCut = true; return true;
            case '=': shape.IsFlat = true; return true;
            case 'o': shape.HasOutline = false; return true;
            case '*': shape.Glows = true; return true;
            case '~': shape.Line = PartWords.Number(word[1..]); return true;
            case '@': shape.Alpha = PartWords.Number(word[1..]); return true;
            default: return false;
        }
    }

    /// <summary>Points of a curve, "(x,y,rx,ry[,degrees])" for an ellipse, "/" between two curves.</summary>
    static SKPath ReadPath(ReadOnlySpan<string> words, bool closed)
    {
        if (words.Length == 0) throw new FormatException("expected points");
        using SKPathBuilder path = new();
        List<CurvePoint> points = [];
        foreach (string word in words)
        {
            // An ellipse goes straight into the path and doesn't end the curve being collected;
            // only "/" does.
            if (word[0] == '(') AddEllipse(path, PartWords.Numbers(word.Trim('(', ')'), 4));
            else if (word != "/") points.Add(PartWords.Point(word));
            else
            {
                SmoothCurve.Append(path, points, closed);
                points.Clear();
            }
        }
        // The last curve has no "/" after it. For a shape made of ellipses alone, the list is
        // empty here.
        SmoothCurve.Append(path, points, closed);
        return path.Detach();
    }

    /// <summary>
    /// Centre, radii and an optional angle about the centre: 10,0,4,2 fills the box from 6,-2 to
    /// 14,2.
    /// </summary>
    static void AddEllipse(SKPathBuilder path, float[] v)
    {
        using SKPath ellipse = Paths.Ellipse(new SKRect(v[0] - v[2], v[1] - v[3], v[0] + v[2], v[1] + v[3]));
        if (v.Length > 4) ellipse.Transform(SKMatrix.CreateRotationDegrees(v[4], v[0], v[1]));
        path.AddPath(ellipse);
    }
}
