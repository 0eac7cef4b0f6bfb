/*
 * Checks the Portal's two events, the garden with its field of slabs and the pot with its dishes,
 * by playing them through a client against a local server. Info reads an event's state, Do
 * performs one action in it, and Refusal turns an answer into its error code, with 0 for success.
 * The tests of the events first repair the portal and then advance the clock into the run they
 * need. Where play would take too long, Ask reaches into the player's state on the server to set
 * or read it directly. The last test opens a loot box without going through an event.
 */
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer.Tests;

/// <summary>What the Portal keeps in its books. The first garden opens on 2026-01-08 at 8, three days after these tests begin.</summary>
public class EventTests
{
    const string Garden = "the_buried_garden", Pot = "the_big_pot";

    /// <summary>
    /// An answer without an "event" makes this throw, so a refused request fails the test at once.
    /// </summary>
    static async Task<JsonObject> Info(TestClient client, string id) =>
        (await client.Act("EVENTS.INFO", new() { ["ref_id"] = id, ["type"] = id == Garden ? 2 : 1 }))["event"]!.AsObject();

    /// <summary>
    /// The args node becomes part of the request, and a JSON node can have only one parent. A
    /// caller that wants to send the same arguments twice must pass a copy.
    /// </summary>
    static Task<JsonObject> Do(TestClient client, string id, string kind, JsonObject? args = null) =>
        client.Act("EVENTS.ACT", new() { ["ref_id"] = id, ["type"] = id == Garden ? 2 : 1, ["kind"] = kind, ["args"] = args ?? [] });

    static async Task<int> Refusal(Task<JsonObject> act) => (int?)(await act)["code"] ?? 0;

    [Fact]
    public async Task Events_take_turns_and_only_the_open_one_can_be_played()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        client.Ask(static context => context.Player.Castle.Repaired.Add("portal"));
        // Takes the field values in the order the server wrote them, so the expected arrays below
        // depend on that order and on all values being strings.
        async Task<string[]> Times(int at) =>
            (await client.Act("EVENTS.CURRENT"))["events"]![at]!.AsObject().Select(static field => (string)field.Value!).ToArray();

        // The last three values are the run's start, its end and the next opening. Before the run
        // begins, the next opening is its own start.
        Assert.Equal(["FieldOfDreams", Garden, "2026-01-08T08:00:00.000Z", "2026-01-12T08:00:00.000Z", "2026-01-08T08:00:00.000Z"], await Times(0));
        Assert.Equal(ErrorCode.EventNotOn, await Refusal(Do(client, Garden, "use_hammer", new() { ["slotI"] = 0 })));
        Assert.Equal(ErrorCode.EventUnknown, await Refusal(Do(client, "a_fair", "use_hammer")));

