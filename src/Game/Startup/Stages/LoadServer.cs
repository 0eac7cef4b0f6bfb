namespace Tyrmoria.Game;

/// <summary>Chooses the game server: the one that the player has asked for, the last one, or the document's default.</summary>
sealed class LoadServer : LoadingStage
{
    public static GameServerInfo? Choose() => LocalGameState.ServerConfig is not { } servers ? null
        : servers.GetServerInfo(Authenticator.Instance.TargetServerId is { Length: > 0 } wished
            ? wished : LocalPlayerPrefs.GetGlobalString(GlobalPlayerPrefKey.last_server_id))
            ?? servers.GetDefaultServer();

    protected override void OnStart()
    {
        LocalGameState.CurrentGameServerInfo = Choose();
        Finish(LocalGameState.CurrentGameServerInfo is null ? new GameError(GameErrorCode.LOAD_SERVER_ERROR) : null);
    }
}
