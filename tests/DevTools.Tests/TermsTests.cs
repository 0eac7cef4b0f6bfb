using System.Text.RegularExpressions;
using Tyrmoria.Core;

namespace Tyrmoria.DevTools.Tests;

public partial class TermsTests
{
    [GeneratedRegex(""""(?:Localization|Texts)\.(?:Get|Format|TryGet)\("([^"]+)"[,)]"""")]
    private static partial Regex NamedTerm();

    [Fact]
    public void Every_text_that_code_names_is_written_in_English()
    {
        Dictionary<string, string> texts = TextsFile.Parse(ContentFolder.ReadText("texts/en.json"), "en");
        string sources = Path.Combine(ArrowsTests.Root, "src");
        string[] missing = [.. Directory.EnumerateFiles(sources, "*.cs", SearchOption.AllDirectories)
            .SelectMany(file => NamedTerm().Matches(File.ReadAllText(file)).Select(match => $"{match.Groups[1].Value} in {Path.GetFileName(file)}"))
            .Where(named => !texts.ContainsKey(named.Split(' ')[0])).Distinct().Order()];
        Assert.Empty(missing);
    }
}
