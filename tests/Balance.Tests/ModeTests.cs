/*
 * Checks the modes beside the campaign: dungeons, scouts, world bosses, the tower, events and the
 * login calendar. Each test loads the small balance and reads the records back from their
 * storages. What they share is the question of order and gaps: how lists are sorted, from where
 * stages count, and what is returned for a number that has no entry.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Balance.Tests;

public class ModeTests
{
    [Fact]
    public void A_dungeon_has_its_rungs_in_order_and_its_days()
    {
        // The list names the second rung first and a missing one between. The levels still come
        // out as rung_1 and rung_2, so their order does not come from this list.
        List<string> log = SmallBalance.Logged(() => SmallBalance.Load(document =>
            document.Record("dungeons", "cellar")["missions"] = new JsonArray("rung_2", "gone", "rung_1")));
        DungeonData dungeon = DungeonsDataStorage.Instance.GetById("cellar")!;
        Assert.Equal(["rung_1", "rung_2"], dungeon.Levels.Select(rung => rung.Id));
        Assert.Contains(log, line => line.EndsWith("no dungeon mission 'gone'"));
        Assert.Equal([DayOfWeek.Monday, DayOfWeek.Sunday], dungeon.AvailableDays);
        Assert.Equal("rare_dust", dungeon.Levels[0].GetRewardForStage(1)!.GetRewardMaterial()!.Id);
        // Stages count from 1, and a stage without a reward gives null.
        Assert.Null(dungeon.Levels[0].GetRewardForStage(2));
    }

    [Fact]
    public void Scouts_bosses_and_the_tower_place_what_they_name()
    {
        SmallBalance.Load();
        ScoutMissionData scout = ScoutMissionsDataStorage.Instance.GetById("scout")!;
        Assert.Equal(("wolf_hard", "wolf_2"), (scout.GetSquads(1)!.Single().Id, scout.GetSquads(2)!.Single().Id));
        Assert.Equal((BattleBackgroundType.Forest, "chest"), (scout.Background, scout.LootboxId));

        WorldBossMissionData boss = WorldBossMissionsDataStorage.Instance.GetById("boss")!;
        // Only stage 2 has an entry. The others get 0, and the bonus of a neighbour is not carried
        // over.
        Assert.Equal((0, 10, 0), (boss.GetBossLevelBonus(1), boss.GetBossLevelBonus(2), boss.GetBossLevelBonus(3)));

        // There are two records but the highest order is 1, so it must not be used as their
        // number.
        Assert.Equal(1, TowerStagesDataStorage.Instance.MaxStageOrder);
        Assert.Equal([false, true], TowerStagesDataStorage.Instance.Records.Select(stage => stage.IsBonusStage()));
    }

    [Fact]
    public void Events_keep_their_order()
    {
        SmallBalance.Load();
        Assert.Equal([100, 300], AlchemyEventsDataStorage.Instance.GetById("brew")!.Rewards.Select(reward => reward.RequiredPoints));
        FieldOfDreamsQuestsDataStorage quests = FieldOfDreamsQuestsDataStorage.Instance;
        // Past the end every order gives q0 and the list does not go round: 7 would otherwise be
        // q1, the odd place. A negative order gives null.
        Assert.Equal([null, "q0", "q1", "q0", "q0"], new[] { -1, 0, 1, 2, 7 }.Select(order => quests.GetQuestDataByOrder(order)?.Id));
        // A quest whose type is Unknown still stays in the list, so the orders of the others do
        // not shift.
        Assert.Equal([FODEventQuestType.PvPWin, FODEventQuestType.Unknown], quests.Records.Select(quest => quest.QuestType));
    }

    [Fact]
    public void The_login_calendar_repeats_its_last_cycle()
    {
        SmallBalance.Load();
        LoginQuestsDataStorage calendar = LoginQuestsDataStorage.Instance;
        // After cycle 0 comes 1, and 1 follows itself. A number beyond the last cycle is returned
        // as it is, so 3 stays 3 although even cycle 2 has no data.
        Assert.Equal((1, 1, 3), (calendar.GetNextCycleNumber(0), calendar.GetNextCycleNumber(1), calendar.GetNextCycleNumber(3)));
        Assert.Null(calendar.GetCycleData(2));
        Assert.Equal("dusts", calendar.GetCycleData(0)!.Single().LootId);
        // A login day may have no loot, so LootId has to be checked for null.
        Assert.Null(calendar.GetCycleData(1)!.Single().LootId);
    }
}
