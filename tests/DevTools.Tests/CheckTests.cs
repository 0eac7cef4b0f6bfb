using System.Text.Json;
using System.Text.Json.Nodes;
using Tyrmoria.Balance;

namespace Tyrmoria.DevTools.Tests;

public sealed class CheckTests : IDisposable
{
    /// <summary>Others go by the balance that is loaded.</summary>
    public void Dispose() => BalanceLoader.Load(BalanceSource.Expand());

    static List<string> Problems(Action<JsonObject>? change = null)
    {
        JsonObject balance = JsonNode.Parse(BalanceSource.ExpandText())!.AsObject();
        change?.Invoke(balance);
        return CheckCommand.Problems(JsonSerializer.SerializeToElement(balance), out _);
    }

    [Fact, Slow]
    public void Our_content_keeps_every_rule() => Assert.Empty(Problems());

    [Fact, Slow]
    public void Everything_that_is_wrong_is_found_in_one_run()
    {
        List<string> problems = Problems(balance =>
        {
            balance["units"]![0]!["projectile_id"] = "gone";
            balance["units"]![1]!["as"] = 0;
            balance["units"]!.AsArray().Single(static unit => (string?)unit!["id"] == "maren")!["abilities"] = new JsonArray();
            Ability("lucky_shot")["cooldown"] = new JsonArray(5);
            Ability("follow_me")["effects"]![1]!["impacts"]![0]!["duration"] = new JsonArray(9);
            balance["timers"]![0]!["cron"] = "every day";
            balance["lootboxes"]!.AsArray().Single(static chest => (string?)chest!["id"] == "iron_chest")!["crystals_min"] = 0;
            balance["materials"]!.AsArray().Single(static material => (string?)material!["id"] == "plain_scroll")!["sell_price"] = 2000;
            balance["avatars"]!.AsArray().Clear();
            balance["log_in_quests"]!.AsArray().RemoveAt(4);

            JsonNode Ability(string id) => balance["abilities"]!.AsArray().Single(ability => (string?)ability!["id"] == id)!;
        });
        Assert.Contains(problems, line => line.StartsWith("units/projectile_id of ") && line.EndsWith("no 'gone' in projectiles"));
        Assert.Contains(problems, line => line.EndsWith("an attack takes no time"));
        Assert.Contains(problems, line => line.StartsWith("units of 'maren': a hero without an ultimate"));
        Assert.Contains("abilities of 'follow_me': it lasts until after its next use, and that does nothing then", problems);
        Assert.Contains("texts/en.json: 'ability_lucky_shot_text' doesn't say that the ability then rests for 5 s", problems);
        Assert.Contains(problems, line => line.EndsWith("no schedule 'every day'"));
        Assert.Contains("lootboxes of 'iron_chest': 0 to 1 crystals is no promise", problems);
        Assert.Contains("server/markets.json: 'plain_scroll x1' of 'scrolls' costs 700 gold and can be turned into 2000", problems);
        Assert.Contains("avatars: nothing in it", problems);
        Assert.Contains("log_in_quests: cycle 0 has no day 5", problems);
    }

    [Fact]
    public void Another_language_keeps_places_and_markup()
    {
        Dictionary<string, string> english = new()
        {
            ["both"] = "{0} of <b>{1}</b>", ["lost"] = "Lost", ["later"] = "Later {0}", ["wrong"] = "<b>{0}</b> left"
        };
        Dictionary<string, string> german = new() { ["both"] = "<b>{1}</b>: {0}", ["later"] = "", ["wrong"] = "noch {O}", ["new"] = "Neu" };
        Assert.Equal(["de of 'wrong': has {O} in place of </b> <b> {0}; 'texts renew' leaves it to the translators"],
            LanguagesMatch.Compare("de", english, german));
    }

    [Fact]
    public void A_translation_remembers_which_English_text_it_was_made_from()
    {
        Dictionary<string, string> english = new() { ["a"] = "One", ["b"] = "Two {0}", ["c"] = "Three", ["d"] = "Four" };
        Translations german = new("de", """
            [
            {"key":"gone","value":"Weg"},
            {"key":"c","value":"Drei"},
            {"key":"b","value":"Zwei"},
            {"key":"a","value":"Eins","of":"000000"}
            ]
            """);
        Assert.Equal("a|b d", Behind(german));
        string renewed = german.Renewed(english);
        Assert.Equal(["a", "b", "c", "d"], Core.TextsFile.Parse(renewed, "de").Keys);
        Translations after = new("de", renewed);
        Assert.Equal("a|b d", Behind(after));
        english["c"] = "Third";
        Assert.Equal("a c|b d", Behind(after));

        string Behind(Translations language) => $"{string.Join(' ', language.Old(english))}|{string.Join(' ', language.Missing(english))}";
    }

    [Fact]
    public void A_translated_talk_remembers_which_English_one_it_was_made_from()
    {
        TranslatedTalks.Talk one = new("guild, 1", "1: One."), two = new("guild, 2", "2: Two."), three = new("guild, 3", "3: Three.");
        string file = new TranslatedTalks("de", Guild("1: Eins.", "2: Zwei."), [one, two]).Renewed();
        Assert.Equal("|", Behind(file, one, two));
        Assert.Equal(file, new TranslatedTalks("de", file, [one, two]).Renewed());

        // Another stands before them, and the second says something else.
        TranslatedTalks.Talk[] english = [three with { Place = "guild, 1" }, one with { Place = "guild, 2" }, new("guild, 3", "2: Second.")];
        Assert.Equal("3: Three.+2: Second.|2: Zwei.", Behind(file, english));
        file = file.Replace("[\"1: Eins.\"]", "[\"3: Drei.\"], [\"1: Eins.\"]").Replace("Zwei", "Zweitens");
        Assert.Equal("|", Behind(file, english));

        static string Guild(params string[] talks) => $"{{\n  \"guild\": [{string.Join(", ", talks.Select(static talk => $"[\"{talk}\"]"))}]\n}}\n";

        static string Behind(string file, params TranslatedTalks.Talk[] english)
        {
            TranslatedTalks german = new("de", file, english);
            return $"{string.Join('+', german.Missing(english).Select(static talk => talk.Text))}|"
                + $"{string.Join('+', german.Old(english).Select(static talk => talk.Text))}";
        }
    }

    [Fact]
    public void A_text_that_would_hide_another_one_is_found() =>
        Assert.Equal(["btn_ok"], TextFiles.Doubles("""[{"key":"btn_ok","value":"OK"},{"key":"btn_no","value":"No"},{"key":"btn_ok","value":"Fine"}]"""));

    [Fact]
    public void A_balance_that_cannot_be_read_still_has_its_references_checked()
    {
        List<string> problems = Problems(balance =>
        {
            balance.Remove("spawns");
            balance["units"]![0]!["attack_modifier"] = "gone";
        });
        Assert.Contains("Balance 'spawns': the table is missing or no array", problems);
        Assert.Contains(problems, line => line.EndsWith("no 'gone' in attack_modifiers"));
    }
}
