/*
 * Checks what the academy takes and gives: ranks paid with other heroes, abilities paid with
 * scrolls or a twin, and armies that change meanwhile. The base class gets a scripted reply for
 * the actions used here. A test changes Player, calls Answer to let the replies through, and then
 * compares Player's state and the action names from Sent. What is asserted before Answer has
 * happened without the server, and what is asserted after it may depend on the reply.
 */
using System.Text.Json.Nodes;
using Tyrmoria.Balance;

namespace Tyrmoria.Client.Tests;

/// <summary>
/// The ability replies are cloned when a request comes in, so a test can set s_Reply after
/// construction, and the shared object never gets a parent, which a JSON node may have only once.
/// </summary>
public class AcademyTests() : PlayerTest(
    ("UNIT.FUSE", static _ => []), ("ARMY.UPDATE", static _ => []), ("ABILITY.LEVELUP", static _ => s_Reply.DeepClone().AsObject()),
    ("UNIT.ABILITY.FUSE", static _ => s_Reply.DeepClone().AsObject()))
{
    /// <summary>
    /// Static, because the lambdas handed to the base constructor cannot reach the instance. It has
    /// to be set before the request is answered.
    /// </summary>
    static JsonObject s_Reply = [];

    static UnitInfo Hero(string id) => Player.GetHero(id)!;

    static void EnterWithTwins() => Enter(static told =>
    {
        // Three heroes of rank 3 who can be given, and one of rank 1 who is too low for it.
        foreach ((string id, string unit, int rank) in ((string, string, int)[])[("twin", "maren", 3),
            ("osric-2", "osric", 3), ("adela-2", "adela", 3), ("untried", "borrik", 1)])
            told["units"]!.AsArray().Add((JsonNode)new JsonObject { ["id"] = id, ["reference_id"] = unit, ["level"] = 3, ["rank"] = rank });
    });

    [Fact]
    public void Others_are_given_for_a_rank_only_when_all_of_them_fit()
    {
        EnterWithTwins();
        UnitInfo hero = Hero("hero-maren");
        // Up to the fifth rank whoever is given needs none of his own.
        hero.UpRank();
        UnitInfo[] given = [Hero("twin"), Hero("osric-2"), Hero("adela-2")];
        // The helpers would do, but the hero has not reached the highest level of his rank;
        // setting that level in the next step is what makes him ready.
        Assert.Equal((false, false), (HeroRanks.TryRaise(hero, given), HeroRanks.IsReady(hero)));
        hero.SetLevel(GameData.Instance.Global.GetUnitMaxLevel(hero.Rank));
        Assert.True(HeroRanks.IsReady(hero));
        // One helper of too low a rank spoils the whole offer, and so does one too few. Neither
        // attempt may use anybody up, since the same three are given again below.
        Assert.False(HeroRanks.TryRaise(hero, [given[0], Hero("untried"), given[2]]));
        Assert.False(HeroRanks.TryRaise(hero, given[..2]));
        Assert.True(HeroRanks.TryRaise(hero, given));
        Assert.False(HeroRanks.IsReady(hero));
        // Looked at before Answer: the new rank and the loss of the helpers do not wait for the
        // server.
        Assert.Equal((6, null, null, null), (hero.Rank, Player.GetHero("twin"), Player.GetHero("osric-2"), Player.GetHero("adela-2")));
        Answer();
        Assert.Equal(["UNIT.FUSE"], Sent());
    }

    /// <summary>The ninth rank takes one of his own kind, two of his race who have exactly the fourth rank, and anybody of the third.</summary>
    [Theory]
    [InlineData("maren", 1, 2)]
    [InlineData("osric", 3, 2)]
    [InlineData("osric", 1, null)]
    [InlineData("osric", 5, null)]
    public void An_echo_brings_a_rank_nearer_only_where_a_place_was_waiting_for_him(string kind, int rank, int? helpers)
    {
        // Leaves four heroes, so that nobody else can fill a place: the one of rank 8 who wants
        // the ninth, osric of rank 10, "earlier" and the newcomer.
        Enter(told =>
        {
            JsonArray heroes = told["units"]!.AsArray();
            // Goes through a copy, because heroes are removed from the array on the way.
            foreach (JsonNode hero in heroes.OfType<JsonNode>().ToArray())
                if ((string?)hero["id"] is "hero-maren" or "hero-osric") hero["rank"] = (string?)hero["id"] == "hero-maren" ? 8 : 10;
                else heroes.Remove(hero);
            heroes.Add((JsonNode)new JsonObject { ["id"] = "earlier", ["reference_id"] = "maren", ["level"] = 1, ["rank"] = 4 });
            heroes.Add((JsonNode)new JsonObject { ["id"] = "newcomer", ["reference_id"] = kind, ["level"] = 1, ["rank"] = rank });
        });
        // Null means that the newcomer fills no place. Osric of rank 1 is too low, and with rank 5
        // he has neither exactly the fourth rank nor the third.
        Assert.Equal(helpers, HeroRanks.FindNearest([Hero("newcomer")])?.Helpers);
    }

    /// <summary>What has grown is in the reply; what it cost is taken with it, and nothing before.</summary>
    [Theory]
    [InlineData(1, 4, "plain_scroll")]
    [InlineData(4, 9, "golden_scroll")]
    [InlineData(2, 5, "twin")]
    public void The_server_says_which_ability_has_grown(int type, int level, string by)
    {
        EnterWithTwins();
        UnitInfo hero = Hero("hero-maren");
        if (by != "twin") Player.Inventory.AddMaterial(by, 2);
        // The name is tried as a hero's id first and as a material's after that, so one test
        // serves both ways of paying.
        IAbilityUpgradeResource resource = (IAbilityUpgradeResource?)Player.GetHero(by) ?? Player.Inventory.GetMaterial(by)!;
        (int gold, int scrolls, int attack) = (Player.Gold, Player.Inventory.GetMaterialsAmount(by), hero.AttackLevel);
        s_Reply = new() { ["type"] = type, ["level"] = level };
        int grown = -1;
        Assert.True(AbilityTraining.TryRaise(hero, resource, told => grown = told));
        Assert.Equal((gold, scrolls), (Player.Gold, Player.Inventory.GetMaterialsAmount(by)));
        Answer();
        // A scroll's count falls by one. For the twin it is 0 before and must stay 0, hence the
        // Max; there the hero himself disappears, while a scroll leaves him in place.
        Assert.Equal((type, gold - AbilityTraining.PriceOf(resource), Math.Max(0, scrolls - 1), by == "twin"),
            (grown, Player.Gold, Player.Inventory.GetMaterialsAmount(by), Player.GetHero("twin") is null));
        // The base attack grows by one, whatever level the reply tells.
        if (type == Constants.BaseAttackType) Assert.Equal(attack + 1, hero.AttackLevel);
        else Assert.Equal(level, hero.GetAbility((AbilityType)type)!.m_Level);
    }

    [Fact]
    public void A_hero_leaves_his_armies_but_never_as_the_last_one()
    {
        UnitInfo[] army = [.. Player.GetArmyUnitsList(PlayerArmyType.Default)];
        // The first hero is left out, so that he ends up as the last one in an army.
        foreach (UnitInfo hero in army[1..])
        {
            // Being the last may be true of a smaller army, so the claim is made just while the
            // defence still has more than one hero.
            Assert.False(Player.IsLastInAnyArmy(hero) && Player.GetArmy(PlayerArmyType.Defense)!.CountUnits() > 1);
            Player.TakeOutOfArmies(hero);
            Assert.False(Player.IsHeroInAnyArmy(hero));
        }
        Assert.True(Player.IsLastInAnyArmy(army[0]));
        Answer();
        Assert.All(Sent(), static action => Assert.Equal("ARMY.UPDATE", action));
    }

    [Fact]
    public void An_army_that_changes_while_it_is_sent_is_sent_again()
    {
        PlayerArmyInfo army = Player.GetArmy(PlayerArmyType.Default)!;
        string hero = army.m_Squads[0].m_Hero.m_DbId!;
        int saved = 0;
        army.ChangeSquadIndex(hero, 7);
        army.Save(() => saved++);
        // Moved again before the first reply, so what was sent is already out of date. Hence two
        // updates, but one call of the callback, and no change left over.
        army.ChangeSquadIndex(hero, 8);
        Answer();
        Assert.Equal((2, 1, false), (Sent().Count(static action => action == "ARMY.UPDATE"), saved, army.IsChanged));
    }

    /// <summary>
    /// The power report goes out beside the player's own actions and would upset the exact lists
    /// and counts.
    /// </summary>
    IEnumerable<string> Sent() => Line.Sent.Where(static action => action != "HEROES.POWER.POST");
}
