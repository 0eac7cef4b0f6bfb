using System.Text.RegularExpressions;

namespace Tyrmoria.Battle.Tests;

/// <summary>Who reads what an ability does reads the numbers that its designer wrote, whatever the battle needs behind them.</summary>
public sealed partial class ImpactTextTests
{
    public static TheoryData<string> All() => [.. EveryImpact.Sentences];

    [Theory, MemberData(nameof(All))]
    public void A_player_reads_the_numbers_that_the_designer_wrote(string impact)
    {
        ArenaRecords.Load();
        bool hasSeconds = Seconds().IsMatch(impact);
        string text = Number().Replace(impact, number => (number.Groups["unit"].Value, IsAmount: hasSeconds && number.Value.StartsWith('x')) switch
        {
            // How many are called: texts have their own words for that.
            (_, IsAmount: true) => number.Value,
            ("%", _) => "{%effect1.impact1.value}",
            ("s", _) => "{effect1.impact1.duration}s",
            (")", _) => "({effect1.impact1.stacks})",
            _ when number.Value.StartsWith('x') => "x{effect1.impact1.duration}",
            _ => "{effect1.impact1.value}"
        });
        string read = AbilityTextParser.ParseText(text, new AbilityInfo(ArenaRecords.Ability($"taken 99 → foe: {impact}"), 1), null, showDiff: false);
        Assert.Equal(impact, Markup().Replace(read, ""));
    }

    [GeneratedRegex(@"[x(]?[\d.]+(?<unit>[%s)]?)")] private static partial Regex Number();
    [GeneratedRegex(@"\ds\b")] private static partial Regex Seconds();
    [GeneratedRegex("<[^>]*>")] private static partial Regex Markup();
}
