using Tyrmoria.LocalServer;

namespace Tyrmoria.Game;

/// <summary>An invitation on the clipboard. Whoever is at home is asked about each one until he has decided, however long he has been playing.</summary>
static class OpenInvitation
{
    /// <summary>In this run of the game. Who had no luck there isn't asked again each time that he looks elsewhere.</summary>
    static string? s_Asked;

    static Invitation? Found =>
        OwnServer.Current is not null && Invitation.Read(SystemText.Clipboard) is { } line && !IsDecided(line) && !OwnCertificate.IsMeantBy(line, OwnServer.Folder)
            ? line : null;

    static bool IsDecided(Invitation line) => JoinedServers.Find(line) is { ClientId: not null } known && known.Code == line.Code
        || LocalPlayerPrefs.GetGlobalString(GlobalPlayerPrefKey.decided_invitation) == CheckValue(line);

    /// <summary>Nobody comes in with what the settings hold.</summary>
    static string CheckValue(Invitation line) => Helper.CalculateSHA256(line.Code, upperCase: false);

    public static void Decide(Invitation line) => LocalPlayerPrefs.SetGlobalString(GlobalPlayerPrefKey.decided_invitation, CheckValue(line));

    /// <param name="stay">there is none, or he doesn't go there</param>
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
