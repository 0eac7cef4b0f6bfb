using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>One long fight: the power fails in its second stage, and it goes on where it stood.</summary>
public sealed class DungeonBattleTests : BattleTest
{
    readonly TemporaryDataFolder m_Folder = new();

    public override void Dispose()
    {
        base.Dispose();
        m_Folder.Dispose();
    }

    static Dictionary<string, float> Health() => Battle.meta.groups.value.PlayerLiveUnits.Where(static unit => unit.hasPlayerDataId)
        .ToDictionary(static unit => unit.playerDataId.Value, static unit => unit.health.Value);

    /// <summary>The server would refuse the fight after the whole line-up.</summary>
    [Fact]
    public void Nobody_lines_up_for_a_dungeon_that_has_closed_at_midnight()
    {
        Preview.Play(Preview.Find("EndlessDungeonDialog/usual")!, Host);
        ServerTime.Update(ServerTime.UtcNow.Date.AddDays(1).AddSeconds(1), 0);
        Shown<Button>().First(static button => button.Text == Localization.Get("btn_to_battle")).Click.Raise();
        Host.Run(0.2);
        Assert.Equal((true, null), (UIManager.Instance!.IsDialogShown<DungeonsSpendCrystalsDialog>(), BattleControllerBehaviour.BattleToStart));
    }

    /// <summary>The chest's gold stood on the card as well as below it, and less came than both said.</summary>
    [Fact]
    public void A_depth_brings_the_gold_of_its_card_and_that_of_the_chest()
    {
        Preview.Play(Preview.Find("EndlessDungeonDialog/usual")!, Host);
        int depth = Number(Shown<Label>().First(static label => label.Name == "LevelNumberText"));
        DungeonMissionData level = DungeonsManager.Instance.GetDungeonByNumber(0)!.Data!.Levels[depth - 1];
        DungeonReward[] rewards = [.. Enumerable.Range(0, level.GetStagesAmount()).Select(stage => level.GetRewardForStage(stage)!)];
        LootboxData chest = rewards[^1].GetRewardLootbox()!;
        Assert.Equal(rewards.Sum(static reward => reward.m_Gold) + (chest.GoldMin + chest.GoldMax) / 2, Gold("RewardCells") + Gold("MainRewardCells"));

        static int Gold(string cells) => Shown<Widget>().Where(cell => cell.Name == cells)
            .Where(static cell => Shown<Widget>([cell]).Any(static part => part is Icon { Drawing: "i_gold" }))
            .Select(static cell => Number(Shown<Label>([cell]).First(static label => label.Text.Length > 0))).First();

        static int Number(Label label) => int.Parse(string.Concat(label.Text.Where(char.IsAsciiDigit)));
    }

    [Fact]
    public void A_fight_goes_on_with_its_wounds_and_pays_for_every_stage()
    {
        DungeonInfo dungeon = SampleDungeons.Enter(attempts: 1);
        DungeonMissionData level = dungeon.Data!.Levels[0];
        BattleControllerBehaviour.Host = new PlayerBattleHost { IsAutoBattleOn = true, IsBattleSpeedUpped = true };
        BattleScene.Register();
        JsonObject? report = null;
        int starts = 0;
        ScriptedLine.Use(("DUNGEONS.MISSION.START", _ => new JsonObject { ["token"] = $"fight {++starts}" }), ("DUNGEONS.MISSION.END", payload =>
        {
            report = payload;
            return new JsonObject
            {
                ["reward"] = new JsonObject
                {
                    ["heroes"] = new JsonArray(), ["equipment"] = new JsonArray(), ["materials"] = new JsonArray(), ["gold"] = 77, ["crystals"] = 0
                }
            };
        }));
        BattleControllerBehaviour.BattleToStart = new DungeonMissionConfig(level, 1);
        Scenes.Load(SceneNames.Battle);
        PressTarget("tactics.to_battle");
        Assert.True(Host.RunUntil(static () => Battle is { gameState: { hasStage: true, stage.Current: 2 } } && State == BattleState.StageInProgress, 300),
            "the second stage never comes");
        Assert.Equal((1, 0), (starts, DungeonsManager.Instance.GetAvailableAttempts()));
        string price = BattleOutcome.Of(Battle).PriceOfRetreat(Battle);
        Assert.Contains(Localization.Format("dungeon_kept", 1, level.GetStagesAmount()), price);
        Assert.Contains(Localization.Format("attempts_amount", 0), price);

        JsonObject save = DungeonsManager.LoadDungeonMissionSave("fight 1", level.Id)!;
        Dictionary<string, float> kept = save["squads"]!.AsArray()
            .ToDictionary(static squad => (string)squad!["heroDbId"]!, static squad => (float)squad!["hp"]!);
        // Nobody ends this scene in an orderly way.
        BattleControllerBehaviour.BattleToStart = new DungeonMissionConfig(level, save);
        Scenes.Load(SceneNames.Battle);
        Assert.True(Host.RunUntil(static () => UIManager.Instance?.BattleContexts is { gameState.hasState: true } && State == BattleState.StagePreloadingAssets,
            60), "the fight doesn't go on");
        Assert.Equal((2, 2), (Battle.gameState.stage.Current, GameTime.TimeScale));
        Assert.Equal(kept, Health());
        Assert.Contains(Battle.meta.groups.value.PlayerLiveUnits, static unit => unit.health.Value < unit.maxHealth.Value);

        int gold = PlayerProfile.Instance.Gold;
        Assert.True(Host.RunUntil(static () => UIManager.Instance!.IsDialogShown<RewardDialog>(), 900), "the reward is never seen");
        Assert.Equal((1, gold + 77, "fight 1"), (starts, PlayerProfile.Instance.Gold, (string?)report!["token"]));
        Assert.Null(DungeonsManager.LoadDungeonMissionSave("fight 1", level.Id));
    }
}
