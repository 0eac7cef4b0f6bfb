using System.Numerics;
using System.Text.Json.Nodes;
using SkiaSharp;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>Whoever comes in as a guest comes in as the guest that he was.</summary>
public sealed class LoginTests : GameTest
{
    sealed class ClosedPlatform : IIdentitySource
    {
        public void SignIn(Action<PlatformIdentity?> done) => done(null);
    }

    [Fact]
    public void After_a_failed_change_of_account_the_guest_has_his_old_progress()
    {
        List<string?> asked = [];
        ScriptedLine.Use((ApiRoute.AuthGuest, sent =>
        {
            asked.Add(sent["id"]?.ToString());
            return new JsonObject { ["token"] = "session", ["id"] = sent["id"]?.ToString() ?? "somebody new" };
        }));
        // As each start does: a recent login elsewhere would spare the question to the platform.
        Authenticator.Instance.Reset();
        LocalGameState.CurrentGameServerInfo = new GameServerInfo("here", new JsonObject { ["direct"] = "http://localhost", ["proxy"] = "http://localhost" });
        Authenticator.SaveIdentityIdForCurrentServer("the old guest");
        Authenticator.Instance.Platforms.Register(AuthMode.Apple, new ClosedPlatform());
        // Without a screen nothing starts anew; the choice alone is kept.
        LoginDialog.RestartWith(AuthMode.Apple);
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        bool isIn = false;
        UIManager.Instance!.GetDialog<LoginDialog>()!.Show(error => isIn = error is null);
        Host.Run(4);
        Assert.Empty(asked);

        SKRect box = Shown<Button>().First().WorldBox;
        Vector2 guest = new Vector2(box.MidX, box.MidY) * Interface.Scale;
        InputState.Press(InputState.Mouse, guest);
        Host.Run();
        InputState.Release(InputState.Mouse, guest);
        Host.Run(0.5);
        Assert.Equal((true, "the old guest"), (isIn, Authenticator.GetCurrentServerIdentityId()));
        Assert.Equal(["the old guest"], asked);
    }

    public override void Dispose()
    {
        Authenticator.DeleteCurrentServerIdentityId();
        LocalGameState.Reset();
        RequestsManager.Instance.StopAndReset();
        base.Dispose();
    }
}
