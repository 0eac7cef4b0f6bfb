namespace Tyrmoria.Game;

/// <summary>Logs in with the account that this device already has on the server.</summary>
sealed class LoadLoginLastServer : LoadingStage
{
    const int Forbidden = 403, NotFound = 404;

    protected override void OnStart()
    {
        bool wasLost = Authenticator.FindLostIdentity();
        // If the player has chosen to open another account, a login here would link the two.
        if (Authenticator.GetCurrentServerIdentityId() is not { Length: > 0 } || LoginDialog.IsProviderChosen) Finish();
        else LookForLostCastle(new(OldIdentities.LostOn(LocalGameState.CurrentGameServerInfo!.m_Id)), () => LogIn(wasLost));
    }

    /// <summary>
    /// At each start, the server is asked once for each castle that it didn't know any more. If it knows one again, the player chooses between the two.
    /// </summary>
    void LookForLostCastle(Queue<string> lost, Action logIn)
    {
        if (!lost.TryDequeue(out string? identity) || UIManager.Instance?.GetDialog<ChoseProgressDialog>() is not { } question)
        {
            logIn();
            return;
        }
        Authenticator.Instance.TryOldIdentity(identity, (player, enter) => question.Show(AuthMode.Guest, player, goesBack =>
        {
            if (goesBack)
            {
                enter();
                Finish();
                return;
            }
            OldIdentities.Leave(identity);
            logIn();
        }), error =>
        {
            if (error is GameError) Fail(error);
            else LookForLostCastle(lost, logIn);
            return true;
        });
    }

    void LogIn(bool wasLost) => Authenticator.Instance.AuthenticateWithGuest(() =>
    {
        if (wasLost) PlatformPlugins.TellPlayer("settings_lost");
        Finish();
    }, error =>
    {
        if (IsUnknown(error)) Finish();
        else Fail(error);
        return true;
    });

    void Fail(Error error)
    {
        error.SetErrorCodeExplanation("LOGIN_LAST_SERVER");
        Finish(error);
    }

    /// <summary>
    /// True if the server doesn't know the account any more: then the player can begin anew. An account that is closed, moved or under maintenance is known,
    /// whatever the HTTP status says, so it must not be replaced by a new castle.
    /// </summary>
    public static bool IsUnknown(Error error) =>
        error.m_RequestStatusCode is Forbidden or NotFound && !ServerErrorCode.Contains(error.m_ServerErrorCode);
}
