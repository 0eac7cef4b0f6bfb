namespace Tyrmoria.Game;

/// <summary>
/// Whoever begins may have been invited: with the line of his friend on the clipboard he is asked before he has a castle here, and goes through the first
/// lessons where he wants to play.
/// </summary>
sealed class LoadInvitation : LoadingStage
{
    static bool IsNewcomer => OwnServer.Current is not null && !LocalPlayerPrefs.HasGlobalPref(GlobalPlayerPrefKey.last_server_id);

    protected override void OnStart()
    {
        if (IsNewcomer && Invitation.Read(SystemText.Clipboard) is { } invitation && UIManager.Instance?.GetDialog<InvitedDialog>() is { } question)
            question.Show(invitation, () => Finish());
        else Finish();
    }
}
