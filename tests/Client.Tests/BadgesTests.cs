/*
 * Checks when something is marked for the player's attention and what the server hears of it. Some
 * marks come from lists of ids: Load puts them into UINotificationsManager as the server would,
 * and after Answer the creations and deletions stand in s_Told as short lines. Others have no list
 * and are worked out from the player's state, so those tests change gold, items, missions, heroes
 * or the clock and ask again. The manager is shared and s_Told is static, so the constructor
 * empties both before a test begins.
 */
using System.Text.Json.Nodes;
using Tyrmoria.Balance;

namespace Tyrmoria.Client.Tests;

public class BadgesTests : PlayerTest
{
    static readonly List<string> s_Told = [];
    static UINotificationsManager Badges => UINotificationsManager.Instance;

    public BadgesTests()
        : base(("NOTIFICATIONS.CREATE", static payload => Tell("new", payload)), ("NOTIFICATIONS.DELETE", static payload => Tell("seen", payload)))
    {
        // Runs after the base constructor, so what was told while the player entered is dropped as
        // well.
        s_Told.Clear();
        Badges.Reset();
    }

    /// <summary>
    /// Writes a request as "new NewHeroes hero-muga hero-sikka". A deletion names no type, which
    /// leaves the two spaces in lines such as "seen  item-sold".
    /// </summary>
    static JsonObject Tell(string what, JsonObject payload)
    {
        s_Told.Add($"{what} {payload["type"]} {string.Join(' ', payload["ids"]!.AsArray())}");
        return [];
    }

    /// <summary>
    /// Loads one kind at a time. Lists of other kinds stay as they are, so calls can follow one
    /// another, as in the first test.
    /// </summary>
    static void Load(string kind, params ReadOnlySpan<string> ids)
    {
        JsonArray list = [];
        foreach (string id in ids) list.Add(id);
        Badges.Init(new JsonObject { [kind] = list });
    }

    [Fact]
    public void The_server_forgets_what_the_player_has_no_more()
    {
        // Souls count while they suffice for their hero: 20 of hour do, 17 of odrin don't.
        Load("NewSouls", "soul_hour", "soul_odrin");
        Load("NewHeroes", "hero-muga", "hero-long-gone");
        Load("NewEquipment", "item-longstep", "item-sold");
        Load("NewAvatars", "avatar_moon", "borrik", "avatar_dragon");
        Answer();
        // One id of each kind is dropped, and the others are not mentioned. The order is that of
        // the telling, not of the loading.
        Assert.Equal(["seen  item-sold", "seen  avatar_dragon", "seen  soul_odrin", "seen  hero-long-gone"], s_Told);
        // The avatar "borrik" bears a hero's name and is still kept, while the souls that do not
        // suffice have lost their mark here too.
        Assert.Equal((true, true, false),
            (Badges.IsNewHero("hero-muga"), Badges.IsNewAvatar("borrik"), Badges.HasNotification(UINotificationType.NewSouls, "soul_odrin")));
    }

    [Fact]
    public void Changes_of_a_frame_are_told_together_and_what_was_seen_at_once_not_at_all()
    {
        UnitInfo hero = Player.GetHero("hero-muga")!;
        Badges.AddNewHeroNotification("hero-muga");
        // Added and removed before anything was sent, so the two cancel out.
        Badges.RemoveNewUnitNotification(hero);
        Answer();
        Assert.Empty(s_Told);

        Badges.AddNewHeroNotification("hero-muga");
        Badges.AddNewHeroNotification("hero-sikka");
        Answer();
        // The server knows of both heroes by now, so this time the removal has to be told, in one
        // request for the two.
        Badges.ClearNewHeroesNotifications();
        Answer();
        Assert.Equal(["new NewHeroes hero-muga hero-sikka", "seen  hero-muga hero-sikka"], s_Told);
    }

    [Fact]
    public void An_item_seen_in_a_list_keeps_its_mark_until_it_is_touched()
    {
        Load("NewEquipment", "item-longstep", "item-embersplitter");
        Badges.MarkEquipmentAsShown("item-longstep");
        Answer();
        // Being shown is told to the server at once, but the mark stays here until the item is
        // touched.
        Assert.Equal((true, "seen  item-longstep"), (Badges.IsNewEquipment("item-longstep"), Assert.Single(s_Told)));
        Badges.RemoveNewEquipmentNotification("item-longstep");
        Assert.False(Badges.IsNewEquipment("item-longstep"));
        Answer();
        // Still the one line from before: taking the mark away has nothing new to tell.
        Assert.Single(s_Told);
    }

