namespace Tyrmoria.Game;

/// <summary>Waits for the server's time as long as any request may take, and at least until the first reply is due.</summary>
sealed class LoadServerTime : LoadingStage
{
    double m_Latest;

    protected override void OnStart()
    {
        m_Latest = GameTime.RealtimeSinceStartup + Math.Max(RequestsGlobalSettings.CallbackRepeatTimeout, RequestsGlobalSettings.Timeout.TotalSeconds);
        RequestsManager.Instance.StartPingLoop();
        Update();
    }

    protected override void Update()
    {
        if (ServerTime.IsUpdated) Finish();
        else if (GameTime.RealtimeSinceStartup > m_Latest) Finish(new GameError(GameErrorCode.REQUEST_TIMED_OUT));
    }
}
