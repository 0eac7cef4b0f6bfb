using System.Text.Json.Nodes;
using Tyrmoria.Balance;

namespace Tyrmoria.Client.Tests;

/// <summary>Records that go on by themselves: nobody tells the client that a day has begun or a store is full.</summary>
public class CountersTests() : PlayerTest(("MINE.REWARD", static _ => new() { ["produce_ts"] = "2026-05-16T03:10:00Z" }))
{
    [Fact]
    public void Deals_begin_anew_with_their_day()
    {
        DealsInfo deal = Player.GetPlayerDealInfo("deal_dust_day")!;
        Assert.Equal(0, deal.GetPurchaseCount());
        Assert.Equal(1, Player.GetCurrentCycle(DealsCategory.Daily));
        Assert.True(Player.IsFreeDailyDealAvailable());

        int usedUp = 0;
        Action hear = () => usedUp++;
        PlayerProfile.OnDailyDealUpdated += hear;
        // A reply that tells no time must not make the purchase an old one.
        Player.DealPurchasedUpdateInfo("deal_breakfast", []);
        PlayerProfile.OnDailyDealUpdated -= hear;
        // There are others, and the last one is called for as well.
        Assert.Equal((1, 1, true), (usedUp, Player.GetPlayerDealInfo("deal_breakfast")!.GetPurchaseCount(), Player.IsFreeDailyDealAvailable()));
        foreach (DealsData free in Player.FreeDailyDeals.ToArray()) Player.DealPurchasedUpdateInfo(free.Id, new() { ["count"] = free.MaxPurchases });
        Assert.False(Player.IsFreeDailyDealAvailable());

        Clock.Advance(TimeSpan.FromDays(2));
        Assert.Equal((0, true), (Player.GetPlayerDealInfo("deal_breakfast")!.GetPurchaseCount(), Player.IsFreeDailyDealAvailable()));
        Assert.Equal((1 + 2) % (DealsDataStorage.Instance.MaxCycleDaily + 1), Player.GetCurrentCycle(DealsCategory.Daily));

        Enter(told => told.Remove("deal_cycles"));
        Assert.Equal(0, Player.GetCurrentCycle(DealsCategory.Weekly));
    }

    [Fact]
    public void Deals_take_turns_once_a_day_also_when_the_clock_is_put_right_and_when_midnight_strikes()
    {
        DateTime evening = ServerTime.UtcNow.Date.AddHours(23);
        int count = DealsDataStorage.Instance.MaxCycleDaily + 1, today = CycleAt(evening);
        Assert.Equal((today + 2) % count, CycleAt(evening.AddDays(2)));
        Assert.Equal(today, CycleAt(evening));
        Assert.Equal((today + 1) % count, CycleAt(evening.AddHours(1)));
        Assert.Equal((today + 1) % count, CycleAt(evening.AddHours(2)));

        int CycleAt(DateTime time)
        {
            ServerTime.Update(time, 0);
            return Player.GetCurrentCycle(DealsCategory.Daily);
        }
    }

    [Fact]
    public void The_mine_keeps_its_running_tick_unless_it_was_full()
    {
        MineLevelData level = GameData.Instance.Mine.GetMineLevelData(Player.MineInfo.m_Level)!;
        DateTime start = Player.MineInfo.LastCollectionDateTime;
        int ticks = (int)((ServerTime.UtcNow - start).TotalSeconds / level.ProduceTime), crystals = Player.Gems;
        Assert.InRange(ticks * level.GemsPerTick, 1, level.GemsStorageCapacity - 1);
        Assert.True(Player.MineInfo.TryCollectProducedCrystals());
        Assert.Equal((crystals + ticks * level.GemsPerTick, start.AddSeconds(ticks * level.ProduceTime)),
            (Player.Gems, Player.MineInfo.LastCollectionDateTime));
        Assert.False(Player.MineInfo.TryCollectProducedCrystals());

        Clock.Advance(TimeSpan.FromDays(30));
        Assert.True(Player.MineInfo.IsStorageFilled());
        Player.MineInfo.TryCollectProducedCrystals();
        Answer();
        Assert.Equal(new DateTime(2026, 5, 16, 3, 10, 0), Player.MineInfo.LastCollectionDateTime);
    }

