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
    sealed class Platform(PlatformIdentity? identity) : IIdentitySource
    {
        public void SignIn(Action<PlatformIdentity?> done) => done(identity);
    }

    /// <summary>The guests who have come in.</summary>
    readonly List<string?> m_Asked = [];

    bool m_IsIn;

    void Begin(PlatformIdentity? identity)
    {
        ScriptedLine.Use((ApiRoute.AuthGuest, sent =>
        {
            m_Asked.Add(sent["id"]?.ToString());
            return new JsonObject { ["token"] = "session", ["id"] = sent["id"]?.ToString() ?? "somebody new" };
        }), (ApiRoute.CentralWhereAmI, static _ => new JsonObject { ["lastLoginServerName"] = "here" }),
        (ApiRoute.AuthApple, static _ => new JsonObject { ["code"] = ErrorCode.OtherProfile }));
        // As each start does: a recent login elsewhere would spare the question to the platform.
        Authenticator.Instance.Reset();
        LocalGameState.CurrentGameServerInfo = new GameServerInfo("here", new JsonObject { ["direct"] = "http://localhost", ["proxy"] = "http://localhost" });
        Authenticator.SaveIdentityIdForCurrentServer("the old guest");
        Authenticator.Instance.Platforms.Register(AuthMode.Apple, new Platform(identity));
    }

    void Open()
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        UIManager.Instance!.GetDialog<LoginDialog>()!.Show(error => m_IsIn = error is null);
    }

    [Fact]
    public void After_a_failed_change_of_account_the_guest_has_his_old_progress()
    {
        Begin(null);
        // Without a screen nothing starts anew; the choice alone is kept.
        LoginDialog.RestartWith(AuthMode.Apple);
        Open();
        Host.Run(4);
        Assert.Empty(m_Asked);

        SKRect box = Shown<Button>().First().WorldBox;
        Vector2 guest = new Vector2(box.MidX, box.MidY) * Interface.Scale;
        InputState.Press(InputState.Mouse, guest);
        Host.Run();
        InputState.Release(InputState.Mouse, guest);
        Host.Run(0.5);
        Assert.Equal((true, "the old guest"), (m_IsIn, Authenticator.GetCurrentServerIdentityId()));
        Assert.Equal(["the old guest"], m_Asked);
    }

    [Fact]
    public void Who_stays_in_his_castle_is_let_into_it()
    {
        Begin(new PlatformIdentity("somebody"));
        Open();
        Host.Run(0.5);
        Shown<Button>().Single(static button => button.Text == Helper.AuthModeToString(AuthMode.Apple)).Click.Raise();
        Host.Run(0.5);
        UIManager.Instance!.GetDialog<ChoseProgressDialog>()!.OnClickAndroidBackButton();
        Host.Run(0.5);
        Assert.Equal((true, true), (m_IsIn, RequestsManager.Instance.HasToken()));
        Assert.Equal(["the old guest"], m_Asked);
    }

    public override void Dispose()
    {
        Authenticator.DeleteCurrentServerIdentityId();
        LocalGameState.Reset();
        RequestsManager.Instance.StopAndReset();
        base.Dispose();
    }
}
