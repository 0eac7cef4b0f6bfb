/*
 * Checks heroes from reading their JSON to their equipment, sets, levels, ranks and abilities,
 * together with what the server replies. The constructor hands the base class one reply for each
 * kind of call, and the reply to a level-up reads the static s_Gold and s_Dust. A test therefore
 * sets these two, sends with HeroTraining.Tell and lets Answer bring the replies in. Player is
 * shared by the whole test, so many expectations are worked out from values read just before the
 * step they check.
 */
using System.Text.Json.Nodes;
using Tyrmoria.Balance;

namespace Tyrmoria.Client.Tests;

/// <summary>
/// The amounts are static because arguments for a base constructor can't use instance members. They
/// outlive a single test, so a test that depends on them must set them itself; a null s_Gold turns
/// the level reply into an empty object.
/// </summary>
public class HeroTests() : PlayerTest(
    ("UNIT.AWARD.LEVEL", static _ => s_Gold is null ? [] : new() { ["gold_sync"] = s_Gold, ["dust_sync"] = s_Dust }),
    ("EQUIP.SET", static _ => []), ("EQUIP.SWAP", static _ => []), ("EQUIP.UNSET", static _ => []))
{
    /// <summary>What the server says is left.</summary>
    static int? s_Gold, s_Dust;

    // Takes the short name and adds the prefix of the player's hero ids, so "wil" finds
    // "hero-wil". The ! does no check at run time.
    static UnitInfo Hero(string id) => Player.GetHero("hero-" + id)!;
    static string Dust => MaterialsDataStorage.Instance.UnitLevelingDust!.Id;

    [Fact]
    public void A_hero_is_read_with_what_is_missing_at_its_start()
    {
        // Level, rank and attack level are left out, as is the level of the second ability, so
        // that the defaults show.
        UnitInfo hero = new(new JsonObject
        {
            ["id"] = "new", ["reference_id"] = "maren", ["sets_hst"] = new JsonArray(2, 5, 9),
            ["abilities"] = new JsonArray(new JsonObject { ["type"] = 2, ["level"] = 3 }, new JsonObject { ["type"] = 1 }),
        });
        Assert.Equal((1, 0, 1, true), (hero.Level, hero.Rank, hero.AttackLevel, hero.m_IsAvalable));
        // Three abilities come out though the JSON names two: the untold one starts at level 1,
        // like the one told without a level. Sorting by type puts type 2 with its level 3 last,
        // whatever order the hero keeps.
        Assert.Equal([1, 1, 3], hero.GetAbilities().OrderBy(static ability => ability.m_Data.AbilityType).Select(static ability => ability.m_Level));
        Assert.Equal((true, true, false), (hero.HasEquippedQualityForQuest(ItemQuality.Rare),
            hero.HasEquippedQualityForQuest(ItemQuality.VeryUncommon), hero.HasEquippedQualityForQuest(ItemQuality.Common)));
        Assert.False(new UnitInfo(hero.GetData()!).CanRankUp());
    }

    /// <summary>What the same items give may not depend on the way they came: the server and the next start tell them in another order.</summary>
    [Fact]
    public void Whatever_is_put_on_nothing_gets_lost_and_sets_stay_true()
    {
        // A fixed seed gives the same thousand moves in each run, so a failure can be repeated.
        Random dice = new(5);
        // The ids of all items, worn or loose, are kept to prove at the end that no move lost or
        // doubled one.
        string[] all = [.. Player.Inventory.GetEquipmentItems(false, true).Select(static item => item.m_Id!).Order()];
        UnitInfo[] heroes = [.. Player.PlayerHeroes.Values.Take(3)];
        int sets = 0;
        for (int move = 0; move < 1000; move++)
        {
            UnitInfo hero = heroes[dice.Next(heroes.Length)];
            EquipmentType slot = (EquipmentType)dice.Next((int)EquipmentType.Count);
            List<EquipmentPlayerItem> fitting = Player.Inventory.GetEquipmentForUnit(slot, hero).FindAll(static item => item.IsOfSet());
            // About one move in four undresses a slot; the others put on an item of a set if one
            // fits, so sets are broken as well as completed.
            if (dice.Next(4) == 0) HeroOutfit.Unequip(hero, slot);
            else if (fitting.Count > 0)
            {
                EquipmentPlayerItem found = fitting[dice.Next(fitting.Count)];
                // The forecast has to be asked for before the item is put on, as it is compared
                // with the progress the item shows afterwards.
                int told = hero.SetProgressWith(found);
                HeroOutfit.Equip(hero, found);
                Assert.Equal(told, found.EquipmentSetProgress);
            }

            // A second hero with the same growth is dressed from nothing and serves as the measure
            // for the one changed step by step. He gets copies in a random order: the real items
            // would otherwise be altered by the comparison itself, and the order must not matter
            // for power, sets or progress.
            UnitInfo afresh = new(hero.GameDataId!, hero.Level, hero.Rank, hero.GetAbilities(), hero.AttackLevel);
            foreach (EquipmentPlayerItem item in hero.m_Equipment.Values.OrderBy(_ => dice.Next())) afresh.EquipItem(new(item));
            Assert.Equal(afresh.GetPower(), hero.GetPower());
            Assert.Equal(afresh.m_EquippedSets, hero.m_EquippedSets);
            Assert.All(hero.m_Equipment.Values, item =>
                Assert.Equal((hero.m_DbId, afresh.GetEquippedItem(item.m_Data!.Type)!.EquipmentSetProgress), (item.HeroOwner, item.EquipmentSetProgress)));
            sets += hero.m_EquippedSets.Count;
        }
        // Without this the comparisons above could all pass on heroes who never completed a set.
        Assert.True(sets > 100);
        Assert.Equal(all, Player.Inventory.GetEquipmentItems(false, true).Select(static item => item.m_Id!).Order());
        // An item that was taken off must forget its wearer and its progress in a set.
        Assert.All(Player.Inventory.GetEquipmentItems(false, false), static item => Assert.Equal((false, 0), (item.IsEquipped(), item.EquipmentSetProgress)));
        Assert.Contains("EQUIP.SWAP", Sent());
    }

    /// <summary>Who defends the castle needs his sword as much as who sets out, and a hero whom the player dresses for later isn't to be undressed.</summary>
    [Fact]
    public void A_fighter_may_want_what_hangs_on_a_hero_at_rest_but_neither_a_defenders_nor_what_was_just_given()
    {
        PlayerArmyInfo squad = Player.GetArmy(PlayerArmyType.Default)!, defence = Player.GetArmy(PlayerArmyType.Defense)!;
        UnitInfo fighter = squad.m_Squads.Select(static member => member.m_Hero).First(static hero => hero.GetEquippedItem(EquipmentType.Weapon) is not null);
        EquipmentPlayerItem sword = fighter.GetEquippedItem(EquipmentType.Weapon)!;
        UnitInfo[] resting = [.. Player.PlayerHeroes.Values.Where(hero => !squad.HasUnit(hero) && !defence.HasUnit(hero))];
        // With no weapon left on a resting hero, the next search has to find nothing, which gives
        // a known start.
        foreach (UnitInfo hero in resting) HeroOutfit.Unequip(hero, EquipmentType.Weapon);
        Assert.Null(HeroOutfit.FindAtRest(fighter, EquipmentType.Weapon));
        // The sword moves from the fighter to a hero at rest. It hangs there now, but it was given
        // to him while he rested, so neither the single search nor the whole outfit may offer it.
        HeroOutfit.Equip(resting[0], sword);
        Assert.Null(HeroOutfit.FindAtRest(fighter, EquipmentType.Weapon));
        Assert.DoesNotContain(sword, HeroOutfit.FindOutfit(fighter).Items);
        // What a fighter was given stays in use when he rests.
        UnitInfo other = squad.m_Squads.Select(static member => member.m_Hero).First(hero => hero != fighter && !defence.HasUnit(hero));
        // This slot is emptied first, so that the sword is the only weapon in play when the hero
        // goes to rest.
        HeroOutfit.Unequip(other, EquipmentType.Weapon);
        HeroOutfit.Equip(other, sword);
        // He was given the sword as a fighter and only then leaves the squad, so it may be offered
        // now.
        squad.RemoveFromArmy(other.m_DbId!);
        Assert.Same(sword, HeroOutfit.FindAtRest(fighter, EquipmentType.Weapon)?.Item);
        // The same sword isn't offered to a hero who is at rest himself.
        Assert.Null(HeroOutfit.FindAtRest(resting[^1], EquipmentType.Weapon));
        // Joining the defenders takes the sword off the offer again, though nothing about the item
        // has changed.
        defence.AddToArmy(other, 0);
        Assert.Null(HeroOutfit.FindAtRest(fighter, EquipmentType.Weapon));
    }

    [Theory]
    [InlineData(1, 0, "1")]
    [InlineData(2, 1, "22")]
    [InlineData(3, 1, "221")]
    [InlineData(4, 2, "2222")]
    public void Items_of_a_set_count_in_groups(int worn, int complete, string progress)
    {
        UnitInfo hero = new(UnitsDataStorage.Instance.GetById("maren")!);
        // A set of two makes the groups easy to read, since each item's progress is the size of
        // its own group. Three worn items give one full pair and one that has just begun, so the
        // digits are 2, 2, 1 and one set is complete; a fourth completes a second pair of the same
        // set.
        EquipmentSetData pairs = EquipmentSetsDataStorage.Instance.Records.First(static set => set.RequiredItems == 2);
        // Each item goes into a slot of its own, as a second one in the same slot would replace
        // the first. The lambda shares the loop variable, which does no harm because First runs
        // before the slot moves on.
        for (EquipmentType slot = 0; (int)slot < worn; slot++)
            hero.EquipItem(new(new JsonObject
            {
                ["reference_id"] = EquipmentDataStorage.Instance.Records.First(item => item.Type == slot).Id,
                ["of_set"] = pairs.Id, ["attributes"] = new JsonArray()
            }));
        Assert.Equal((complete, progress),
            (hero.m_EquippedSets.Count, string.Concat(hero.m_Equipment.Values.Select(static item => item.EquipmentSetProgress))));
    }

    [Fact]
    public void Levels_are_paid_until_the_rank_allows_no_more_and_the_server_has_the_last_word()
    {
        UnitInfo hero = Hero("thorne");
        // Gold and dust are copied here and reduced in step with the purchases, so the end
        // compares two separate sums.
        int cap = GameData.Instance.Global.GetUnitMaxLevel(hero.Rank), gold = Player.Gold, dust = Player.Inventory.GetMaterialsAmount(Dust), levels = 0;
        for (; hero.CanLevelUp(); levels++)
        {
            // The price depends on the present level and must be worked out before TryRaise
            // changes it. The dust is derived from the gold price.
            int price = FormulaHelper.CalculateGoldForUnitLevelUp(hero.Level, hero.Rank);
            (gold, dust) = (gold - price, dust - FormulaHelper.CalculateUnitLevelingDustAmount(price));
            Assert.True(HeroTraining.TryRaise(hero));
        }
        // The loop would also stop if the player ran out of gold or dust, so reaching the cap has
        // to be checked too.
        Assert.Equal((cap, gold, dust, true),
            (hero.Level, Player.Gold, Player.Inventory.GetMaterialsAmount(Dust), UINotificationsManager.Instance.HasHeroRankUpNotification()));
        Assert.False(HeroTraining.TryRaise(hero));

        // Whatever still waits is answered first, so that the reply seen below belongs to the call
        // to Tell.
        Answer();
        (s_Gold, s_Dust) = (1000, 40);
        HeroTraining.Tell(hero, levels);
        // These come in after the call was sent, so the server's figures can't include them. The
        // reply of 1000 gold and 40 dust must therefore end as 1007 and 43 and not wipe them out.
        Player.AddGold(7);
        Player.Inventory.AddMaterial(Dust, 3);
        Answer();
        Assert.Equal((1007, 43), (Player.Gold, Player.Inventory.GetMaterialsAmount(Dust)));
    }

    /// <summary>Nobody is told of a market that still lies in ruins.</summary>
    [Theory]
    [InlineData(true, "not_enough_dust")]
    [InlineData(false, "not_enough_dust_yet")]
    public void Who_has_no_dust_left_hears_what_brings_more_by_now(bool hasMarket, string told)
    {
        Enter(player => player["base"]!["market"] = hasMarket);
        // Takes away as much dust as HeroTraining counts, so that dust is what is missing and the
        // refusal depends only on the market.
        Player.Inventory.RemoveMaterial(Dust, HeroTraining.Dust);
        Assert.False(HeroTraining.TryRaise(Hero("thorne"), out string? refusal));
        Assert.Equal(told, refusal);
    }

    /// <summary>The server has something else than the client, which spends more before hearing of it.</summary>
    [Theory]
    [InlineData(-100, 0)]
    [InlineData(250, 5000)]
    [InlineData(-5000, 128_000)]
    public void A_correction_moves_what_is_there_and_never_below_nothing(int difference, int spentMeanwhile)
    {
        Answer();
        // The amounts at the time of sending are the base for both the reply and the expected
        // result.
        int gold = Player.Gold, dust = Player.Inventory.GetMaterialsAmount(Dust);
        (s_Gold, s_Dust) = (gold + difference, dust + difference);
        HeroTraining.Tell(Hero("wil"), 1);
        // The second call was sent before the first answer: the same difference again.
        HeroTraining.Tell(Hero("wil"), 1);
        // Spent between call and reply, so the correction must not give it back.
        Player.TrySpendGold(spentMeanwhile);
        Answer();
        // Both replies carry the same difference, but it counts once: with 250 more and 5000
        // spent, the gold ends at 4750 less than before, not 4500. The row with -5000 and 128,000
        // covers the stop at zero.
        Assert.Equal((Math.Max(0, gold - spentMeanwhile + difference), Math.Max(0, dust + difference)),
            (Player.Gold, Player.Inventory.GetMaterialsAmount(Dust)));
    }

    [Fact]
    public void A_reply_that_does_not_tell_what_is_left_changes_nothing()
    {
        Answer();
        (int gold, s_Gold) = (Player.Gold, null);
        // With s_Gold null the reply is an empty object, and a missing amount must not be read as
        // zero.
        HeroTraining.Tell(Hero("wil"), 1);
        Answer();
        Assert.Equal(gold, Player.Gold);
    }

    [Fact]
    public void A_higher_rank_lets_abilities_grow_and_full_sets_count_again()
    {
        UnitInfo hero = Hero("wil");
        int before = hero.GetAbilities()[0].MaxLevel;
        // Marks a quality as used, so that the listener below can see whether a new rank has
        // cleared it.
        hero.AddEquippedQualityForQuest(ItemQuality.Common);
        List<bool> counted = [];
        // Looks at the hero inside the event, because listeners must already find the mark gone
        // and not only the code that runs after UpRank.
        Action<UnitInfo> hear = risen => counted.Add(risen.HasEquippedQualityForQuest(ItemQuality.Common));
        // The event is static and would keep this listener beyond the test if it weren't taken off
        // again.
        UnitInfo.OnRankChanged += hear;
        // Far more calls than there are ranks, to show that the rank stops at its maximum.
        for (int i = 0; i < 50; i++) hero.UpRank();
        UnitInfo.OnRankChanged -= hear;
        Assert.Equal(GameData.Instance.Global.MaxUnitRank, hero.Rank);
        // One event for each real rise from rank 1; the calls at the top rank tell nobody.
        Assert.Equal(hero.Rank - 1, counted.Count);
        Assert.DoesNotContain(true, counted);
        Assert.True(hero.GetAbilities()[0].MaxLevel > before);
    }

    [Fact]
    public void Whatever_the_player_has_done_for_a_hero_counts_as_growth()
    {
        static UnitInfo Fresh() => new(UnitsDataStorage.Instance.GetById("maren")!);
        Assert.False(Fresh().HasGrown);
        // Each deed is tried on a fresh hero, so that every one of them proves enough by itself.
        // Raising m_Level works because GetAbilities hands out the hero's own ability objects, and
        // the item is copied so that the player's stays unworn.
        Action<UnitInfo>[] deeds = [static hero => hero.SetLevel(2), static hero => hero.UpRank(),
            static hero => hero.UpBaseAttackLevel(), static hero => hero.GetAbilities()[1].m_Level++,
            static hero => hero.EquipItem(new(Player.Inventory.GetEquipmentItems(false, false)[0]))];
        Assert.All(deeds, static help =>
        {
            UnitInfo hero = Fresh();
            help(hero);
            Assert.True(hero.HasGrown);
        });
    }

    [Fact]
    public void Abilities_rise_by_scrolls_or_by_a_second_hero_of_the_kind()
    {
        // With no scrolls left only a second hero of the kind can pay, which tells Tam and Maren
        // apart.
        foreach (MaterialData scroll in MaterialsDataStorage.Instance.m_Scrolls) Player.Inventory.RemoveMaterialById(scroll.Id);
        Assert.Equal((true, false), (Hero("tam").CanUpgradeAbilities(), Hero("maren").CanUpgradeAbilities()));
        // Takes the condition that reaches the highest ability level; a single piece of its
        // material is enough for Maren.
        AbilityUpgradeConditions first = GameData.Instance.Global.AbilityUpgradeConditions.MaxBy(static condition => condition.m_MaximumLevel)!;
        Player.Inventory.AddMaterial(first.m_MaterialId, 1);
        Assert.True(Hero("maren").CanUpgradeAbilities());
        // A hero made from the bare record is refused, although the scroll that just served Maren
        // is still there.
        Assert.False(new UnitInfo(Hero("maren").GetData()!).GetAbilities()[0].CanUpgrade(new(Hero("maren").GetData()!)));
    }

    // Answers what is waiting before it hands out the list, so that a test sees the calls of its
    // last step too.
    IEnumerable<string> Sent()
    {
        Answer();
        return Line.Sent;
    }
}
