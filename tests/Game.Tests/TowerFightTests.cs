using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>From the door of a floor through its fight and back to the stairs.</summary>
public sealed class TowerFightTests : BattleTest
{
    const int Gold = 321;

    static Button? ToBattle => Shown<Button>().FirstOrDefault(static button => button.Name == "ToBattleContainer");

    [Fact]
    public void A_floor_is_fought_for_paid_for_and_leads_to_the_next()
    {
        PlayerProfile player = SamplePlayer.Enter(static profile => (profile["the_tower"]!["relevant_stages"], profile["the_tower"]!["aval_stages"]) = (new JsonArray(), new JsonArray()));
        BattleControllerBehaviour.Host = new PlayerBattleHost();
        BattleScene.Register();
        TowerStageData stage = TowerStagesDataStorage.Instance.Records.First(static stage => stage.Order == 0);
        ScriptedLine.Use(("THE_TOWER.MISSION.START", payload =>
        {
            Assert.Equal(stage.Id, (string?)payload["tower_stage_id"]);
            return new JsonObject { ["token"] = "a candle", ["the_tower"] = new JsonObject { ["tower_energy"] = 7, ["tower_update_energy_ts"] = "2026-05-14T18:00:00Z" } };
        }), ("THE_TOWER.MISSION.END", static payload =>
        {
            Assert.Equal("a candle", (string?)payload["token"]);
            return new JsonObject { ["reward"] = new JsonObject { ["heroes"] = new JsonArray(), ["equipment"] = new JsonArray(), ["materials"] = new JsonArray(), ["gold"] = Gold, ["crystals"] = 0 } };
        }));
        int gold = player.Gold;
        Battles.Begin(new TowerMissionConfig(stage));
        Scenes.Load(SceneNames.Battle);
        Assert.True(Host.RunUntil(static () => ToBattle is not null, 10), "there is no way into the fight");
        Host.Run(0.5);
        ToBattle!.Click.Raise();
        Reach(BattleState.StageInProgress);
        Assert.Equal(7, player.Tower.GetEnergyAmount());
        Assert.True(Host.RunUntil(static () => UIManager.Instance!.IsDialogShown<VictoryDialog>(), 150), "the result never comes");
        Assert.Equal((gold + Gold, 0), (player.Gold, player.Tower.MaximumCompletedTowerOrder));
    }
}