        // Four days lead into the garden's run, so the next opening moves on to the 22nd, fourteen
        // days after this one.
        server.Clock.Advance(TimeSpan.FromDays(4));
        Assert.Equal(["FieldOfDreams", Garden, "2026-01-08T08:00:00.000Z", "2026-01-12T08:00:00.000Z", "2026-01-22T08:00:00.000Z"], await Times(0));
        Assert.Equal(0, await Refusal(Do(client, Garden, "get_free_hammer")));
        Assert.Equal(ErrorCode.EventNotOn, await Refusal(Do(client, Pot, "get_free_reagent")));
    }

    [Fact]
    public async Task A_field_gives_each_prize_once_and_a_new_run_lays_a_new_one()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        client.Ask(static context => context.Player.Castle.Repaired.Add("portal"));
        server.Clock.Advance(TimeSpan.FromDays(4));
        JsonObject first = await Info(client, Garden);
        Assert.Equal((3, 0), ((int)first["hammers"]!, first["slots"]!.AsArray().Count));
        // The field is still untouched, and it can't be swapped for a new one; once all slabs are
        // open, the same request succeeds.
        Assert.Equal(ServerErrorCode.SeqDesync, await Refusal(Do(client, Garden, "refresh_field")));

        // One hammer for each of the 15 slabs and one to spare, so that the refusal after the loop
        // is due to the slab being open already and not to a lack of hammers.
        client.Ask(static context => context.Player.Garden.Hammers = 16);
        List<string> found = [];
        for (int slab = 0; slab < 15; slab++)
        {
            int crystals = client.Ask(static context => context.Player.Purse.Crystals);
            JsonObject result = (await Do(client, Garden, "use_hammer", new() { ["slotI"] = slab }))["result"]!.AsObject();
            found.Add(result["slot"]!.ToJsonString());
            Assert.Equal((int)result["slot"]!["crystals"]!, (int)result["reward"]!["crystals"]!);
            // The purse must grow by just what the slab showed, so a prize paid twice or not at
            // all is caught here.
            Assert.Equal(crystals + (int)result["slot"]!["crystals"]!, client.Ask(static context => context.Player.Purse.Crystals));
        }
        Assert.Equal(ServerErrorCode.SeqDesync, await Refusal(Do(client, Garden, "use_hammer", new() { ["slotI"] = 3 })));
        // Slabs are compared by their whole JSON text: 15 different prizes, and the announced top
        // prize exactly once among them.
        Assert.Equal((15, 1), (found.Distinct().Count(), found.Count(slab => slab == first["topReward"]!.ToJsonString())));

        // Another field has another top prize. Whoever hasn't found it goes on there in the next run, and what was left of the hammers stays, with the one
        // that was earned and not claimed.
        string top = (await Do(client, Garden, "refresh_field"))["result"]!["topReward"]!.ToJsonString();
        Assert.NotEqual(first["topReward"]!.ToJsonString(), top);
        // Finds the slab with the top prize, or the first one without it. It looks at the server's
        // own state, since a client isn't told what lies under closed slabs.
        int Slab(bool isBest) => client.Ask(context => context.Player.Garden.Slabs.FindIndex(slab => (slab == context.Player.Garden.Top) == isBest));
        await Do(client, Garden, "use_hammer", new() { ["slotI"] = Slab(isBest: false) });
        // The spare hammer went into the slab before, so this one is refused for want of a hammer
        // and the top prize stays hidden.
        Assert.Equal(ServerErrorCode.SeqDesync, await Refusal(Do(client, Garden, "use_hammer", new() { ["slotI"] = Slab(isBest: true) })));
        // Two hammers in hand and a quest that is fulfilled but not claimed.
        client.Ask(static context => (context.Player.Garden.Hammers, context.Player.Garden.Steps) = (2, context.Player.Garden.Quest.GoalValue));
        async Task<(int, int, int)> NextRun()
        {
            // Runs begin fourteen days apart, so this step always lands at the same point of the
            // following run.
            server.Clock.Advance(TimeSpan.FromDays(14));
            JsonObject next = await Info(client, Garden);
            return ((int)next["hammers"]!, next["slots"]!.AsArray().Count, (int)next["hammerQuest"]!["x"]!);
        }
        // Two hammers left, one from the unclaimed quest and three for the new run make six. The
        // one open slab is still there because the top prize wasn't found, and the quest starts
        // again from 0.
        Assert.Equal((6, 1, 0), await NextRun());
        await Do(client, Garden, "use_hammer", new() { ["slotI"] = Slab(isBest: true) });
        // Six less the one just used, plus three, make eight. With the top prize found, the new
        // run lays a fresh field with no slab open.
        Assert.Equal((8, 0, 0), await NextRun());
    }

    [Fact]
    public async Task Quests_of_the_garden_follow_one_another_and_count_only_what_is_asked_for()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        client.Ask(static context => context.Player.Castle.Repaired.Add("portal"));
        server.Clock.Advance(TimeSpan.FromDays(4));
        async Task<(string, int)> Quest() => (await Info(client, Garden))["hammerQuest"] is { } quest ? ((string)quest["ref_id"]!, (int)quest["x"]!) : default;
        void Count(Deed deed, int times) => client.Ask(context => { for (int i = 0; i < times; i++) context.Player.Count(deed); return 0; });

        // These wins come before the garden is first looked at, and the quest doesn't count them.
        Count(Deed.ArenaWon, 2);
        Assert.Equal(("garden_arena", 0), await Quest());
        Count(Deed.ArenaWon, 2);
        // Another kind of deed: it must neither move the arena quest nor be credited later to the
        // market quest.
        Count(Deed.LotBought(isGift: false), 1);
        Assert.Equal(("garden_arena", 2), await Quest());
        Assert.Equal(ServerErrorCode.SeqDesync, await Refusal(Do(client, Garden, "complete_quest")));
        // Seven wins in all, enough for the goal that two didn't reach.
        Count(Deed.ArenaWon, 5);
        Assert.Equal(0, await Refusal(Do(client, Garden, "complete_quest")));
        Assert.Equal(("garden_market", 0), await Quest());
        Count(Deed.LotBought(isGift: false), 3);
        await Do(client, Garden, "complete_quest");
        // The arena quest comes round again at 0, so surplus wins from the first time aren't
        // carried over.
        Assert.Equal(("garden_arena", 0), await Quest());
    }

    [Fact]
    public async Task A_dish_uses_up_its_ingredients_and_may_fill_several_pages()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        client.Ask(static context => context.Player.Castle.Repaired.Add("portal"));
        server.Clock.Advance(TimeSpan.FromDays(11));
        int Owned(string material) => client.Ask(context => context.Player.Purse.Materials.GetValueOrDefault(material));
        JsonObject pudding = new() { ["caseId"] = "royal_pudding" };

        // Refused for lack of ingredients. The copy leaves the original without a parent, so it
        // can be sent again below.
        Assert.Equal(ServerErrorCode.SeqDesync, await Refusal(Do(client, Pot, "do_alchemy", (JsonObject)pudding.DeepClone())));
        client.Ask(static context => { (context.Player.Purse.Materials["sun_dust"], context.Player.Purse.Materials["golden_yolk"]) = (1, 1); return 0; });
        int gold = client.Ask(static context => context.Player.Purse.Gold);
        JsonObject result = (await Do(client, Pot, "do_alchemy", pudding))["result"]!.AsObject();
        // 50 points and 200 points: gold and scrolls.
        Assert.Equal((3000, "plain_scroll"), ((int)result["reward"]!["gold"]!, (string)result["reward"]!["materials"]![0]!["id"]!));
        // Two payments arrive together, the pages' reward and the contents of the dish's own loot
        // box, and the purse must hold both.
        Assert.Equal(gold + 3000 + (int)result["lootbox"]!["gold"]!, client.Ask(static context => context.Player.Purse.Gold));
        // One dish brings 300 points, which passes the marks at 50 and 200 in a single step.
        Assert.Equal((0, 300), (Owned("golden_yolk"), (int)(await Info(client, Pot))["score"]!));

        Assert.True((await Do(client, Pot, "get_free_reagent")).ContainsKey("now"));
        Assert.Equal(ServerErrorCode.SeqDesync, await Refusal(Do(client, Pot, "get_free_reagent")));
        // Four hours are enough for the next free reagent, which was refused right after the
        // first.
        server.Clock.Advance(TimeSpan.FromHours(4));
        await Do(client, Pot, "get_free_reagent");
        Assert.Equal(10, Owned("pepper_dust"));

        // Points are those of a run, spices stay.
        server.Clock.Advance(TimeSpan.FromDays(14));
        Assert.Equal((0, 10), ((int)(await Info(client, Pot))["score"]!, Owned("pepper_dust")));
    }

    /// <summary>Stews mix things to wear with dusts and souls.</summary>
    [Fact]
    public async Task A_mixture_gives_each_kind_of_thing_as_often_as_it_weighs()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        // A fixed seed makes the thousand rolls repeatable, so the count below doesn't change from
        // one run to the next.
        Random dice = new(7);
        int worn = client.Ask(context => Enumerable.Range(0, 1000).Count(_ =>
        {
            // A new reward for each roll; a shared one would pile up, and the check for exactly
            // one thing would fail on the second round.
            Reward stew = new();
            LootRoll.Open(LootboxesDataStorage.Instance.GetById("kettle")!, stew, dice);
            JsonObject told = stew.Give(context.Player);
            Assert.Equal(1, told["equipment"]!.AsArray().Count + told["materials"]!.AsArray().Count);
            return told["equipment"]!.AsArray().Count > 0;
        }));
        // The range is centred on 400 in 1000. At a share of 40 percent the standard deviation is
        // about 15, so the limits lie some three deviations away.
        Assert.InRange(worn, 350, 450);
    }
}
