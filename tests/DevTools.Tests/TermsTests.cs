/*
 * Holds the texts that players read against the places that rely on them: keys in the code, the
 * page about the world, the field for a player's name and the hints about missing materials. Text
 * files are read into dictionaries from key to text. The last test works on the balance instead
 * and has to load it before it asks any storage.
 */
using System.Text.RegularExpressions;
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;

namespace Tyrmoria.DevTools.Tests;

public partial class TermsTests
{
    /// <summary>
    /// Finds a key only where it is a plain literal and the whole first argument, as in
    /// Localization.Get("source_missions"). Keys that are put together while the game runs aren't
    /// checked.
    /// </summary>
    [GeneratedRegex(""""(?:Localization|Texts)\.(?:Get|Format|TryGet)\("([^"]+)"[,)]"""")]
    private static partial Regex NamedTerm();

    [Fact]
    public void Every_text_that_code_names_is_written_in_English()
    {
        Dictionary<string, string> texts = TextsFile.Read(TextsFile.English);
        string sources = Path.Combine(ArrowsTests.Root, "src");
        // Each find is written as "key in File.cs", and the part before the first space is the key
        // again. Keys must therefore contain no spaces.
        string[] missing = [.. Directory.EnumerateFiles(sources, "*.cs", SearchOption.AllDirectories)
            .SelectMany(file => NamedTerm().Matches(File.ReadAllText(file)).Select(match => $"{match.Groups[1].Value} in {Path.GetFileName(file)}"))
            .Where(named => !texts.ContainsKey(named.Split(' ')[0])).Distinct().Order()];
        Assert.Empty(missing);
    }

    /// <summary>It quotes names of heroes, enemies and missions, and who a hero is: "| wil, Wil | Counts everything …", "| 4 | Wet Boots |".</summary>
    [Fact]
    public void The_page_about_the_world_says_what_players_read()
    {
        Dictionary<string, string> texts = TextsFile.Read(TextsFile.English);
        List<(string? Text, string OnPage)> quotes = [];
        bool saysWho = false;
        string page = Path.Combine(ArrowsTests.Root, "docs", "world.md");
        foreach (string row in File.ReadLines(page).Where(static line => line.StartsWith("| ", StringComparison.Ordinal)))
        {
            // "| wil, Wil | Counts everything …" gives the cells "wil, Wil" and "Counts everything
            // …". The last cell of a row keeps its closing bar, so a quoted text needs another
            // cell behind it.
            string[] cells = row[2..].Split(" | ");
            string[] unit = cells[0].Split(", ");
            // A heading row decides for the rows below it, until the next heading that starts with
            // "key".
            if (unit[0] == "key") saysWho = cells[1] == "who";
            // A mission without a text is noted with null, which equals nothing on the page, so
            // the test fails. A unit without a text is just skipped below.
            if (int.TryParse(cells[0], out int mission)) quotes.Add((texts.GetValueOrDefault($"episode_{mission}_name"), cells[1]));
            if (!texts.TryGetValue($"unit_{unit[0]}", out string? name)) continue;
            quotes.Add((name, unit[^1]));
            if (saysWho) quotes.Add((texts[$"unit_{unit[0]}_text"], cells[1]));
        }
        // If the page's tables changed their form, no row might be recognised, and the comparison
        // would pass on nothing.
        Assert.NotEmpty(quotes);
        Assert.DoesNotContain(quotes, static quote => quote.Text != quote.OnPage);
    }

    /// <summary>Who opens the field to change it would find its last digit gone.</summary>
    [Fact]
    public void The_first_name_of_a_player_fits_its_field_in_every_language()
    {
        foreach (string file in TextsFile.Shipped)
        {
            Dictionary<string, string> texts = TextsFile.Read(file);
            foreach (string who in texts["new_player_names"].Split(", ").Append("100001"))
            {
                string name = texts["new_player_name"].Replace("{0}", who, StringComparison.Ordinal);
                // The first half catches a translation that has lost its {0}, the second a name
                // that the game wouldn't accept.
                Assert.True(name.Contains(who) && ShownNames.IsForPlayer(name), $"{file}: '{name}'");
            }
        }
    }

    /// <summary>Whoever can't pay at a market or at the smith is told what brings more of it.</summary>
    [Fact]
    public void Nobody_is_sent_to_missions_for_what_they_never_bring()
    {
        BalanceLoader.Load(BalanceSource.Expand());
        HashSet<string> found = [.. MissionsDataStorage.Instance.Records
            .SelectMany(static mission => mission.GetLootboxData(MissionDifficulty.Normal))
            .Select(static chest => chest.m_Id).Distinct().SelectMany(static id => Contents.Of(LootboxesDataStorage.Instance.GetById(id)!))
            .Select(static content => content.Thing)];
        // What the market and the smith take as payment. OfType drops the prices that have no
        // money.
        string[] moneys = [.. new PriceList().Things.Select(static thing => thing.Money),
            .. EquipmentRerollConfig.Instance.m_EquipmentRerollDatas.Select(static price => price.Price.Money?.Id).OfType<string>()];
        // The hint is matched by the same localized words that players read, not by an id.
        string[] sentToMissions = [.. moneys.Distinct().Where(static money => MissingMaterial.Words(money).Contains(Localization.Get("source_missions")))];
        Assert.NotEmpty(sentToMissions);
        Assert.DoesNotContain(sentToMissions, money => !found.Contains(money));
    }
}
