/*
 * Checks each way in which a player gets things without fighting: the road, codes, letters, soul
 * stones, sales, milestones and chests on the map. A test prepares the purse, the items or the
 * campaign through Ask, sends the request as a game would, and then compares the reply with the
 * state on the server. Expected amounts are mostly computed from the game's own data, so they
 * follow when the data is balanced anew. Refusals matter as much as gifts: a reply with a code
 * must leave the books as they were. Where something depends on time, the test moves server.Clock.
 */
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer.Tests;

/// <summary>Where things come from beside battles.</summary>
public class GiftTests
{
    /// <summary>
    /// Completes missions on Normal along the chain from the first one, without any battle: a count
    /// of 20 gives the first twenty. The count must not go beyond the chain's end, as the null
    /// there is not handled.
    /// </summary>
    static void WinMissions(TestClient client, int count) => client.Ask(context =>
    {
        for (MissionData? mission = MissionWays.FirstMission(); count > 0; count--, mission = mission!.GetNextMissionData())
            context.Player.Campaign.Complete(mission!, MissionDifficulty.Normal);
        return true;
    });

    [Fact]
    public async Task The_road_fills_a_cart_by_the_servers_clock()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        IdleGrindData rules = GameData.Instance.IdleGrind;
        // Straight after the login no time has gone by, so the cart is empty and the answer is an
        // error instead of a reward of zero.
        Assert.Equal(ErrorCode.NothingToCollect, (int)(await client.Act("IDLE_GRIND.COLLECT"))["code"]!);

        IdleGrindReward zone = IdleGrindRewardsConfig.Instance.GetActualIdleGrindReward(1)!;
        server.Clock.Advance(TimeSpan.FromMinutes(30.5));
        JsonObject half = await client.Act("IDLE_GRIND.COLLECT");
        // Whole minutes are paid: 30.5 minutes bring 30 times the rates of the first zone, for
        // gold and for experience.
        Assert.Equal((30 * zone.m_GoldReward, 30 * zone.m_AccountExpReward), ((int)half["reward"]!["gold"]!, (int)half["xp"]!["account"]!));
        // Two half hours are worth a whole one: each of them finds dust in three of ten.
        int finds = client.Ask(static context => Enumerable.Range(0, 200).Count(seed =>
            RoadLoot.Roll(context.Player, TimeSpan.FromMinutes(30), new Random(seed)).Item1.Give(context.Player).ToJsonString().Contains("chalk_dust")));
        // The middle of this range is 30 of 200, or 15 in a hundred. The seeds 0 to 199 are fixed,
        // so the count doesn't change from run to run. Give really pays out each roll, which is
        // why the crystals are only counted further down.
        Assert.InRange(finds, 15, 45);

        // Far more than the cart can hold, so the next reward shows the limit and not the hours.
        server.Clock.Advance(TimeSpan.FromHours(100));
        // The limit in seconds is turned into whole minutes first and then multiplied, in the same
        // way as the 30 minutes above.
        int full = rules.MaxCollectingSeconds / 60 * zone.m_GoldReward;
        Assert.Equal(full, (int)(await client.Act("IDLE_GRIND.COLLECT"))["reward"]!["gold"]!);

