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
    sealed class Castle : Scene
    {
        protected override void Open()
        {
            Node scene = new("scene");
            scene.Add(new UIManager(scene));
        }
    }

    [Fact]
    public void A_victory_leads_to_the_next_floor_unless_a_gift_lies_here()
    {
        SamplePlayer.Enter(static profile => (profile["the_tower"]!["tower_energy"], profile["the_tower"]!["relevant_stages"],
            profile["the_tower"]!["aval_stages"]) = (100, new JsonArray(), new JsonArray()));
        List<string?> begun = [];
        ScriptedLine.Use(
            ("THE_TOWER.MISSION.START", payload =>
            {
                begun.Add((string?)payload["tower_stage_id"]);
                return new()
                {
                    ["token"] = "up", ["the_tower"] = new JsonObject { ["tower_energy"] = 90, ["tower_update_energy_ts"] = "2026-05-14T18:00:00Z" }
                };
            }),
            ("THE_TOWER.MISSION.END", static _ => []));
        BattleControllerBehaviour.Host = new PlayerBattleHost();
        BattleScene.Register();
        TowerStageData[] floors =
            [.. TowerStagesDataStorage.Instance.Records.Where(static stage => !stage.IsBonusStage()).OrderBy(static stage => stage.Order)];
        Battles.Begin(new TowerMissionConfig(floors[0]));
        Scenes.Load(SceneNames.Battle);
        for (int floor = 0; floor < 2; floor++)
        {
            Assert.True(Host.RunUntil(static () => Shown<Button>().Any(static button => button.Name == "ToBattleContainer"), 20),
                "there is no way into the fight");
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

        // Who has come far and wins behind a door that was left out isn't led to what is already won.
        foreach (TowerStageData won in TowerStagesDataStorage.Instance.Records.Where(static stage => stage.Order <= 5))
            PlayerProfile.Instance.Tower.CompleteTowerStage(won);
        TowerStageData low = floors.First(static floor => floor.Order == 2);
        TowerOutcome.Victory(low, null).BottomRight!.Click!();
        Assert.Equal(6, ((TowerMissionConfig)Battle.gameState.restartGame.Mission!).Data.Order);
        // Unless the player went there for it.
        TowerOutcome.Victory(low, null, isRepeated: true).BottomRight!.Click!();
        Assert.Equal(2, ((TowerMissionConfig)Battle.gameState.restartGame.Mission!).Data.Order);
    }

    /// <summary>Whoever couldn't win behind the other door felt stuck.</summary>
    [Theory, InlineData("a gift that leads up", true), InlineData("a gift", false)]
    public void A_gift_says_which_floor_it_opens(string moment, bool opens)
    {
        Preview.Play(Preview.Find($"TowerDialog/{moment}")!, Host);
        Assert.Equal(opens, Shown<Label>().Any(static label => label.Text == Localization.Format("tower_gift_opens", 6)));
    }

    /// <summary>Whoever has chosen others for the rules of a floor doesn't choose them anew for each try, and no try costs anything until one is won.</summary>
    [Fact]
    public void A_lost_floor_is_tried_again_at_once_with_the_same_squad_and_all_energy()
    {
        PlayerProfile player = SamplePlayer.Enter(static profile => profile["the_tower"]!["tower_energy"] = 100);
        List<string> told = [];
        ScriptedLine.Use(("THE_TOWER.MISSION.START", _ => Tell("begun", 92)), ("THE_TOWER.MISSION.LOST", _ => Tell("lost", 100)));
        BattleControllerBehaviour.Host = new PlayerBattleHost();
        BattleScene.Register();
        PlayerArmyInfo army = player.GetArmy(PlayerArmyType.Default)!;
        TowerStageData floor = TowerStagesDataStorage.Instance.Records.Last(stage => !army.IsArmyMatchTowerStageConditions(stage));
        Battles.Begin(new TowerMissionConfig(floor));
        Scenes.Load(SceneNames.Battle);
        Assert.True(Host.RunUntil(static () => Shown<Button>().Any(static button => button.Name == "ToBattleContainer"), 20), "there is no way into the fight");
        Host.Run(0.5);
        foreach (UnitInfo hero in player.GetArmyUnitsList(PlayerArmyType.Default))
            if (!army.IsArmyMatchTowerStageConditions(floor) && Array.Exists(floor.Conditions, condition => condition.Concerns(hero.GetData()!)))
                army.RemoveFromArmy(hero.m_DbId!);
        List<UnitInfo> chosen = player.GetArmyUnitsList(PlayerArmyType.Default);
        for (int attempt = 0; attempt < 2; attempt++)
        {
            Assert.Equal(chosen, player.GetArmyUnitsList(PlayerArmyType.Default));
            Shown<Button>().Single(static button => button.Name == "ToBattleContainer").Click.Raise();
            Reach(BattleState.StageInProgress);
            UIManager.Instance!.BattleContexts!.gameState.isSurrender = true;
            Assert.True(Host.RunUntil(static () => UIManager.Instance!.IsDialogShown<DefeatDialog>(), 20), "the result never comes");
            Assert.Contains(Shown<Label>(), static label => label.Text == Localization.Get("battle_retreated"));
            Host.Run(3);
            Assert.Equal(100, player.Tower.GetEnergyAmount());
            Shown<Button>().Single(static button => button.Name == "BtnBotRight").Click.Raise();
            Assert.True(Host.RunUntil(static () => Shown<Button>().Any(static button => button.Name == "ToBattleContainer"), 20), "there is no second try");
            Host.Run(0.5);
        }
        Assert.Equal(["begun", "lost", "begun", "lost"], told);

        JsonObject Tell(string what, int energy)
        {
            told.Add(what);
            return new()
            {
                ["token"] = "up", ["the_tower"] = new JsonObject { ["tower_energy"] = energy, ["tower_update_energy_ts"] = "2026-05-14T18:00:00Z" }
            };
        }
    }

    public enum Way { TurnsRound, Fights, IsRefusedTwice }

    /// <summary>Two heroes too many are sent to rest, and the player turns round before the first blow or after the last one, or has to.</summary>
    [Theory, InlineData(Way.TurnsRound), InlineData(Way.Fights), InlineData(Way.IsRefusedTwice)]
    public void A_floor_that_keeps_heroes_out_leaves_the_squad_as_it_was(Way way)
    {
        PlayerProfile player = SamplePlayer.Enter(static profile => profile["the_tower"]!["tower_energy"] = 100);
        player.ClearGuild();
        List<string> sent = [];
        ScriptedLine.Use(
            ("ARMY.UPDATE", _ => { sent.Add("ARMY.UPDATE"); return []; }),
            ("THE_TOWER.MISSION.START", _ => way == Way.IsRefusedTwice ? new() { ["code"] = ErrorCode.FightOfPastSeason } : new()
            {
                ["token"] = "up", ["the_tower"] = new JsonObject { ["tower_energy"] = 90, ["tower_update_energy_ts"] = "2026-05-14T18:00:00Z" }
            }));
        BattleControllerBehaviour.Host = new PlayerBattleHost();
        BattleStartHelper.ExitScene = PlayerBattleHost.TurnAway;
        BattleScene.Register();
        TransitionScene.Register();
        Scenes.Register(SceneNames.Castle, static () => new Castle());
        Scenes.Load(SceneNames.Castle);
        Host.Run();
        PlayerArmyInfo army = player.GetArmy(PlayerArmyType.Default)!;
        (UnitInfo, int)[] usual = Places();
        TowerStageData floor = TowerStagesDataStorage.Instance.Records.First(stage => !stage.IsBonusStage() && !army.IsArmyMatchTowerStageConditions(stage));

        Battles.Begin(new TowerMissionConfig(floor));
        Assert.True(Host.RunUntil(static () => Shown<Button>().Any(static button => button.Name == "ToBattleContainer"), 20), "there is no way into the fight");
        Host.Run(0.5);
        foreach (UnitInfo hero in player.GetArmyUnitsList(PlayerArmyType.Default))
            if (!army.IsArmyMatchTowerStageConditions(floor) && Array.Exists(floor.Conditions, condition => condition.Concerns(hero.GetData()!)))
                army.RemoveFromArmy(hero.m_DbId!);
        if (way == Way.IsRefusedTwice)
        {
            for (int press = 0; press < 2; press++)
            {
                Shown<Button>().Single(static button => button.Name == "ToBattleContainer").Click.Raise();
                Host.Run(0.4);
            }
        }
        else if (way == Way.Fights)
        {
            Shown<Button>().Single(static button => button.Name == "ToBattleContainer").Click.Raise();
            Reach(BattleState.StageInProgress);
            Assert.NotEqual(usual.Length, army.CountUnits());
            UIManager.Instance!.LoadScene(SceneNames.Castle);
        }
        else
        {
            InputState.PressKey(Key.Escape);
            InputState.ReleaseKey(Key.Escape);
        }
        Assert.True(Host.RunUntil(static () => Scenes.ActiveName == SceneNames.Castle, 20), "there is no way out");
        Host.Run(0.5);
        Assert.Equal(usual, Places());
        Assert.Empty(sent);
        // Whoever turns round stands at the Tower again.
        Assert.Equal(way == Way.TurnsRound, UIManager.Instance!.IsDialogShown<TowerDialog>());

        (UnitInfo, int)[] Places() => [.. army.m_Squads.Select(static squad => (squad.m_Hero, squad.m_SquadIndex))];
    }
}