    [Fact]
    public void The_first_stage_of_a_floor_opens_its_variants()
    {
        TowerInfo tower = Player.Tower;
        TowerStageData[] floor = [.. TowerStagesDataStorage.Instance.Records.Where(static stage => stage.Order == 14)];
        Assert.Equal((2, 10, 55), (floor.Length, tower.MaximumCompletedTowerOrder, tower.GetEnergyAmount()));
        Assert.False(tower.IsTowerStageAvailable(floor[0]));
        tower.MaximumCompletedTowerOrder = 13;
        tower.CompleteTowerStage(floor[1]);
        Assert.Equal((14, false, true), (tower.MaximumCompletedTowerOrder, tower.IsTowerStageCompleted(floor[0]), tower.IsTowerStageCompleted(floor[1])));
        tower.CompleteTowerStage(floor[0]);
        Assert.True(tower.IsTowerStageCompleted(floor[0]));

        tower.TryResetTowerSeason();
        Assert.Equal(14, tower.MaximumCompletedTowerOrder);
        Clock.Advance(TimeSpan.FromDays(16));
        tower.TryResetTowerSeason();
        Assert.Equal((-1, GameData.Instance.Tower.MaxEnergy), (tower.MaximumCompletedTowerOrder, tower.GetEnergyAmount()));
    }

    [Theory]
    [InlineData(0, true, 1)]
    [InlineData(3, false, 3)]
    [InlineData(3, true, 4)]
    public void A_dungeon_is_open_up_to_the_stage_after_the_last_finished_one(int reached, bool isDone, int open)
    {
        DungeonData data = DungeonsDataStorage.Instance.Records.First(static dungeon => !dungeon.AvailableDays.Contains(DayOfWeek.Thursday));
        DungeonInfo dungeon = new(new JsonObject { ["id"] = data.Id, ["max_order"] = reached, ["done"] = isDone, ["paid_aval_ends"] = "" });
        Assert.True(dungeon.IsDungeonStageAvailable(open));
        Assert.False(dungeon.IsDungeonStageAvailable(open + 1));
        Assert.False(dungeon.IsAvailable());
        dungeon.UnlockDungeon(ServerTime.UtcNow.AddHours(1));
        Assert.True(dungeon.IsAvailable());
    }

    [Fact]
    public void What_was_gathered_away_from_home_waits_until_the_chest_is_full()
    {
        IdleGrindInfo grind = Player.IdleGrindInfo;
        Assert.Equal((false, false, DateTime.MaxValue), (grind.CanCollectRewards(), grind.CanCollectMaxRewards(), grind.GetTimeToCollectMaxRewards()));
        grind.UpdateInfo(new()
        {
            ["instant_collect_price_step"] = 2, ["instant_collect_price_step_refresh_next"] = "2026-05-15T00:00:00Z",
            ["recent_collect_timestamp"] = "2026-05-14T12:35:00Z"
        });
        Assert.Equal((true, false, GameData.Instance.IdleGrind.GetInstantCollectPrice(step: 2)),
            (grind.CanCollectRewards(), grind.CanCollectMaxRewards(), grind.GetInstantCollectPrice()));
        Clock.Advance(TimeSpan.FromHours(6));
        Assert.Equal((true, 0), (grind.CanCollectMaxRewards(), grind.GetInstantCollectStep()));
    }

    [Fact]
    public void Many_changes_in_a_frame_are_counted_once()
    {
        int counted = 0;
        Action count = () => counted++;
        GameUpdater.Instance.Reset();
        GameUpdater.OnUnitsRedPointUpdate += count;
        for (int i = 0; i < 3; i++) Player.AddGold(1);
        FrameLoop.Tick(0.02);
        FrameLoop.Tick(0.02);
        GameUpdater.OnUnitsRedPointUpdate -= count;
        Assert.Equal(1, counted);
    }
}
