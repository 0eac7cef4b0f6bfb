using System.Text.Json;
using System.Text.RegularExpressions;
using Tyrmoria.Core;

namespace Tyrmoria.Balance.Tests;

public partial class AbilityTextTests
{
    /// <summary>One impact of each kind that texts speak of, in two effects.</summary>
    const string Record = """
        {
          "id": "tested", "cooldown": [10, 9.5], "mult_power": [], "activation": { "type": 5, "chance": [0.1, 0.15] },
          "effects": [
            { "radius": [2], "angle": [], "width": [], "height": [], "max_objects": [1, 3],
              "target": { "condition_value": [0.25] }, "object": { "condition_value": [] },
              "impacts": [
                { "type": 2, "value": [10, 20, 24.5], "attribute": 1, "effect": 0 },
                { "type": 7, "duration": [5, 4] },
                { "type": 4, "value": [0.2, 0.25], "duration": [3], "stacks": [1, 2] },
                { "type": 22, "value": [0.5], "duration": [3] },
                { "type": 3, "value": [2], "duration": [3.7], "stacks": [1], "attribute": 1, "effect": 0 } ] },
            { "radius": [], "angle": [], "width": [], "height": [], "max_objects": [],
              "target": { "condition_value": [] }, "object": { "condition_value": [] },
              "impacts": [
                { "type": 6, "unit_id": "knight", "level": 0, "value": [1], "duration": [8], "offset_x": [], "offset_z": [] },
                { "type": 6, "unit_id": "nobody", "level": 1, "value": [1], "duration": [8], "offset_x": [], "offset_z": [] },
                { "type": 13, "ability_id": "bash", "base_level": [2], "duration": [6] } ] }
          ]
        }
        """;

    sealed class Hero : IAbilityOwner
    {
        public int Level => 12;
        public float GetCalculatedAttribute(AttributeType attribute) => attribute == AttributeType.Atk ? 7.3f : 0;
        public float CalculateAttackDamage() => 300;
    }

    public AbilityTextTests() => SmallBalance.Load();

    [GeneratedRegex("""<font="[^"]*" material="[^"]* - (Yellow|Green) Outline">(.*?)</font>""")]
    private static partial Regex Coloured();

    /// <summary>With [yellow] and <green> numbers in place of the markup.</summary>
    static string Parse(string text, int level, bool showDiff = true, IAbilityOwner? hero = null)
    {
        AbilityData data = new();
        data.Init(JsonDocument.Parse(Record).RootElement);
        string parsed = AbilityTextParser.ParseText(text, new AbilityInfo(data, level), hero, showDiff);
        return Coloured().Replace(parsed, match => match.Groups[1].Value == "Green" ? $"<{match.Groups[2].Value}>" : $"[{match.Groups[2].Value}]");
    }

    [Theory]
    [InlineData("No numbers", "No numbers")]
    [InlineData("Deals {effect1.impact1.value} damage", "Deals <20 (+10)> damage")]
    [InlineData("{%chance}", "<15% (+5%)>")]
    [InlineData("{cooldown} s", "<9.5 (-0.5)> s")]
    [InlineData("{effect1.impact2.duration}", "<4 (-1)>")]
    [InlineData("{%effect1.impact3.value}, {effect1.impact3.stacks} times, {effect1.impact3.duration} s", "<25% (+5%)>, <2 (+1)> times, [3] s")]
    [InlineData("{effect1.radius} {effect1.max_objects} {%effect1.target.condition_val}", "[2] <3 (+2)> [25%]")]
    [InlineData("{effect2.impact1.base_level} {effect2.impact2.base_level}", "<2 (+1)> [1]")]
    [InlineData("{effect2.impact1.unit} {effect2.impact3.duration} {effect2.impact3.ability.effect1.radius}", "knight_name [6] [3]")]
    public void Places_become_the_numbers_of_the_level_and_its_change(string text, string expected) => Assert.Equal(expected, Parse(text, level: 2));

    [Fact]
    public void A_small_change_of_a_larger_value_has_no_empty_digit() => Assert.Equal("<24.5 (+4.5)>", Parse("{effect1.impact1.value}", level: 3));

    [Fact]
    public void A_burn_of_four_ticks_lasts_four_seconds_for_its_reader() =>
        Assert.Equal("[2] a second for [4] s", Parse("{effect1.impact5.value} a second for {effect1.impact5.duration} s", level: 1));

    [Theory]
    [InlineData("{mult_power}")]
    [InlineData("{effect3.radius}")]
    [InlineData("{effect1.impact9.value}")]
    [InlineData("{effect1.impact1.stacks}")]
    [InlineData("{effect2.impact2.unit}")]
    [InlineData("{effect1}")]
    [InlineData("{}")]
    [InlineData("{max}")]
    public void A_place_without_meaning_stays_and_the_next_ones_are_filled(string place) =>
        Assert.Equal($"{place}, [0.1]", Parse(place + ", {chance}", level: 1));

    [Fact]
    public void Braces_that_are_no_place_stay_as_they_are() => Assert.Equal("a } b {chance} {", Parse("a } b {chance} {", 1));

    [Fact]
    public void A_heros_own_numbers_count()
    {
        Assert.Equal("[146] [150] [12]", Parse("{effect1.impact1.value} {effect1.impact4.value} {effect2.impact2.base_level}", 2, showDiff: false, new Hero()));
        Assert.Equal("[20]", Parse("{effect1.impact1.value}", 2, showDiff: false));
        // A share of an attack is one for everybody.
        Assert.Equal("[2000%] [50%]", Parse("{%effect1.impact1.value} {%effect1.impact4.value}", 2, showDiff: false, new Hero()));
    }

    [Fact]
    public void No_ability_of_the_game_shows_a_place_instead_of_a_number()
    {
        BalanceLoader.Load(BalanceSource.Expand());
        List<string> raw = [];
        int numbers = 0;
        foreach (AbilityData data in AbilitiesDataStorage.Instance.Records)
            foreach (int level in (int[])[1, 2, 10])
            {
                AbilityInfo ability = new(data, level);
                string text = AbilityTextParser.ParseDescription(ability, new Hero(), true) + AbilityTextParser.ParseLevelDescription(ability, null, true);
                numbers += Coloured().Count(text);
                if (text.Contains('{')) raw.Add($"{data.Id} at level {level}: {text}");
            }
        Assert.Equal([], raw);
        Assert.True(numbers > AbilitiesDataStorage.Instance.Records.Count);
    }
}