    /// <summary>As long as it helps and can be done, however often the player has looked; and not for one more level that nobody needs.</summary>
    [Fact]
    public void The_heroes_are_marked_while_the_squad_could_be_dressed_or_has_to_learn()
    {
        UnitInfo hero = Player.GetArmyUnitsList(PlayerArmyType.Default)[0];
        // Without spare items and without gold there is nothing to put on and nothing to learn, so
        // the checks start from no mark.
        foreach (EquipmentPlayerItem item in Player.Inventory.GetEquipmentItems(sort: false, includeEquipped: false))
            Player.Inventory.RemoveFromInventory(item);
        Player.SetGold(0);
        Assert.False(SquadNeeds.HasAny());

        EquipmentPlayerItem worn = hero.m_Equipment.Values.First();
        // Added as not new on purpose: for an empty place any fitting item counts, even one that
        // was seen long ago.
        Player.Inventory.AddToInventory(hero.UnequipItem(worn.m_Data!.Type), isNew: false);
        Assert.Equal((true, true), (SquadNeeds.HasAny(), SquadNeeds.Has(hero)));
        Player.Inventory.RemoveFromInventory(worn);
        Assert.False(SquadNeeds.HasAny());

        // A find that is better than what he wears, until somebody has looked at it.
        EquipmentPlayerItem other = hero.m_Equipment.Values.First();
        // The roles are swapped: the hero puts on another copy of the same kind, and his former
        // item returns to the inventory as the better one that nobody has looked at.
        EquipmentPlayerItem find = new("find", other.m_Data!, 0);
        hero.UnequipItem(other.m_Data!.Type);
        hero.EquipItem(find);
        Player.Inventory.AddToInventory(other, isNew: true);
        Assert.Equal((hero, other.m_Data.Type), SquadNeeds.FindFirst());
        // Looking at the item ends the mark, although it is still better and still there.
        Badges.RemoveNewEquipmentNotification(other.m_Id!);
        Assert.False(SquadNeeds.Has(hero));
        // Taken away so that the checks below depend on levels alone.
        Player.Inventory.RemoveFromInventory(other);

        Player.SetGold(1_000_000);
        MissionData last = MissionsDataStorage.Instance.LastCampaignMission!;
        // With the mission before it completed, the last one lies ahead, and it is too strong for
        // the squad, so levels are worth buying.
        Player.AddCompletedMission(last.GetPreviousMissionData()!.Id, MissionDifficulty.Normal);
        Assert.True(SquadNeeds.HasAny());
        // No campaign mission is left to grow for, so the same gold marks nobody.
        Player.AddCompletedMission(last.Id, MissionDifficulty.Normal);
        Assert.False(SquadNeeds.HasAny());
    }

    /// <summary>The campaign's page showed a squad that was stronger than they, and all five heroes asked for levels.</summary>
    [Fact]
    public void Nobody_has_to_learn_against_enemies_who_have_grown_careless()
    {
        foreach (EquipmentPlayerItem item in Player.Inventory.GetEquipmentItems(sort: false, includeEquipped: false))
            Player.Inventory.RemoveFromInventory(item);
        Player.SetGold(1_000_000);
        double own = Player.GetArmy(PlayerArmyType.Default)!.GetPower();
        // Picks a mission that is stronger than the squad at first and weaker once its enemies are
        // lowered by five, so that their carelessness alone can change the answer.
        MissionData next = MissionsDataStorage.Instance.Records.First(mission => PowerOf(mission, 0) > own && PowerOf(mission, 5) < own);
        // Completing the mission before it makes the chosen one the next to be fought.
        Player.AddCompletedMission(next.GetPreviousMissionData()!.Id, MissionDifficulty.Normal);
        Assert.True(SquadNeeds.HasAny());
        // Nothing but the clock changes between the two checks: the enemies grow careless as time
        // passes.
        Clock.Advance(TimeSpan.FromDays(3));
        Assert.False(SquadNeeds.HasAny());

        // A mission without squads counts as power 0 and so is never stronger than the player's
        // army.
        static double PowerOf(MissionData mission, int careless) =>
            mission.GetLastStageSquads(MissionDifficulty.Normal)?.Sum(squad => squad.Lower(careless).GetSquadPower()) ?? 0;
    }

