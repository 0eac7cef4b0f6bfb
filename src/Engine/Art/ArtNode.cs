/*
 * Turns the JSON text of an art file into a tree of nodes, each holding a value together with its
 * file and line. ReadFile fetches the text and hands it to Parse, which walks it once, front to
 * back, with the recursive static Read; syntax errors leave as ArtException. The type of a value
 * is checked only when a caller asks for it through Text, Number, Fields and the like, and a
 * mismatch throws a fault with that node's own line.
 */
using System.Text;
using System.Text.Json;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A JSON value that knows its line, so that every complaint about an art file can name it.</summary>
sealed class ArtNode
{
    readonly string m_File;
    /// <summary>
    /// A dictionary or list of nodes, a string, a float, a bool, or null for a JSON null; As
    /// matches on exactly these types.
    /// </summary>
    readonly object? m_Value;

    ArtNode(string file, int line, object? value)
    {
        m_File = file;
        Line = line;
        m_Value = value;
    }

    public int Line { get; }

    public static ArtNode ReadFile(string file) =>
        Parse(file, ContentFolder.ReadText(file) ?? throw new ArtException(file, 0, "the file is missing"));

    public static ArtNode Parse(string file, string text)
    {
        byte[] bytes = Encoding.UTF8.GetBytes(text);
        Utf8JsonReader reader = new(bytes, new JsonReaderOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        LineCounter lines = new(bytes);
        try
        {
            reader.Read();
            return Read(ref reader, file, lines);
        }
        catch (JsonException fault)
        {
            string message = fault.Message;
            int rest = message.IndexOf(" LineNumber", StringComparison.Ordinal);
            throw new ArtException(file, (int)(fault.LineNumber ?? 0) + 1, rest < 0 ? message : message[..rest]);
        }
    }

    static ArtNode Read(ref Utf8JsonReader reader, string file, LineCounter lines)
    {
        // Taken before the children are read: they move the shared counter forward, and it cannot
        // go back to the line where this value starts.
        int line = lines.At((int)reader.TokenStartIndex);
        switch (reader.TokenType)
        {
            case JsonTokenType.StartObject:
                Dictionary<string, ArtNode> fields = [];
                while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
                {
                    string name = reader.GetString()!;
                    reader.Read();
                    // The value is read before the name is checked, so the reader already stands
                    // on the value's last token: for a repeated object the fault names the line of
                    // its closing brace.
                    if (!fields.TryAdd(name, Read(ref reader, file, lines)))
                        throw new ArtException(file, lines.At((int)reader.TokenStartIndex), $"'{name}' stands here twice");
                }
                return new ArtNode(file, line, fields);
            case JsonTokenType.StartArray:
                List<ArtNode> items = [];
                while (reader.Read() && reader.TokenType != JsonTokenType.EndArray) items.Add(Read(ref reader, file, lines));
                return new ArtNode(file, line, items);
            case JsonTokenType.String: return new ArtNode(file, line, reader.GetString());
            case JsonTokenType.Number: return new ArtNode(file, line, reader.GetSingle());
            case JsonTokenType.True: return new ArtNode(file, line, true);
            case JsonTokenType.False: return new ArtNode(file, line, false);
            // A JSON null still makes a node, so its field counts as present: Get throws for it
            // and does not fall back to the default.
            default: return new ArtNode(file, line, null);
        }
    }

    public ArtException Fault(string message) => new(m_File, Line, message);

    /// <summary>Converts the text with the given function. Its exceptions become faults that name the file and the line.</summary>
    public T Read<T>(Func<string, T> read)
    {
        try { return read(Text); }
        catch (Exception fault) when (fault is ArgumentException or FormatException) { throw Fault(fault.Message); }
    }

    T As<T>(string expected) => m_Value is T value ? value : throw Fault($"expected {expected}");

    public bool IsList => m_Value is List<ArtNode>;
    public string Text => As<string>("a text in quotes");
    public float Number => As<float>("a number");
    /// <summary>
    /// Drops the fraction towards zero: 2.9 gives 2, and -2.9 gives -2.
    /// </summary>
    public int Whole => (int)Number;
    public bool Flag => As<bool>("true or false");
    public IReadOnlyList<ArtNode> Items => As<List<ArtNode>>("a list in [ ]");
    public IReadOnlyDictionary<string, ArtNode> Fields => As<Dictionary<string, ArtNode>>("fields in { }");
    public SKColor Colour => SKColor.TryParse(Text, out SKColor colour) ? colour : throw Fault($"expected a colour like #a0b0c0, not '{Text}'");

    /// <summary>
    /// With least 2, a list of one number throws, while a list of three comes back whole.
    /// </summary>
    public float[] Numbers(int least = 0)
    {
        IReadOnlyList<ArtNode> items = Items;
        if (items.Count < least) throw Fault($"expected {least} numbers, found {items.Count}");
        float[] numbers = new float[items.Count];
        for (int i = 0; i < numbers.Length; i++) numbers[i] = items[i].Number;
        return numbers;
    }

    public SKColor[] Colours() => [.. Items.Select(static item => item.Colour)];

    /// <summary>The field, or null.</summary>
    public ArtNode? this[string name] => Fields.GetValueOrDefault(name);

    public ArtNode Need(string name) => this[name] ?? throw Fault($"expected a field '{name}'");

    public float Get(string name, float otherwise) => this[name]?.Number ?? otherwise;
    public string Get(string name, string otherwise) => this[name]?.Text ?? otherwise;
    public bool Get(string name, bool otherwise) => this[name]?.Flag ?? otherwise;

    /// <summary>Throws for any other field: a misspelt name would otherwise be ignored in silence.</summary>
    public void Allow(params ReadOnlySpan<string> names)
    {
        // The fault is raised on the field's value, so it names the line of that value and not the
        // line where the object begins.
        foreach ((string name, ArtNode value) in Fields)
            if (!names.Contains(name)) throw value.Fault($"'{name}' means nothing here; expected one of: {string.Join(", ", names!)}");
    }

    /// <summary>Offsets are asked for in rising order.</summary>
    sealed class LineCounter(byte[] bytes)
    {
        int m_Offset, m_Line = 1;

        public int At(int offset)
        {
            for (; m_Offset < offset; m_Offset++)
                if (bytes[m_Offset] == '\n') m_Line++;
            return m_Line;
        }
    }
}
