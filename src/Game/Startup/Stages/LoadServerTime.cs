namespace Tyrmoria.Game;

/// <summary>Waits for the server's clock, as long as any call may take: at least until its first answer is due.</summary>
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
