/*
 * Registers named samples of the friends dialogs, each opened with fixed data instead of a real
 * server. The samples of FriendsServerDialog also script the replies to its requests, and some
 * name a button to press, which leads on to a further dialog or notice.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

sealed class InvitedDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("somebody new", static () => Open(InvitedFrom.Nowhere));
        Add("with a castle", static () => Open(InvitedFrom.OwnCastle));
        Add("shut out", static () => Open(InvitedFrom.ClosedDoor));
    }

    static void Open(InvitedFrom place)
    {
        LoadingScene.OpenView().SetProgress(0.4f);
        Dialog<InvitedDialog>().Show(new Invitation("https://192.168.178.24:7351", null, new string('0', 32)), place, static () => { });
    }
}

sealed class FriendsCastlesDialogPreview : Preview
{
    protected override void Describe()
    {
        // The null host makes its row fall back to the general text for a friend's server.
        Add("two friends", static () => Open("Rosie", null));
        Add("many", static () => Open([.. Enumerable.Range(1, 12).Select(static number => $"<i>Uncle Tam</i> of Road {number}")]));
    }

    static void Open(params string?[] hosts)
    {
        SamplePlayer.Enter();
        Dialog<FriendsCastlesDialog>().Show([.. hosts.Select(static host => new JoinedServer("https://192.168.178.24:7351", null, "", "me", "", host))]);
    }
}

sealed class FriendsServerDialogPreview : Preview
{
    const string Line = "https://192.168.178.24:7351#b94d27b9934d3e08a52e52d7da7dabfac484efe37a5380ee9088f7ace2efcde9.5eb63bbbe01eeed093cb22bb8f5acdc3";

    protected override void Describe()
    {
        Add("alone", static () => Open([]));
        // Covers the different rows: here now, seen earlier, come but still without a name, and
        // invited but not yet come.
        Add("a full house", static () => Open(
        [
            Friend("Rosie", "maren", 31, "2026-05-14T18:19:40Z", isHere: true),
            Friend("<i>Uncle Tam</i> of the Long Road", "avatar_teapot", 112, "2026-05-14T15:02:00Z"),
            Friend(null, null, 1, "2026-05-14T18:19:00Z"),
            Friend("Pim", "avatar_owl", 3, "2026-05-02T09:00:00Z"),
            new JsonObject { ["id"] = "5", ["has_come"] = false, ["invited"] = "2026-05-13T09:00:00Z" },
        ]));
        Add("invited", static () => Open([]), press: "InviteButton");
        // This friend has come, so the press only opens the confirmation; the request follows once
        // that is confirmed.
        Add("shut out", static () => Open([Friend("Rosie", "maren", 31, "2026-05-14T18:19:40Z", isHere: true)]), press: "ShutOutButton");
        // Nobody has come by this invitation itself, so it is withdrawn without a question. The
        // scripted reply then names 27 guests, and the dialog asks whether to shut them out too.
        Add("taken back", static () => Open([new() { ["id"] = "all", ["for_all"] = true, ["invited"] = "2026-05-01T09:00:00Z" }]), press: "ShutOutButton");
        // The field is empty, so the dialog reads the clipboard; the notice appears only if no
        // invitation is there.
        Add("no invitation", static () => Open([]), press: "VisitButton");
        // Open has already shown the dialog by the player's real whereabouts, and ShowPlace then
        // overrides that state.
        Add("away", static () => Open([]).ShowPlace(isAway: true, hasOthers: false));
        Add("away without a castle", static () => Open([]).ShowPlace(isAway: true, hasOthers: true, hasOwnCastle: false));
        Add("back home", static () => Open([]).ShowPlace(isAway: false, hasOthers: true));
    }

    static JsonObject Friend(string? name, string? avatar, int level, string seen, bool isHere = false) => new()
    {
        ["id"] = name ?? "somebody", ["has_come"] = true, ["invited"] = "2026-05-01T09:00:00Z",
        ["name"] = name, ["avatar"] = avatar, ["level"] = level, ["seen"] = seen,
        ["is_here"] = isHere,
    };

    static FriendsServerDialog Open(JsonObject[] friends)
    {
        // The replies must be in place before Show, which asks for the friends at once. The dialog
        // repeats that request every few seconds, and a JSON node can have only one parent, so
        // each reply needs fresh clones.
        ScriptedLine.Use(
            (ApiRoute.Friends, _ => new() { ["address"] = "192.168.178.24", ["friends"] = new JsonArray([.. friends.Select(static one => one.DeepClone())]) }),
            (ApiRoute.FriendsInvite, static _ => new() { ["invitation"] = Line }),
            (ApiRoute.FriendsShutOut, static _ => new() { ["guests"] = new JsonArray([.. Enumerable.Range(1, 27).Select(static number => $"{number}")]) }));
        SamplePlayer.Enter();
        FriendsServerDialog dialog = Dialog<FriendsServerDialog>();
        dialog.Show();
        return dialog;
    }
}
