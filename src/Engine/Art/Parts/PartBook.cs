namespace Tyrmoria.Engine;

/// <summary>
/// All parts of the art folder by name. At the start only the lines that begin a part are found; a part is built when
/// something first needs it, so that a thousand drawings cost a program start next to nothing.
/// </summary>
sealed class PartBook
{
    sealed record Block(string File, int Line, List<string> Lines)
    {
        public ArtPart? Part;
        public bool IsBeingBuilt;
    }

    readonly Dictionary<string, Block> m_Blocks = [];
    readonly Lock m_Gate = new();

    public IReadOnlyCollection<string> Names => m_Blocks.Keys;

    public bool Has(string name) => m_Blocks.ContainsKey(name);

    /// <summary>Reads every part file below a folder of the content. Faults are told one by one and skipped.</summary>
    public void ReadFolder(string folder, Action<ArtException> report)
    {
        foreach (string file in ContentFolder.Files(folder, "*.part"))
        {
            Block? block = null;
            int number = 0;
            foreach (string line in (ContentFolder.ReadText(file) ?? "").Split('\n'))
            {
                number++;
                if (BeginsPart(line))
                {
                    block = new Block(file, number, []);
                    string[] words = PartWords.Split(line);
                    if (words.Length < 2) report(new ArtException(file, number, $"expected a name after '{words[0]}'"));
                    else if (!m_Blocks.TryAdd(words[1], block))
                        report(new ArtException(file, number, $"a part '{words[1]}' exists already, in {m_Blocks[words[1]].File}:{m_Blocks[words[1]].Line}"));
                }
                else if (block is null && PartWords.Split(line).Length > 0)
                    report(new ArtException(file, number, "expected 'part' and a name before the first shape"));
                block?.Lines.Add(line);
            }
        }
    }

    static bool BeginsPart(string line) =>
        line.StartsWith("part ", StringComparison.Ordinal) || line.StartsWith("copy ", StringComparison.Ordinal) ||
        line.StartsWith("sign ", StringComparison.Ordinal) || line.StartsWith("ruin ", StringComparison.Ordinal);

    /// <summary>The part; throws an <see cref="ArtException"/> that names the faulty line.</summary>
    public ArtPart Find(string name)
    {
        if (!m_Blocks.TryGetValue(name, out Block? block)) throw new ArgumentException($"there is no part '{name}'");
        if (block.Part is { } built) return built;
        lock (m_Gate)
        {
            if (block.Part is { } meanwhile) return meanwhile;
            if (block.IsBeingBuilt) throw new ArgumentException($"the part '{name}' is made from itself");
            block.IsBeingBuilt = true;
            try { return block.Part = new PartReader(this).Read(name, block.File, block.Line, block.Lines); }
            finally { block.IsBeingBuilt = false; }
        }
    }
}
