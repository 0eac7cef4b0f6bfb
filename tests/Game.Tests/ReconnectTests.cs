using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

public sealed class ReconnectTests : GameTest
{
    sealed class Between : Scene
    {
        protected override void Open()
        {
            Node scene = new("scene");
            scene.Add(new UIManager(scene));
        }
    }

    public override void Dispose()
    {
        // Scenes stay registered, and this one leads nowhere.
        TransitionScene.Register();
        base.Dispose();
    }

    /// <summary>Four seconds in which nothing can be pressed feel longer than ten of play.</summary>
    [Theory, InlineData(SceneNames.SceneLoader, true), InlineData(SceneNames.Castle, false)]
    public void Who_is_held_by_a_silent_server_soon_reads_why_and_can_press(string scene, bool isTold)
    {
        Scenes.Register(scene, static () => new Between());
        Scenes.Load(scene);
        Host.Run();
        ReconnectView notice = ReconnectView.Open();
        ReconnectOverlay overlay = new(new Lazy<ReconnectViewController>(notice.Object.Add<ReconnectViewController>()));
        for (float waited = 0; waited < 6; waited += 0.5f)
        {
            // Several calls, one after another, none of them for long.
            overlay.UpdateView(waited % 2 + 0.5f);
            Assert.Equal(isTold && waited > 4.5f, notice.Object.ActiveSelf && waited > 4.5f);
            Host.Run(0.5);
        }
        if (isTold) Assert.Single(Shown<Button>());
    }

    /// <summary>A guest had pressed the cross of a page that waited for a server which was closed, for a minute.</summary>
    [Fact]
    public void A_guest_goes_home_from_a_server_that_is_silent()
    {
        Whereabouts.Stand(new JoinedServer("https://127.0.0.1:1", null, "", "me", "", "Wil"));
        ReconnectView.Open().Object.SetActive(true);
        Host.Run();
        Shown<Button>().Single(static button => button.Name == "OwnCastle").Click.Raise();
        Assert.True(Host.RunUntil(static () => !Whereabouts.IsAway, 5));
    }
}