    [Fact]
    public void The_academy_is_marked_while_a_scroll_for_the_squad_can_be_paid()
    {
        string scroll = FixedIds.Of("first_scroll");
        // The four kinds of scroll are removed first, so that the one added later is what makes
        // the lesson possible.
        foreach (string name in (string[])["plain_scroll", "sealed_scroll", "golden_scroll", "first_scroll"])
            Player.Inventory.RemoveMaterialById(FixedIds.Of(name));
        Player.SetGold(1_000_000);
        Assert.False(SquadNeeds.HasLesson());
        Player.Inventory.AddMaterial(scroll, 1);
        Assert.Equal((true, true), (SquadNeeds.HasLesson(), Player.PlayerHeroes.Values.Any(AbilityTraining.CanTrain)));
        // The scroll is still there, but the price in gold can't be paid, so both marks go.
        Player.SetGold(0);
        Assert.Equal((false, false), (SquadNeeds.HasLesson(), Player.PlayerHeroes.Values.Any(AbilityTraining.CanTrain)));
    }

    [Fact]
    public void No_lesson_is_marked_that_would_cost_the_echo_whom_the_next_rank_needs()
    {
        string own = Player.GetArmyUnitsList(PlayerArmyType.Default)[0].m_DbId!;
        // The only echo is held back for the hero's next rank, while eight leave somebody to spare
        // for a lesson.
        Assert.Equal((false, true), (CanTrainWith(1), CanTrainWith(8)));

        // Enters afresh with one hero of each kind and the given number of echoes of the first in
        // the squad, and tells whether he can train.
        bool CanTrainWith(int echoes)
        {
            Enter(told =>
            {
                JsonArray heroes = told["units"]!.AsArray();
                // Keeps the first hero of each kind, so that no echoes exist but those added
                // below. The squad's hero must be that first one, or the search after it finds
                // nobody and throws.
                JsonObject[] squad = [.. heroes.Select(static hero => hero!.AsObject()).DistinctBy(static hero => (string?)hero["reference_id"])];
                JsonNode hero = squad.First(hero => (string?)hero["id"] == own);
                // Clearing the array releases its nodes, which can then be added again; a node
                // that still had a parent would be refused.
                heroes.Clear();
                foreach (JsonObject one in squad) heroes.Add(one);
                for (int i = 0; i < echoes; i++)
                {
                    // The copies get their own ids and level 1, so that the hero himself is the
                    // strongest of his kind and they are the echoes.
                    JsonNode again = hero.DeepClone();
                    (again["id"], again["level"]) = ($"again-{i}", 1);
                    heroes.Add(again);
                }
            });
            // Without scrolls an echo is the only thing left to pay a lesson with.
            foreach (string name in (string[])["plain_scroll", "sealed_scroll", "golden_scroll", "first_scroll"])
                Player.Inventory.RemoveMaterialById(FixedIds.Of(name));
            Player.SetGold(1_000_000);
            return AbilityTraining.CanTrain(Player.GetHero(own)!);
        }
    }

    [Fact]
    public void Souls_are_told_of_until_they_have_called_somebody_new_and_only_once_for_a_known_hero()
    {
        // Both units need a soul material of their own. This hero is already with the player; the
        // stranger was never opened.
        UnitInfo known = Player.PlayerHeroes.Values.First(static hero => MaterialsDataStorage.Instance.Records.Any(soul => soul.UnitId == hero.GameDataId));
        UnitData stranger = UnitsDataStorage.Instance.GetHeroesByRace()
            .First(static unit => !Player.UnitsEverOpened.Contains(unit.Id) && MaterialsDataStorage.Instance.Records.Any(soul => soul.UnitId == unit.Id));
        // Souls that the player already has could give a mark of their own and spoil the first
        // check in the loop.
        foreach (IInventoryItem souls in Player.Inventory.GetSouls()) Player.Inventory.RemoveMaterialById(((MaterialPlayerItem)souls).m_Data.Id);
        // The known hero has to come first. His mark goes once it is looked at, while the
        // stranger's stays and would fail the check at the start of another round.
        foreach ((string unit, bool stays) in new[] { (known.GameDataId!, false), (stranger.Id, true) })
        {
            string soul = MaterialsDataStorage.Instance.Records.First(material => material.UnitId == unit).Id;
            Assert.False(Badges.HasNewSoulsNotification());
            Player.Inventory.AddMaterial(soul, 1000);
            Assert.True(Badges.HasNewSoulsNotification());
            Badges.RemoveNewSoulsNotification(soul);
            Assert.Equal(stays, Badges.HasNewSoulsNotification());
        }
    }

