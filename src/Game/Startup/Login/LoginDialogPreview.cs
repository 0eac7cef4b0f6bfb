using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>A desktop has no sign-in platform: here are two invented ones, and a server that knows the player from somewhere else.</summary>
sealed class LoginDialogPreview : Preview
{
    sealed class Platform : IIdentitySource
    {
        public void SignIn(Action<PlatformIdentity?> done) => done(new PlatformIdentity("somebody"));
    }

    protected override void Describe()
    {
        Add("gate", ShowGate);
        Add("other castle", ShowGate, press: "Providers");
        Add("old castle", static () =>
        {
            LoadingScene.OpenView().SetProgress(0.3f);
            Dialog<ChoseProgressDialog>().Show(AuthMode.Guest, new JsonObject { ["player_name"] = "Rosie of the Slow Marsh", ["level"] = 37 }, static _ => { });
        });
        Add("accounts", () =>
        {
            Invent();
            LocalGameState.AuthProviders.Clear();
            LocalGameState.AuthProviders.Add("apple");
            Dialog<GameSettingsAccountDialog>().Show();
        });
    }

    static void ShowGate()
    {
        Invent();
        LoadingScene.OpenView().SetProgress(0.4f);
        Dialog<LoginDialog>().Show(static _ => { });
    }

    public static void Invent()
    {
        ScriptedLine.Use(
            (ApiRoute.CentralWhereAmI, static _ => new JsonObject { ["lastLoginServerName"] = "here" }),
            (ApiRoute.AuthApple, static _ => new JsonObject
            {
                ["code"] = ErrorCode.OtherProfile, ["profile"] = new JsonObject { ["player_name"] = "Rosie of the Slow Marsh", ["level"] = 37 }
            }));
        Authenticator.Instance.Platforms.Register(AuthMode.Google, new Platform());
        Authenticator.Instance.Platforms.Register(AuthMode.Apple, new Platform());
    }
}
