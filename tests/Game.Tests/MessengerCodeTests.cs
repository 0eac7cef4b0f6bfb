using System.Text.Json.Nodes;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

public sealed class MessengerCodeTests : GameTest
{
    /// <summary>Else the messenger would refuse what the player has just copied.</summary>
    [Fact]
    public void A_code_stays_until_its_time_is_over_and_one_that_does_not_come_closes()
    {
        SamplePlayer.Enter();
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        int asked = 0;
        ScriptedLine.Use(("GENERATE.LINK.CODE", _ => ++asked > 2 ? new JsonObject { ["code"] = ErrorCode.Unanswered }
            : new JsonObject { ["theCode"] = $"PLUM-{asked}", ["until"] = ServerTime.UtcNow.AddSeconds(60).ToString("O") }));
        TelegramCodeDialog dialog = UIManager.Instance!.GetDialog<TelegramCodeDialog>()!;
        string Look()
        {
            dialog.Show();
            Host.Run(0.5);
            return Shown<Label>().First(static label => label.Name == "CodeText").Text;
        }

        Assert.Equal("PLUM-1", Look());
        dialog.Hide();
        Host.Run(0.5);
        Assert.Equal("PLUM-1", Look());
        ServerTime.Update(ServerTime.UtcNow.AddSeconds(61), 0);
        Assert.True(Host.RunUntil(() => !dialog.IsShown(), 5), "a code that is over stays on the screen");
        Assert.Equal("PLUM-2", Look());
        dialog.Hide();
        ServerTime.Update(ServerTime.UtcNow.AddSeconds(61), 0);
        dialog.Show();
        Assert.True(Host.RunUntil(() => !dialog.IsShown(), 10), "it waits for a code that never comes");
        Assert.Equal(3, asked);
    }
}
