using Tyrmoria.LocalServer;

namespace Tyrmoria.Game;

/// <summary>
/// Waits for the server on this machine, in a game that joins no other one, or joins the server that the build names. If the server on this machine couldn't
/// start, it is started once more without a message: another program may have ended it, or it may have failed before the player restarted the game.
/// </summary>
sealed class LoadOwnServer : LoadingStage
{
    bool m_HasTriedAgain;

    protected override void ResetBeforeRestart() => OwnServer.Current?.TryAgain();

    protected override void OnStart()
    {
        if (Whereabouts.Awaited is null) Update();
        else Whereabouts.JoinAwaited(failure => Finish(failure switch
        {
            null => null,
            JoinFailure.Silence => new GameError(GameErrorCode.LOADING_NETWORK_ERROR),
            _ => new ServerError(ServerErrorCode.NotInvited, 401),
        }));
    }

    protected override void Update()
    {
        if (Whereabouts.Awaited is not null) return;
        if (OwnServer.Current is not { } server || server.IsReady) Finish();
        else if (server.Failure is not { } reason) return;
        else if (!m_HasTriedAgain)
        {
            m_HasTriedAgain = true;
            server.TryAgain();
        }
        else if (reason is NewerFileException) Finish(new ServerError(ServerErrorCode.VersionDowngrade, 400));
        else Fail(GameErrorCode.LOAD_SERVER_ERROR, reason);
    }
}
