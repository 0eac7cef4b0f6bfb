using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Tyrmoria.DevTools;

/// <summary>
/// What neighbours say in one other language, in the order of the English file. The block "of" at the end contains short hashes of the English talks from which
/// these were translated, so that outdated translations are found.
/// </summary>
sealed partial class TranslatedTalks
{
    const string Folder = "server/chat", EnglishFile = $"{Folder}/en.json";
    const int MarksInLine = 10;

    /// <param name="Place">its group and its number there: "mission_8 3"</param>
    public readonly record struct Talk(string Place, string Text)
    {
        public string Hash => Translations.HashOf(Text);
    }

    readonly string m_File;
    readonly List<Talk> m_Talks;

    /// <summary>
    /// The hash of the English talk for that of each translated one. A talk without a mark was translated just now, from the English one at its place.
    /// </summary>
    readonly Dictionary<string, string> m_Of;

    public TranslatedTalks(string language, string file, IReadOnlyList<Talk> english)
    {
        (Language, m_File) = (language, file);
        JsonObject read = (JsonObject)JsonNode.Parse(file, null, new() { CommentHandling = System.Text.Json.JsonCommentHandling.Skip })!;
        m_Talks = [.. In(read)];
        Dictionary<string, string> marks = (read["of"]?.AsArray() ?? [])
            .SelectMany(static line => ((string)line!).Split(' ')).Select(static mark => mark.Split(':'))
            .ToDictionary(static mark => mark[0], static mark => mark[1]);
        Dictionary<string, string> places = english.ToDictionary(static talk => talk.Place, static talk => talk.Hash);
        m_Of = m_Talks.DistinctBy(static talk => talk.Hash)
            .Select(talk => (talk.Hash, Of: marks.GetValueOrDefault(talk.Hash) ?? places.GetValueOrDefault(talk.Place)))
            .Where(static talk => talk.Of is not null).ToDictionary(static talk => talk.Hash, static talk => talk.Of!);
    }

    public static List<Talk> English => [.. In(SourceFile.Parse(EnglishFile))];

    public static IEnumerable<TranslatedTalks> All(IReadOnlyList<Talk> english) =>
        ContentFolder.Files(Folder, "*.json").Where(static file => file != EnglishFile)
            .Select(file => new TranslatedTalks(Path.GetFileNameWithoutExtension(file), ContentFolder.ReadText(file)!, english));

    public string Language { get; }

    /// <summary>English talks that have no translation here.</summary>
    public IEnumerable<Talk> Missing(IEnumerable<Talk> english) => english.Where(talk => !m_Of.ContainsValue(talk.Hash));

    /// <summary>Talks whose English original has changed since, or is gone.</summary>
    public IEnumerable<Talk> Old(IEnumerable<Talk> english)
    {
        HashSet<string> known = [.. english.Select(static talk => talk.Hash)];
        return m_Talks.Where(talk => !known.Contains(m_Of.GetValueOrDefault(talk.Hash, "")));
    }

    /// <summary>Only the marks are written anew; everything that translators have written stays as it is.</summary>
    public string Renewed()
    {
        IEnumerable<string> lines = m_Of.Select(static mark => $"{mark.Key}:{mark.Value}")
            .Chunk(MarksInLine).Select(static marks => $"    \"{string.Join(' ', marks)}\"");
        return $"{Marks().Replace(m_File, "").TrimEnd()},\n\n  // Which English talk each was made from; \"texts renew\" writes it.\n"
            + $"  \"of\": [\n{string.Join(",\n", lines)}\n  ]\n}}\n";
    }

    public void Renew() => SafeFile.Write(ContentFolder.Resolve($"{Folder}/{Language}.json")!, Renewed());

    static IEnumerable<Talk> In(JsonObject file)
    {
        IEnumerable<(string Name, JsonNode? Talks)> groups = [("newcomer", file["newcomer"]),
            .. (file["answers"]?.AsObject() ?? []).Select(static (answer, i) => ($"answer {i + 1}", answer.Value)),
            .. (file["common"]?.AsObject() ?? []).Select(static group => (group.Key, group.Value)), ("guild", file["guild"])];
        return groups.SelectMany(static group => (group.Talks?.AsArray()
            ?? []).Select((talk, i) => new Talk($"{group.Name}, {i + 1}", string.Join('\n', talk!.AsArray().Select(static line => (string)line!)))));
    }

    /// <summary>Matches from the comma before the marks to the end of the file; in a file without marks, its last bracket.</summary>
    [GeneratedRegex(@",\s*(//[^\n]*\n\s*)?""of"": \[[^\]]*\]\s*\}\s*$|\s*\}\s*$")]
    private static partial Regex Marks();
}
