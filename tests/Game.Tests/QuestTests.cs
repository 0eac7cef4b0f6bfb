using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;
using SkiaSharp;
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

public sealed class QuestTests : GameTest
{
    /// <summary>Whoever presses "Claim" again and again, fast or slowly, has everything soon and isn't led away by the last press.</summary>
    [Theory, InlineData(0.2), InlineData(2.5)]
    public void Rewards_are_claimed_one_press_after_another(double pause)
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        QuestsDialogPreview.Show(QuestsDialog.TabType.Daily, steps: [99, 99, 0]);
        Host.Run(0.5);
        int Waiting() =>
            QuestsManager.Instance.DailyQuestsSystem.Quests.Count(static quest => quest.IsOpened() && quest.GetActualQuestVariant()?.IsCompleted() == true);
        int waiting = Waiting();
        Assert.InRange(waiting, 3, 20);
        // The first place is left for last: when the second one has nothing more to give, its press leads nowhere.
        SKRect[] places = [.. Shown<Button>().Where(static button => button.Name == "ButtonGoDone").Take(2).Select(static button => button.WorldBox)];
        foreach (SKRect place in places.Reverse())
            for (int i = 0; i <= waiting; i++)
            {
                Vector2 at = new Vector2(place.MidX, place.MidY) * Interface.Scale;
                InputState.Press(InputState.Mouse, at);
                Host.Run();
                InputState.Release(InputState.Mouse, at);
                Host.Run(pause);
            }
        Assert.Equal(0, Waiting());
        Assert.True(UIManager.Instance!.GetTopDialog() is QuestsDialog);
        Host.Run(3);
        Assert.Equal([], Complaints);
    }

    /// <summary>The page is left open over Sunday night: what waited there is gone from it, and the player is told where to.</summary>
    [Fact]
    public void Whoever_looks_at_his_weekly_quests_when_the_week_ends_is_told_of_the_letter()
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        QuestsDialogPreview.Show(QuestsDialog.TabType.Weekly, steps: [99]);
        ScriptedLine line = ScriptedLine.Use(("QUESTS.LIST", static _ => new JsonObject { ["daily"] = new JsonArray() }));
        Host.Run(0.5);
        QuestsSystem week = QuestsManager.Instance.WeeklyQuestsSystem;
        Assert.True(week.IsRewardWaiting());
        ServerTime.Update(week.RefreshTime.AddSeconds(1), 0);
        Assert.True(Host.RunUntil(() => !week.IsRewardWaiting(), 3));
        Host.Run(0.5);
        Assert.Contains(Shown<Label>(), static label => label.Text == Localization.Get("quests_by_letter"));
        Assert.Contains("MAIL.COUNT", line.Sent);
        ServerTime.Reset();
    }

    [Fact]
    public void Every_goal_of_a_day_has_a_way_that_leads_to_its_screen()
    {
        SamplePlayer.Enter();
        ScriptedLine.Use();
        for (QuestGoalDaily goal = QuestGoalDaily.CompleteAllDailyQuests + 1; goal < QuestGoalDaily.Count; goal++)
        {
            Node scene = new("scene");
            scene.Add(new UIManager(scene));
            DailyQuestData quest = Quest(goal);
            Assert.True(QuestWays.CanGo(quest), $"{goal} leads nowhere");
            QuestWays.Go(quest);
            Assert.True(UIManager.Instance!.GetTopDialog() is not null, $"Nothing opens for {goal}");
            scene.DestroyNow();
        }
        Assert.False(QuestWays.CanGo(Quest(QuestGoalDaily.Count + 1)));
    }

    [Fact]
    public void The_quest_to_enhance_leads_to_an_item_that_can_grow_now()
    {
        SamplePlayer.Enter();
        ScriptedLine.Use();
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        QuestWays.Go(Quest(QuestGoalDaily.EnchantEquipment));
        Assert.True(UIManager.Instance!.GetTopDialog() is EquipmentEnhanceDialog);
        Assert.True(UIManager.Instance.IsDialogShown<InventoryDialog>());
    }

    [Fact]
    public void Whoever_needs_a_guild_for_a_quest_is_led_to_where_guilds_are()
    {
        SampleGuilds.Enter(GuildRole.None);
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        UIManager.Instance!.ShowDialog(typeof(QuestsDialog));
        QuestWays.Go(Quest(QuestGoalDaily.AttackWorldBoss));
        Assert.True(Host.RunUntil(static () => UIManager.Instance!.IsDialogShown<GuildChooseDialog>(), 10), "no guild is to be seen");
        Assert.False(UIManager.Instance.IsDialogShown<QuestsDialog>());
    }

    static DailyQuestData Quest(QuestGoalDaily goal)
    {
        DailyQuestData quest = new();
        quest.Init(JsonSerializer.SerializeToElement(new { id = "quest", goal = (int)goal, level_needed = 1, priority = 1, variants = Array.Empty<object>() }));
        return quest;
    }
}
