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

    /// <summary>Who opens the field to change it would find its last digit gone.</summary>
    [Fact]
    public void The_first_name_of_a_player_fits_its_field_in_every_language()
    {
        foreach (string file in Directory.EnumerateFiles(Path.Combine(ContentFolder.Root, "texts"), "*.json"))
        {
            string name = TextsFile.Parse(File.ReadAllText(file), file)
                .GetValueOrDefault("new_player_name", "").Replace("{0}", "100001", StringComparison.Ordinal);
            Assert.True(name.Length is > 6 and <= Constants.PlayerNameCharactersLimit, $"{Path.GetFileName(file)}: '{name}'");
        }
    }
}
