using Tyrmoria.LocalServer;

namespace Tyrmoria.Game;

/// <summary>
/// An invitation on the clipboard. Players in their own castle are asked about each invitation until they have decided, however long they have been playing.
/// </summary>
static class OpenInvitation
{
    /// <summary>
    /// The invitation that the player was asked about in this run. If joining has failed, the question doesn't come again at each return from another window.
    /// </summary>
    static string? s_Asked;

    static Invitation? Found =>
        OwnServer.Current is not null && Invitation.Read(SystemText.Clipboard) is { } line && !IsDecided(line)
            && !OwnCertificate.IsMeantBy(line, OwnServer.Folder)
            ? line : null;

    static bool IsDecided(Invitation line) => JoinedServers.Find(line) is { ClientId: not null } known && known.Code == line.Code
        || LocalPlayerPrefs.GetGlobalString(GlobalPlayerPrefKey.decided_invitation) == CheckValue(line);

    /// <summary>The settings contain only the hash of the invitation's code, with which nobody could join.</summary>
    static string CheckValue(Invitation line) => Helper.CalculateSHA256(line.Code, upperCase: false);

    public static void Decide(Invitation line) => LocalPlayerPrefs.SetGlobalString(GlobalPlayerPrefKey.decided_invitation, CheckValue(line));

    /// <param name="stay">called when there is no invitation, or when the player doesn't accept it</param>
    public static void Ask(Action stay)
    {
        if (Found is { } line && UIManager.Instance?.GetDialog<InvitedDialog>() is { } question)
        {
            s_Asked = line.Code;
            question.Show(line, Whereabouts.HasOwnCastle ? InvitedFrom.OwnCastle : InvitedFrom.Nowhere, stay);
        }
        else stay();
    }

    public static void AskAboutNew()
    {
        if (Found is { } line && line.Code != s_Asked) Ask(static () => { });
    }
}
