using System.Text.Json.Nodes;
using Tyrmoria.Balance;

namespace Tyrmoria.Client.Tests;

public class TowerTests : PlayerTest
{
    static readonly JsonObject s_Left = new() { ["tower_energy"] = 1, ["tower_update_energy_ts"] = "2026-05-14T18:00:00Z" };

    static TowerInfo Tower => Player.Tower;
    static TowerStageData Stage(int floor, bool isGift = false) =>
        TowerStagesDataStorage.Instance.Records.First(stage => stage.Order == floor - 1 && stage.IsBonusStage() == isGift);

    static JsonObject Refused(int code) => new() { ["code"] = code, ["the_tower"] = s_Left.DeepClone() };

    static void EnterTower(int energy, string since) => Enter(profile => profile["the_tower"] = new JsonObject
    {
        ["tower_energy"] = energy, ["tower_update_energy_ts"] = since, ["relevant_stages"] = new JsonArray(Stage(4).Id), ["aval_stages"] = new JsonArray(),
    });

    [Fact]
    public void The_first_door_of_a_floor_opens_the_others()
    {
        EnterTower(50, "2026-05-14T18:00:00Z");
        Assert.True(Tower.IsTowerStageAvailable(Stage(5)) && !Tower.IsTowerStageAvailable(Stage(6)));
        Tower.CompleteTowerStage(Stage(5));
        Assert.True(Tower.IsTowerStageCompleted(Stage(5)) && !Tower.IsTowerStageCompleted(Stage(5, isGift: true)) && Tower.IsTowerStageAvailable(Stage(6)));
        Tower.CompleteTowerStage(Stage(5, isGift: true));
        Assert.True(Tower.IsTowerStageCompleted(Stage(5, isGift: true)));
    }

    /// <summary>The gift leads past the fight beside it, which stays open however far the player climbs.</summary>
    [Fact]
    public void A_door_that_was_left_out_comes_before_those_further_up()
    {
        EnterTower(50, "2026-05-14T18:00:00Z");
        foreach (TowerStageData done in new[] { Stage(5, isGift: true), Stage(6), Stage(7) }) Tower.CompleteTowerStage(done);
        Assert.Equal(Stage(5), Tower.NextOpenStage(Stage(2)));
        Assert.Equal(Stage(8), Tower.NextOpenStage(Stage(6)));
        Tower.CompleteTowerStage(Stage(5));
        Assert.Equal(Stage(8), Tower.NextOpenStage(Stage(5)));
    }

    [Fact]
    public void A_victory_behind_a_door_that_was_won_before_is_a_repeated_one()
    {
        EnterTower(50, "2026-05-14T18:00:00Z");
        ScriptedLine.Use(("THE_TOWER.MISSION.END", static _ => []));
        foreach (bool isRepeated in (ReadOnlySpan<bool>)[false, true])
        {
            TowerClimb.Win(new(Stage(5)), static _ => { });
            Answer();
            Assert.Equal(isRepeated, TowerClimb.IsLastRepeated);
        }
    }

    /// <summary>Once a day: a dot that only a fight can press away would be a nuisance to whoever has had enough of stairs.</summary>
    [Fact]
    public void Energy_that_grows_no_more_is_told_until_the_player_has_looked()
    {
        EnterTower(GameData.Instance.Tower.MaxEnergy - 1, ServerTime.UtcNow.ToString("O"));
        UINotificationsManager.Instance.Reset();
        Assert.False(UINotificationsManager.Instance.HasTowerNotification());
        EnterTower(GameData.Instance.Tower.MaxEnergy, ServerTime.UtcNow.ToString("O"));
        Assert.True(UINotificationsManager.Instance.HasTowerNotification());
        UINotificationsManager.Instance.MarkTowerShown();
        Assert.False(UINotificationsManager.Instance.HasTowerNotification());
    }

    [Fact]
    public void A_gift_that_is_refused_is_not_taken()
    {
        EnterTower(50, "2026-05-14T18:00:00Z");
        ScriptedLine.Use(("THE_TOWER.CLAIM.REWARD", static _ => Refused(ErrorCode.NoEnergyForGift)));
        TowerClimb.Refusal? refusal = null;
        TowerClimb.TakeGift(Stage(5, isGift: true), static _ => Assert.Fail("It was refused"), reason => refusal = reason);
        Answer();
        Assert.Equal((TowerClimb.Refusal.NoEnergy, false, 1), (refusal, Tower.IsTowerStageCompleted(Stage(5, isGift: true)), Tower.GetEnergyAmount()));
    }

    [Fact]
    public void Crystals_come_back_when_there_was_no_room_for_energy()
    {
        EnterTower(50, "2026-05-14T18:00:00Z");
        ScriptedLine.Use(("THE_TOWER.BUY_ENERGY", static _ => Refused(ErrorCode.TowerEnergyFull)));
        int before = Player.Gems;
        bool isFull = false;
        Assert.True(TowerClimb.TryBuyEnergy(static () => Assert.Fail("It was refused"), () => isFull = true));
        Assert.Equal(before - GameData.Instance.Tower.BuyEnergyCost, Player.Gems);
        Answer();
        Assert.Equal((true, before), (isFull, Player.Gems));
    }

    [Fact]
    public void A_season_that_ends_leads_back_to_the_bottom_with_all_energy()
    {
        EnterTower(3, "2026-05-14T15:00:00Z");
        Assert.Equal(3 + 3 * GameData.Instance.Tower.EnergyRegenPerHour, Tower.GetEnergyAmount());
        Tower.TryResetTowerSeason();
        Assert.Equal(3, Tower.MaximumCompletedTowerOrder);
        Clock.Advance(TimeSpan.FromHours(6));
        Tower.TryResetTowerSeason();
        Assert.Equal((-1, true), (Tower.MaximumCompletedTowerOrder, Tower.IsMaxTowerEnergy()));
    }

    /// <summary>Whoever may join keeps the floor's rules, and whoever may not would break them.</summary>
    [Fact]
    public void A_floor_lets_in_as_many_as_its_rules_allow()
    {
        PlayerArmyInfo army = Player.GetArmy(PlayerArmyType.Default)!;
        HashSet<bool> answers = [];
        foreach (TowerStageData stage in TowerStagesDataStorage.Instance.Records.Where(static stage => stage.Conditions.Length > 0))
        {
            army.m_Squads.Clear();
            foreach (UnitInfo hero in Player.PlayerHeroes.Values)
            {
                bool mayJoin = army.MayJoin(hero, stage);
                answers.Add(mayJoin);
                army.AddToArmy(hero, 0);
                Assert.Equal(mayJoin, army.IsArmyMatchTowerStageConditions(stage));
                if (!mayJoin) army.RemoveFromArmy(hero.m_DbId!);
            }
        }
        Assert.Equal(2, answers.Count);
    }
}
