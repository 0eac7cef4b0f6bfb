using System.Collections.Concurrent;

namespace Tyrmoria.Engine;

/// <summary>
/// Translates the addresses in the game's data into the names of our own files and drawings. One address a line, "Dialogs/* = ui/*.xml":
/// the star stands for the same piece on both sides. A whole address goes before a pattern, an earlier pattern before a later one.
/// </summary>
public sealed class AddressBook
{
    readonly record struct Pattern(string Start, string End, string Target)
    {
        public string? Translate(string address) =>
            address.Length >= Start.Length + End.Length && address.StartsWith(Start, StringComparison.Ordinal)
                && address.EndsWith(End, StringComparison.Ordinal)
                ? Target.Replace("*", address[Start.Length..^End.Length], StringComparison.Ordinal)
                : null;
    }

    readonly Dictionary<string, string> m_Whole = new(StringComparer.Ordinal);
    readonly List<Pattern> m_Patterns = [];
    readonly ConcurrentDictionary<string, string> m_Found = new(StringComparer.Ordinal);

    /// <param name="file">Named in complaints.</param>
    /// <param name="report">Gets what is wrong with a line; the line is left out.</param>
    public AddressBook(string text, string file, Action<string> report)
    {
        int number = 0;
        foreach (ReadOnlySpan<char> raw in text.AsSpan().EnumerateLines())
        {
            number++;
            string line = raw.Trim().ToString();
            if (line.Length == 0 || line[0] == '#') continue;
            int equals = line.IndexOf(" = ", StringComparison.Ordinal);
            if (equals < 0) { report($"{file}:{number}: expected 'address = name'"); continue; }
            string address = line[..equals].Trim(), target = line[(equals + 3)..].Trim();
            string[] ends = address.Split('*');
            if (ends.Length > 2) report($"{file}:{number}: expected at most one * in an address");
            else if (ends.Length == 2) m_Patterns.Add(new(ends[0], ends[1], target));
            else if (!m_Whole.TryAdd(address, target)) report($"{file}:{number}: '{address}' already has a name above");
        }
    }

    /// <summary>Every address that is written out whole.</summary>
    public IReadOnlyDictionary<string, string> Whole => m_Whole;

    /// <summary>The name for an address; an address without a translation is a name itself.</summary>
    public string NameOf(string address) => m_Found.GetOrAdd(address, static (address, book) => book.Find(address), this);

    string Find(string address)
    {
        if (m_Whole.TryGetValue(address, out string? name)) return name;
        foreach (Pattern pattern in m_Patterns)
            if (pattern.Translate(address) is { } translated) return translated;
        return address;
    }
}