        // At once: the first one of a day costs less than the second, and the next day begins anew.
        client.Ask(static context => { context.Player.Purse.AddCrystals(1000); return true; });
        int Crystals() => client.Ask(static context => context.Player.Purse.Crystals);
        int before = Crystals();
        // Both are worth a full cart, although the one on the road was emptied a moment ago.
        for (int i = 0; i < 2; i++) Assert.Equal(full, (int)(await client.Act("IDLE_GRIND.COLLECT_INSTANT"))["reward"]!["gold"]!);
        Assert.Equal(before - rules.GetInstantCollectPrice(0) - rules.GetInstantCollectPrice(1), Crystals());
        Assert.Equal(2, (int)(await client.Act("IDLE_GRIND.INFO"))["instant_collect_price_step"]!);
        // Together 22 hours, less than a day after the purchases, and still the price begins at 0
        // again. So the steps don't last for 24 hours from the moment of buying.
        server.Clock.Advance(TimeSpan.FromHours(11));
        server.Clock.Advance(TimeSpan.FromHours(11));
        Assert.Equal(0, (int)(await client.Act("IDLE_GRIND.INFO"))["instant_collect_price_step"]!);
    }

    [Fact]
    public async Task A_code_and_a_letter_put_words_before_a_name()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        WinMissions(client, 45);
        Assert.Null((await client.Profile())["title_id"]);
        Assert.Equal("title_table", (string)(await client.Act("GESHEFT.GET", new() { ["code"] = "EVERYBODYSITS" }))["titles"]![0]!);

        client.Ask(static context =>
        {
            context.Letters.Write(context.Player.Id, "letter_high_up", Gift.Of(["gold x5", "title_tower"], new Random(1)), context.Now);
            return true;
        });
        Assert.Equal("title_tower", (string)(await client.Act("MAIL.REWARD.ALL"))["titles"]![0]!);

        // Nobody wears one unasked, and whoever does can take it off.
        Assert.Null((await client.Profile())["title_id"]);
        // Each choice must be found on the server at once. The last one is a title that is worn,
        // so the restart below has something to bring back.
        foreach (string title in new[] { "title_tower", "", "title_table" })
        {
            await client.Act("PROFILE.TITLE", new() { ["title_id"] = title });
            Assert.Equal(title, client.Ask(static context => context.People.Find(context.Player.Id)!.TitleId));
        }
        // Whatever was only held in memory is gone after this, so the title has to come from what
        // was stored.
        await server.Restart();
        Assert.Equal("title_table", (string)(await client.Profile())["title_id"]!);
        // This title was never given to the player here, and asking for it is refused.
        Assert.Equal((int)ServerErrorCode.SeqDesync, (int)(await client.Act("PROFILE.TITLE", new() { ["title_id"] = "title_none" }))["code"]!);
    }

    [Fact]
    public async Task Stones_break_into_heroes()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        // Needs a stone that can also be broken for crystals, or the call for ten below would have
        // no price.
        SoulStoneData stone = SoulStonesDataStorage.Instance.Records.First(static stone => stone.CrystalsForMultipleExchange > 0);
        Task<JsonObject> Break(int amount) => client.Act("MATERIALS.USE", new() { ["material_id"] = stone.MaterialId, ["amount"] = amount });
        int heroes = client.Ask(context =>
        {
            context.Player.Purse.AddToStack(MaterialsDataStorage.Instance.GetById(stone.MaterialId)!, 3);
            // Adds just the difference, so the purse holds the price of one call for ten and not a
            // crystal more.
            context.Player.Purse.AddCrystals(stone.CrystalsForMultipleExchange - context.Player.Purse.Crystals);
            return context.Player.Heroes.Owned.Count;
        });
        Assert.Single((await Break(1))["reward"]!["heroes"]!.AsArray());
        // Ten at once are paid with crystals: the two stones that are left stay where they are,
        // and the crystals go down to 0.
        Assert.Equal(10, (await Break(10))["reward"]!["heroes"]!.AsArray().Count);
        // Now there are neither crystals for ten nor ten stones, so this one is refused and brings
        // nobody.
        Assert.True((await Break(10)).ContainsKey("code"));
        // One hero and then ten make 11, one stone of the three is used up, and the refused call
        // has taken nothing.
        Assert.Equal((heroes + 11, 2, 0),
            client.Ask(context => (context.Player.Heroes.Owned.Count, context.Player.Purse.Materials[stone.MaterialId!], context.Player.Purse.Crystals)));
        Assert.Equal(heroes + 11, (await client.Profile())["units"]!.AsArray().Count);
    }

    [Fact]
    public async Task A_stone_calls_somebody_new_as_long_as_anybody_equally_good_is_new()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        SoulStoneData stone = SoulStonesDataStorage.Instance.GetSoulStoneDataByMaterialId("guild_stone")!;
        client.Ask(context => { context.Player.Purse.AddToStack(MaterialsDataStorage.Instance.GetById(stone.MaterialId)!, 40); return true; });
        // A copy of everybody the player has ever had; the loop adds those who come, so it always
        // knows who would still be new.
        HashSet<string> known = client.Ask(static context => context.Player.Heroes.EverOwned.ToHashSet());
        // Those of the quests cost nothing, so they come when nobody else is new.
        HashSet<string?> promised = [.. MainQuestsDataStorage.Instance.Records.SelectMany(static quest => quest.Variants)
            .Select(static variant => MaterialsDataStorage.Instance.GetById(variant.MaterialId)?.UnitId)];
        // Counts the calls by rarity. If Common or Uncommon never came, reading it at the end
        // would throw, which fails the test as well.
        Dictionary<Rarity, int> called = [];
        for (int i = 0; i < 40; i++)
        {
            JsonObject reply = await client.Act("MATERIALS.USE", new() { ["material_id"] = stone.MaterialId, ["amount"] = 1 });
            UnitData unit = UnitsDataStorage.Instance.GetById((string)reply["reward"]!["heroes"]![0]!["reference_id"]!)!;
            // Add is true for somebody new, and that is enough. For somebody known it is false,
            // and then everybody else of the same rarity must be known too.
            Assert.True(known.Add(unit.Id)
                || UnitsDataStorage.Instance.GetAllHeroes().Where(other => other.Rarity == unit.Rarity).All(other => known.Contains(other.Id)),
                $"{unit.Id} comes again, and others of this rarity have never come");
            // A hero whom a quest will bring may come only when each one of that rarity is either
            // promised by a quest or known already.
            Assert.True(!promised.Contains(unit.Id)
                || UnitsDataStorage.Instance.GetAllHeroes().Where(other => other.Rarity == unit.Rarity)
                    .All(other => promised.Contains(other.Id) || known.Contains(other.Id)),
                $"{unit.Id} comes, whom a quest would have brought");
            called[unit.Rarity] = called.GetValueOrDefault(unit.Rarity) + 1;
        }
        // How good they are is told to the player, and stays so.
        Assert.True(called[Rarity.Common] > 6 && called[Rarity.Uncommon] > 5, string.Join(", ", called));
    }

    [Fact]
    public async Task Souls_and_spare_things_are_taken_for_what_they_bring()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        MaterialData Any(Func<MaterialData, bool> which) => MaterialsDataStorage.Instance.Records.First(which);
        MaterialData soul = Any(static one => one.MaterialType == MaterialType.Soul),
            dust = Any(static one => one is { MaterialType: MaterialType.Dust, SellPrice: > 0 }),
            essence = Any(static one => one.MaterialType == MaterialType.HeroEssence);
        // The price in souls depends on the rarity of the hero to whom they belong.
        int needed = GameData.Instance.Global.GetSoulsToUnlockAmount(UnitsDataStorage.Instance.GetById(soul.UnitId)!.Rarity);
        ItemState Item(ItemQuality quality) => NewItem.Make(EquipmentDataStorage.Instance.Records.First(one => one.Quality == quality), new Random(1));
        ItemState spare = Item(ItemQuality.Rare), titans = Item(ItemQuality.BossT1), worn = Item(ItemQuality.Common);
        (int Gold, int Heroes) Books() => client.Ask(static context => (context.Player.Purse.Gold, context.Player.Heroes.Owned.Count));
        client.Ask(context =>
        {
            // Emptied first, so that the amounts below are exact and nothing from the start of the
            // game can help a sale along.
            context.Player.Purse.Materials.Clear();
            context.Player.Purse.AddToStack(dust, 20 * dust.SellAmount);
            context.Player.Purse.AddToStack(essence, 5);
            // One soul short of two heroes. If 10 are needed, there are 19: the first call leaves
            // 9, and the second must fail.
            context.Player.Purse.AddToStack(soul, 2 * needed - 1);
            foreach (ItemState item in (ItemState[])[spare, titans, worn]) context.Player.Items.Add(item);
            // The item has to be in the bag before it can be worn; wearing it is what must keep it
            // from being sold.
            context.Player.Items.Wear(worn, context.Player.Heroes.Owned.Values.First());
            return true;
        });
        (int gold, int heroes) = Books();
        async Task<bool> Sell(MaterialData material, int amount) =>
            !(await client.Act("MATERIALS.SELL", new() { ["material_id"] = material.Id, ["amount"] = amount })).ContainsKey("code");
        async Task<bool> SellItem(ItemState item) => !(await client.Act("EQUIP.SELL", new() { ["equip_id"] = item.Id })).ContainsKey("code");
        async Task<bool> Call() => !(await client.Act("UNIT.UNLOCK", new() { ["material_id"] = soul.Id })).ContainsKey("code");

        // Five sales that must fail: 21 portions where there are 20, a negative amount, a hero
        // essence, an item of BossT1 quality and one that is being worn.
        Assert.Equal((false, false, false, false, false),
            (await Sell(dust, 21 * dust.SellAmount), await Sell(dust, -1), await Sell(essence, 1), await SellItem(titans), await SellItem(worn)));
        // Checked before anything is sold properly, so that a refused sale which had paid all the
        // same would show.
        Assert.Equal((gold, heroes), Books());
        // The awaits run from left to right, so the second sale of the same item comes when it is
        // already gone.
        Assert.Equal((true, true, false), (await Sell(dust, 3 * dust.SellAmount), await SellItem(spare), await SellItem(spare)));
        Assert.Equal((true, false), (await Call(), await Call()));
        // SellPrice is paid for each portion of SellAmount and not for each piece, so three
        // portions bring three times the price. The item adds its own, and the souls add one hero.
        Assert.Equal((gold + 3 * dust.SellPrice + EquipmentDataStorage.Instance.GetById(spare.EquipmentId)!.SellPrice, heroes + 1), Books());
        Assert.Equal(needed - 1, client.Ask(context => context.Player.Purse.Amount(soul)));
    }

    [Fact]
    public async Task Milestones_are_taken_in_their_order()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        // Steps without a reward are left out, because there is nothing to take at them and they
        // don't block the next one.
        GameProgressData[] track = [.. GameProgressDataStorage.Instance.GetProgressRewards(MissionDifficulty.Normal).Where(static step => step.HasRewards())];
        Task<JsonObject> Take(GameProgressData step) => client.Act("MAP.PROGRESS.REWARD", new() { ["mission_id"] = step.MissionData!.Id, ["difficulty"] = 0 });
        // Nothing has been won yet, so even the first step is refused.
        Assert.True((await Take(track[0])).ContainsKey("code"));
        WinMissions(client, MissionsDataStorage.Instance.Records.Count(static mission => mission.GetMissionNumber() > 0));
        // All missions are won by now, but the first step hasn't been taken, and that alone holds
        // back the second.
        Assert.True((await Take(track[1])).ContainsKey("code"));

        foreach (GameProgressData step in track)
        {
            GameProgressRewardData given = step.GetRewardsForDifficulty(MissionDifficulty.Normal)!;
            MaterialData? material = MaterialsDataStorage.Instance.GetById(given.m_MaterialId);
            // Taken afresh for each step, since several steps may give the same material.
            int before = client.Ask(context => context.Player.Purse.Amount(material));
            JsonObject reply = await Take(step);
            Assert.Equal(given.m_LootboxId is not null, reply.ContainsKey("lootbox"));
            // Only a material that is kept as a stack can be counted in the purse. Steps with a
            // lootbox are left out here; for them the reply must have the box.
            if (material is { Receipt: Receipt.Stack } && given.m_LootboxId is null)
                Assert.Equal(before + given.m_MaterialAmount, client.Ask(context => context.Player.Purse.Amount(material)));
            // The same step a second time is refused, also after the later ones have come within
            // reach.
            Assert.True((await Take(step)).ContainsKey("code"));
        }
    }

    [Fact]
    public async Task Chests_lie_where_the_player_has_been_until_new_ones_come()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        async Task<string[]> Places() => [.. (await client.Act("MAP.CHESTS.LIST"))["chests"]!.AsArray().Select(static place => (string)place!)];
        Task<JsonObject> Open(string place) => client.Act("MAP.CHESTS.GET", new() { ["spawn_id"] = place });
        // Without a won mission there is no place where a chest could lie.
        Assert.Empty(await Places());
        WinMissions(client, 20);
        server.Clock.Advance(TimeSpan.FromHours(9));
        string[] places = await Places();
        // False is sorted before true, so this asks for exactly three chests, two on land and one
        // on water, in whatever order they come.
        Assert.Equal([false, false, true], places.Select(static place => SpawnsDataStorage.Instance.GetById(place)!.IsOnWater).Order());
        // From the place to its episode and on to the episode's number, which can be compared with
        // the 20 missions won above.
        int[] episodes = [.. places.Select(static place => EpisodesDataStorage.Instance.GetById(SpawnsDataStorage.Instance.GetById(place)!.EpisodeId)!.Number)];
        // One of them is seen where the map opens.
        Assert.InRange(episodes.Max(), 18, 20);

        JsonNode reward = (await Open(places[0]))["reward"]!;
        Assert.True((int)reward["gold"]! + (int)reward["crystals"]! > 0);
        // The first opening took the chest away, so the second finds none, and only the other two
        // are listed afterwards.
        Assert.Equal(ErrorCode.NoSuchChest, (int)(await Open(places[0]))["code"]!);
        Assert.Equal(places[1..].Order(), (await Places()).Order());
        // A game that was never there knows what is left, and that new ones are due.
        Assert.Equal(places[1..].Order(), (await client.Profile())["map_chests"]!.AsArray().Select(static place => (string)place!).Order());
        server.Clock.Advance(TimeSpan.FromHours(9));
        // The list is left out altogether when new chests are due. Asking for the places then lays
        // three again, whether the old ones were opened or not.
        Assert.False((await client.Profile()).ContainsKey("map_chests"));
        Assert.Equal(3, (await Places()).Length);

        // Each part of the story has chests of its own.
        string[] everywhere = [.. SpawnsDataStorage.Instance.Records
            .DistinctBy(static place => EpisodesDataStorage.Instance.GetById(place.EpisodeId)!.SectorId).Select(static place => place.Id)];
        Assert.Equal(3, everywhere.Length);
        // The places are set by hand, one in each sector, so the player needn't have come that far
        // to open them.
        client.Ask(context => context.Player.MapChests.Places = [.. everywhere]);
        foreach (string place in everywhere) Assert.True((int)(await Open(place))["reward"]!["gold"]! > 0);
    }
}
