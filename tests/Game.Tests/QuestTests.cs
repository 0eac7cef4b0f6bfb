using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

public sealed class QuestTests : GameTest
{
    /// <summary>Whoever presses "Claim" again and again has everything soon, and isn't led away by the last press.</summary>
    [Fact]
    public void Rewards_are_claimed_one_press_after_another()
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        QuestsDialogPreview.Show(QuestsDialog.TabType.Daily, steps: [99, 99, 0]);
        Host.Run(0.5);
        int Waiting() => QuestsManager.Instance.DailyQuestsSystem.Quests.Count(static quest => quest.IsOpened() && quest.GetActualQuestVariant()?.IsCompleted() == true);
        int waiting = Waiting();
        Assert.InRange(waiting, 3, 20);
        for (int i = 0; i <= waiting; i++)
        {
            Shown<Button>().First(static button => button.Name == "ButtonGoDone").Click.Raise();
            Host.Run(0.2);
        }
        Assert.Equal(0, Waiting());
        Assert.True(UIManager.Instance!.GetTopDialog() is QuestsDialog);
        Host.Run(3);
        Assert.Equal([], Complaints);
    }
}
