using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>Up the stairs without going home between two floors.</summary>
public sealed class TowerFightTests : BattleTest
{
    [Fact]
    public void A_victory_leads_to_the_next_floor_unless_a_gift_lies_here()
    {
        SamplePlayer.Enter(static profile => (profile["the_tower"]!["tower_energy"], profile["the_tower"]!["relevant_stages"], profile["the_tower"]!["aval_stages"]) = (100, new JsonArray(), new JsonArray()));
        List<string?> begun = [];
        ScriptedLine.Use(
            ("THE_TOWER.MISSION.START", payload => { begun.Add((string?)payload["tower_stage_id"]); return new() { ["token"] = "up", ["the_tower"] = new JsonObject { ["tower_energy"] = 90, ["tower_update_energy_ts"] = "2026-05-14T18:00:00Z" } }; }),
            ("THE_TOWER.MISSION.END", static _ => []));
        BattleControllerBehaviour.Host = new PlayerBattleHost();
        BattleScene.Register();
        TowerStageData[] floors = [.. TowerStagesDataStorage.Instance.Records.Where(static stage => !stage.IsBonusStage()).OrderBy(static stage => stage.Order)];
        Battles.Begin(new TowerMissionConfig(floors[0]));
        Scenes.Load(SceneNames.Battle);
        for (int floor = 0; floor < 2; floor++)
        {
            Assert.True(Host.RunUntil(static () => Shown<Button>().Any(static button => button.Name == "ToBattleContainer"), 20), "there is no way into the fight");
            Host.Run(0.5);
            Shown<Button>().Single(static button => button.Name == "ToBattleContainer").Click.Raise();
            Reach(BattleState.StageInProgress);
            if (floor > 0) break;
            Assert.True(Host.RunUntil(static () => UIManager.Instance!.IsDialogShown<VictoryDialog>(), 150), "the result never comes");
            Host.Run(3);
            Shown<Button>().Single(static button => button.Name == "ButtonBottomRight").Click.Raise();
        }
        Assert.Equal([floors[0].Id, floors[1].Id], begun);
        TowerStageData gift = TowerStagesDataStorage.Instance.Records.First(static stage => stage.IsBonusStage());
        PlayerProfile.Instance.Tower.CompleteTowerStage(floors[gift.Order]);
        Assert.Equal("btn_tower", TowerOutcome.Victory(floors[gift.Order], null).BottomRight?.Term);
    }
}