    [Fact]
    public void Of_several_of_a_kind_all_but_one_are_echoes()
    {
        string kind = Player.GetArmyUnitsList(PlayerArmyType.Default)[0].GameDataId!;
        Enter(told =>
        {
            // Three copies with equal values make four of the kind. The copies are appended, so
            // the search finds the first one again each time, and the hero who was there before is
            // not counted as an echo.
            for (int i = 0; i < 3; i++)
            {
                JsonNode again = told["units"]!.AsArray().First(hero => (string?)hero!["reference_id"] == kind)!.DeepClone();
                again["id"] = $"again-{i}";
                told["units"]!.AsArray().Add(again);
            }
        });
        Assert.Equal(["again-0", "again-1", "again-2"],
            Player.PlayerHeroes.Values.Where(hero => hero.GameDataId == kind && Player.IsEcho(hero)).Select(static hero => hero.m_DbId));
    }

    [Fact]
    public void The_weaker_of_two_is_the_echo_even_in_the_squad()
    {
        UnitInfo own = Player.GetArmyUnitsList(PlayerArmyType.Default)[0];
        Enter(told =>
        {
            // The copy is one level higher and stands in no army. It still wins, so the place in
            // the squad does not protect the weaker hero from being the echo.
            JsonNode stronger = told["units"]!.AsArray().First(hero => (string?)hero!["id"] == own.m_DbId)!.DeepClone();
            (stronger["id"], stronger["level"]) = ("stronger", own.Level + 1);
            told["units"]!.AsArray().Add(stronger);
        });
        Assert.Equal((true, false), (Player.IsEcho(Player.GetHero(own.m_DbId)!), Player.IsEcho(Player.GetHero("stronger")!)));
    }

    [Fact]
    public void Marks_without_a_list_follow_from_the_player()
    {
        // Sets the last collection so that too little time has passed for the grind's mark; the
        // eight hours further down bring it.
        Player.IdleGrindInfo.UpdateInfo(new() { ["recent_collect_timestamp"] = "2026-05-14T12:35:00Z" });
        Assert.Equal((false, true, true), (Badges.HasGrindNotification(), Badges.HasMapNotification(), Badges.NeedShowSoulStoneNotification()));
        // Its chests are for everybody.
        Player.ClearGuild();
        Assert.True(Badges.HasMapNotification());
        // Having been looked at hides the map's mark for now, not for good: it is back after the
        // clock has moved on.
        Badges.MarkMapShown();
        Assert.False(Badges.HasMapNotification());
        Clock.Advance(TimeSpan.FromHours(8));
        Assert.Equal((true, true), (Badges.HasGrindNotification(), Badges.HasMapNotification()));

        // The player has opened them all on another device, as the server tells.
        Enter(static told => told["map_chests"] = new JsonArray());
        Assert.False(Badges.HasMapNotification());
        // The server's list decides: with an empty one there is nothing to open, and a single
        // chest is enough for the mark.
        Enter(static told => told["map_chests"] = new JsonArray("spawn_1"));
        Assert.True(Badges.HasMapNotification());

        // This mark is set and cleared by calls alone, without any change to the heroes.
        Badges.NotifyNewHeroCanRankUp();
        Assert.True(Badges.HasHeroRankUpNotification());
        Badges.MarkHeroCanRankUpShown();
        Assert.False(Badges.HasHeroRankUpNotification());
    }

    [Fact]
    public void Nobody_is_called_to_the_defence_while_it_is_full()
    {
        // Battles are open to the player, so the missing mark comes from the full defence and not
        // from a locked feature.
        Assert.Equal((true, false), (Player.IsPvPAvailable(), Badges.HasDefenseTacticsNotification()));
        PlayerArmyInfo defenders = Player.Defenders!;
        // One free place among the defenders is enough to bring the mark.
        defenders.RemoveFromArmy(defenders.m_Squads[0].m_Hero.m_DbId!);
        Assert.True(Badges.HasDefenseTacticsNotification());
    }
}
