/*
 * Opens the login, account and castle key dialogs without a real platform or server. Invent and
 * InventKeys set up two opposite worlds: one with two simulated platforms, the other with keys
 * only. Both script the server's replies and change the shared Authenticator, so each has to run
 * before its dialog is shown and must remove what the other registered.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>A desktop has no sign-in platform, so this preview simulates two, and a server on which the player has another castle.</summary>
sealed class LoginDialogPreview : Preview
{
    sealed class Platform : IIdentitySource
    {
        /// <summary>
        /// Answers inside the call and with the same identity for both platforms, so no preview
        /// waits for a sign-in.
        /// </summary>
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
            // Invent doesn't touch this static list, so links from an earlier preview are removed
            // first. With only one entry, a linked and an unlinked row appear side by side.
            LocalGameState.AuthProviders.Clear();
            LocalGameState.AuthProviders.Add("apple");
            Dialog<GameSettingsAccountDialog>().Show();
        });
        Add("a friend's gate", static () =>
        {
            InventKeys();
            LoadingScene.OpenView().SetProgress(0.4f);
            Dialog<LoginDialog>().Show(static _ => { });
        });
        Add("no key yet", static () => ShowKeys(hasKey: false));
        Add("a new key", static () => ShowKeys(hasKey: false), press: "NewKeyButton");
        // With a key already linked, the same button leads to the confirmation instead of making a
        // key at once.
        Add("another key", static () => ShowKeys(hasKey: true), press: "NewKeyButton");
    }

    static void ShowKeys(bool hasKey)
    {
        InventKeys();
        LocalGameState.AuthProviders.Clear();
        if (hasKey) LocalGameState.AuthProviders.Add("vessor");
        Dialog<GameSettingsAccountDialog>().Show();
    }

    /// <summary>Simulates a friend's server, whose castles have keys.</summary>
    static void InventKeys()
    {
        // The sign-in reply lists the key's provider as linked, as a successful link would.
        ScriptedLine.Use(
            (ApiRoute.CentralImHere, static _ => []),
            (ApiRoute.AuthVessor, static _ => new JsonObject
            {
                ["token"] = "session", ["id"] = "somebody", ["all_providers"] = new JsonArray(new JsonObject { ["provider"] = "vessor" }),
            }));
        // Without these two calls, platforms registered by Invent would still be offered beside
        // the key.
        Authenticator.Instance.Platforms.Forget(AuthMode.Google);
        Authenticator.Instance.Platforms.Forget(AuthMode.Apple);
        Authenticator.Instance.Platforms.Register(AuthMode.Vessor, CastleKeys.Instance);
    }

    static void ShowGate()
    {
        Invent();
        LoadingScene.OpenView().SetProgress(0.4f);
        Dialog<LoginDialog>().Show(static _ => { });
    }

    public static void Invent()
    {
        // The first reply lets the login go on to the sign-in. The second refuses it with
        // OtherProfile, which makes the dialog ask which castle to open.
        ScriptedLine.Use(
            (ApiRoute.CentralWhereAmI, static _ => new JsonObject { ["lastLoginServerName"] = "here" }),
            (ApiRoute.AuthApple, static _ => new JsonObject
            {
                ["code"] = ErrorCode.OtherProfile, ["profile"] = new JsonObject { ["player_name"] = "Rosie of the Slow Marsh", ["level"] = 37 }
            }));
        Authenticator.Instance.Platforms.Forget(AuthMode.Vessor);
        Authenticator.Instance.Platforms.Register(AuthMode.Google, new Platform());
        Authenticator.Instance.Platforms.Register(AuthMode.Apple, new Platform());
    }
}

sealed class CastleKeyDialogPreview : Preview
{
    protected override void Describe() =>
        Add("usual", static () => Dialog<CastleKeyDialog>().Show(CastleKey.Read("5eb63bbbe01eeed093cb22bb8f5acdc3")!));
}

sealed class CastleKeyInputDialogPreview : Preview
{
    /// <summary>
    /// The callback is empty, so a valid key is stored in CastleKeys and the dialog closes, but no
    /// sign-in follows.
    /// </summary>
    protected override void Describe() => Add("usual", static () => Dialog<CastleKeyInputDialog>().Show(static () => { }));
}
