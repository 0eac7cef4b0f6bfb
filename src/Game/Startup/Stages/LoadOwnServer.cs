using Tyrmoria.LocalServer;

namespace Tyrmoria.Game;

/// <summary>Waits for the server of this machine, in a game that joins no other.</summary>
sealed class LoadOwnServer : LoadingStage
{
    protected override void ResetBeforeRestart() => OwnServer.Current?.TryAgain();

    protected override void OnStart() => Update();

    protected override void Update()
    {
        if (OwnServer.Current is not { } server || server.IsReady) Finish();
        else if (server.Failure is NewerFileException) Finish(new ServerError(ServerErrorCode.VersionDowngrade, 400));
        else if (server.Failure is { } reason) Fail(GameErrorCode.LOAD_SERVER_ERROR, reason);
    }
}
