namespace Tyrmoria.Game;

/// <summary>
/// Tells the player that the server doesn't answer: after a while of waiting, sooner while he can press nothing else, and at once when
/// this machine's own is gone.
/// </summary>
sealed class ReconnectOverlay(Lazy<ReconnectViewController> m_View) : IReconnectViewController
{
    const float PatienceWhileHeld = 4, UsualAnswer = 1;

    double m_FreeAt;

    /// <summary>It outlives all scenes. What it shows is made when there is something to tell: at the start the calls are in more of a hurry.</summary>
    public static void Attach() => RequestsManager.Instance.AttachReconnectViewController(
        new ReconnectOverlay(new(static () => ReconnectView.Open().Object.Add<ReconnectViewController>())));

    static bool IsPlayerHeld => Scenes.ActiveName == SceneNames.SceneLoader || UIManager.Instance is { IsWaiting: true };

    public void UpdateView(float maxProcessingRequestTime)
    {
        // However many calls have followed one another meanwhile.
        if (!IsPlayerHeld) m_FreeAt = GameTime.RealtimeSinceStartup;
        bool isSlow = maxProcessingRequestTime > UsualAnswer && GameTime.RealtimeSinceStartup - m_FreeAt > PatienceWhileHeld;
        if (OwnServer.Current is { } server) maxProcessingRequestTime = Math.Max(maxProcessingRequestTime, server.IsGone ? float.MaxValue : server.Silence);
        if (isSlow) maxProcessingRequestTime = float.MaxValue;
        if (m_View.IsValueCreated || maxProcessingRequestTime > RequestsGlobalSettings.AcceptableRequestProcessingTime)
            m_View.Value.UpdateView(maxProcessingRequestTime);
    }

    public void Hide()
    {
        if (m_View.IsValueCreated) m_View.Value.Hide();
    }
}
