using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.Balance.Tests;

public class StorageTests
{
    [Fact]
    public void All_tables_are_read_and_a_second_balance_replaces_the_first()
    {
        SmallBalance.Load();
        Assert.Equal(46, BalanceTables.InOrder.Count);
        Assert.Equal(["knight", "archer", "wolf", "ogre"], UnitsDataStorage.Instance.GetData().Select(unit => unit.Id));
        UnitData old = UnitsDataStorage.Instance.GetById("knight")!;

        SmallBalance.Load(document =>
        {
            document["units"]!.AsArray().RemoveAt(1);
            document.Record("units", "knight")["hp"] = 1;
        });
        Assert.Equal(["knight", "wolf", "ogre"], UnitsDataStorage.Instance.GetData().Select(unit => unit.Id));
        Assert.Equal((1000, 1), (old.Hp, UnitsDataStorage.Instance.GetById("knight")!.Hp));
        Assert.Empty(UnitsDataStorage.Instance.Heroes[UnitRace.Elf]);
        Assert.Equal(1, UnitsDataStorage.Instance.HeroesTotalAmount);
    }

    [Fact]
    public void Looking_up_never_fails()
    {
        SmallBalance.Load();
        Assert.Null(UnitsDataStorage.Instance.GetById(null));
        Assert.Null(UnitsDataStorage.Instance.GetById("Knight"));
        Assert.False(UnitsDataStorage.Instance.HasData(""));
        Assert.Null(ReferralsRewardsDataStorage.Instance.GetById("any"));

        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 100; i++) UnitsDataStorage.Instance.GetById("ogre");
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    public static TheoryData<string, Action<JsonObject>, string> Broken => new()
    {
        { "a missing table", document => document.Remove("spawns"), "Balance 'spawns': the table is missing or no array" },
        {
            "an id twice", document => document.Record("units", "ogre")["id"] = "wolf",
            "Balance 'units', record 'wolf': the id stands there twice"
        },
        { "no id", document => document.Record("units", "ogre").Remove("id"), "Balance 'units', record 'row 3': 'id' is missing" },
        { "no record", document => document["sounds"] = new JsonArray(5), "Balance 'sounds', record 'row 0': not an object" },
        {
            "a missing number", document => document.Record("units", "ogre").Remove("hp"),
            "Balance 'units', record 'ogre': 'hp' is missing"
        },
        {
            "a word for a number", document => document.Record("units", "ogre")["hp"] = "lots",
            "Balance 'units', record 'ogre': 'hp' should be a number, not lots"
        },
        {
            "a word in a list of numbers", document => document.Record("abilities", "bash")["cooldown"]![0] = "soon",
            "Balance 'abilities', record 'bash': 'cooldown'[0]: should be a number, not soon"
        },
        {
            "a fault deep inside", document => document.Record("abilities", "bash")["effects"]![0]!["impacts"]![2]!.AsObject().Remove("duration"),
            "Balance 'abilities', record 'bash': 'effects'[0]: 'impacts'[2]: 'duration' is missing"
        },
        {
            "a mission in no episode", document => document.Record("missions", "m1")["episode_id"] = "gone",
            "Balance 'missions', record 'm1': 'episode_id' names no episode: 'gone'"
        },
        {
            "a loot of nothing", document => document.Record("loots", "dusts")["materials"]![0]!["material_id"] = "gone",
            "Balance 'loots', record 'dusts': 'material_id' names no material: 'gone'"
        },
        {
            "a help page twice", document => document.Record("helpers", "h2")["page"] = 1,
            "Balance 'helpers', record 'h2': page 1 of Market stands there twice"
        },
        {
            "a missing section", document => document["config"]!.AsObject().Remove("battle"),
            "Balance 'config', record 'battle': the section is missing or no object"
        },
        {
            "a missing setting", document => document["config"]!["base"]!["the_tower"]!.AsObject().Remove("reset_on_timer"),
            "Balance 'config', record 'the_tower': 'reset_on_timer' is missing"
        },
        {
            "a rule for no race", document => document["fuse_units"]![0]!["race"] = 5,
            "Balance 'fuse_units', record 'row 0': 'race' names no race: 5"
        },
        {
            "a rank that takes more heroes than there are places", document => document["fuse_units"]![0]!["feed_amount_1"] = 7,
            "Balance 'fuse_units', record 'row 0': A rank may take at most 6 heroes"
        },
        {
            "a rule for no rank", document => document["hero_decomposition"]![0]!["rank"] = 4,
            "Balance 'hero_decomposition', record 'row 0': 'rank' must lie between 1 and 3"
        },
    };

    [Theory, MemberData(nameof(Broken), DisableDiscoveryEnumeration = true)]
    public void A_broken_balance_says_where(string what, Action<JsonObject> breakIt, string message)
    {
        BalanceException exception = Assert.Throws<BalanceException>(() => SmallBalance.Load(breakIt));
        Assert.True(message == exception.Message, $"{what}: {exception.Message}");
        SmallBalance.Load();
    }
}
