namespace Tyrmoria.Game;

/// <summary>Opens the account that this device is known by on the server.</summary>
sealed class LoadLoginLastServer : LoadingStage
{
    const int Forbidden = 403, NotFound = 404;

    protected override void OnStart()
    {
        bool wasLost = Authenticator.FindLostIdentity();
        // The player is about to open another account, and must not carry it into this one.
        if (Authenticator.GetCurrentServerIdentityId() is not { Length: > 0 } || LoginDialog.IsProviderChosen) Finish();
        else LookForLostCastle(new(OldIdentities.LostOn(LocalGameState.CurrentGameServerInfo!.m_Id)), () => LogIn(wasLost));
    }

    /// <summary>Each start asks once for a castle that the server didn't know any more. When it is there again, the player says which one he wants.</summary>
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
    /// An account that the server doesn't know any more is no reason to stay outside. One that is closed, moved or resting is known, whatever the status
    /// says: nobody begins a new castle because of it.
    /// </summary>
    public static bool IsUnknown(Error error) =>
        error.m_RequestStatusCode is Forbidden or NotFound && !ServerErrorCode.Contains(error.m_ServerErrorCode);
}
