using System.Numerics;
using System.Text.Json.Nodes;
using SkiaSharp;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>Whoever comes in as a guest comes in as the same guest as before.</summary>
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
    public void After_a_failed_change_of_account_the_guest_has_the_old_progress()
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
    public void Who_stays_in_the_old_castle_is_let_into_it()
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

    /// <summary>The server knows these guests, and begins a castle for whoever comes without a name.</summary>
    void Serve(HashSet<string> known)
    {
        int newcomers = 0;
        ScriptedLine.Use((ApiRoute.AuthGuest, sent =>
        {
            string? id = sent["id"]?.ToString();
            m_Asked.Add(id);
            if (id is null) known.Add(id = $"newcomer {++newcomers}");
            return !known.Contains(id) ? new JsonObject { ["code"] = ErrorCode.UnknownIdentity, ["status"] = 404 }
                : new JsonObject { ["token"] = "session", ["id"] = id, ["profile"] = new JsonObject { ["player_name"] = id, ["level"] = 12 } };
        }));
        LocalGameState.CurrentGameServerInfo = new GameServerInfo("here", new JsonObject { ["direct"] = "http://localhost", ["proxy"] = "http://localhost" });
    }

    /// <param name="answer">what the player says when asked which castle is to open; none when nobody may ask</param>
    Error? StartGame(bool? answer = null)
    {
        m_Asked.Clear();
        RequestsManager.Instance.StopAndReset();
        bool isAsked = false;
        foreach (LoadingStage stage in (LoadingStage[])[new LoadLoginLastServer(), new LoadLogin()])
        {
            stage.Start();
            Assert.True(Host.RunUntil(() =>
            {
                if (answer is { } goesBack && UIManager.Instance!.IsDialogShown<ChoseProgressDialog>())
                {
                    Assert.Contains(Shown<Label>(), static label => label.Text.Contains("the old guest"));
                    Shown<Button>().Single(button => button.Text == Localization.Get(goesBack ? "progress_alert_button_y" : "progress_alert_button_n"))
                        .Click.Raise();
                    isAsked = true;
                }
                return stage.CurrentState == LoadingStage.State.Finished;
            }, 10), $"{stage.GetType().Name} never ends");
            if (stage.Error is { } error) return error;
        }
        Assert.Equal(answer is not null, isAsked);
        return null;
    }

    static string? Identity => Authenticator.GetCurrentServerIdentityId();

    /// <summary>An hour of maintenance is no reason to begin a new castle, whatever status the server says it with.</summary>
    [Theory]
    [InlineData(403, ServerErrorCode.ProfileBlocked)]
    [InlineData(403, ServerErrorCode.Maintenance)]
    [InlineData(404, ServerErrorCode.ProfileMoved)]
    public void Whom_the_server_knows_and_refuses_keeps_the_castle(int status, int code)
    {
        Serve(["the old guest"]);
        Authenticator.SaveIdentityIdForCurrentServer("the old guest");
        ScriptedLine.Use((ApiRoute.AuthGuest, sent =>
        {
            m_Asked.Add(sent["id"]?.ToString());
            return new JsonObject { ["code"] = code, ["status"] = status };
        }));
        Assert.Equal(code, StartGame()?.m_ServerErrorCode);
        Assert.Equal((1, "the old guest"), (m_Asked.Count, Identity));

        // The player isn't logged in yet, so the next stage tries it as a guest.
        LoadLogin second = new();
        second.Start();
        Assert.True(Host.RunUntil(() => second.CurrentState == LoadingStage.State.Finished, 10));
        Assert.Equal((code, "the old guest"), (second.Error?.m_ServerErrorCode, Identity));
        Assert.DoesNotContain(null, m_Asked);
    }

    /// <summary>A server that had lost its players, and has found them again.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void A_castle_that_can_be_reached_again_is_offered_once(bool goesBack)
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        HashSet<string> known = [];
        Serve(known);
        Authenticator.SaveIdentityIdForCurrentServer("the old guest");
        Assert.Null(StartGame());
        Assert.Equal("newcomer 1", Identity);
        // The server's trouble goes on, and costs the new castle as well.
        known.Clear();
        Assert.Null(StartGame());
        Assert.Equal("newcomer 2", Identity);

        known.Add("the old guest");
        string chosen = goesBack ? "the old guest" : "newcomer 2";
        Assert.Null(StartGame(goesBack));
        Assert.Equal(chosen, Identity);
        Assert.Null(StartGame());
        Assert.Equal(chosen, Identity);
        if (!goesBack) return;
        // What was left once isn't lost either, and what is lost again is found again.
        known.Remove("the old guest");
        Assert.Null(StartGame());
        known.Add("the old guest");
        Assert.Null(StartGame(true));
        Assert.Equal("the old guest", Identity);
    }

    public override void Dispose()
    {
        Authenticator.DeleteCurrentServerIdentityId();
        // What one test has left behind is no other one's castle.
        LocalPlayerPrefs.DeleteGlobalPref(GlobalPlayerPrefKey.old_identities);
        LocalPlayerPrefs.DeleteGlobalPref(GlobalPlayerPrefKey.old_identities_left);
        LocalGameState.Reset();
        RequestsManager.Instance.StopAndReset();
        base.Dispose();
    }
}
