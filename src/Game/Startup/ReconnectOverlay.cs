namespace Tyrmoria.Game;

/// <summary>
/// Tells the player that the server doesn't reply: after a while, sooner if nothing else can be pressed, and at once when the server on this machine has ended.
/// </summary>
sealed class ReconnectOverlay(Lazy<ReconnectViewController> m_View) : IReconnectViewController
{
    const float PatienceWhileHeld = 4, UsualAnswer = 1;

    double m_FreeAt;

    /// <summary>
    /// The overlay outlives all scenes. Its view is only created when there is something to tell, so that it doesn't delay the first requests of the start.
    /// </summary>
    public static void Attach() => RequestsManager.Instance.AttachReconnectViewController(
        new ReconnectOverlay(new(static () => ReconnectView.Open().Object.Add<ReconnectViewController>())));

    static bool IsPlayerHeld => Scenes.ActiveName == SceneNames.SceneLoader || UIManager.Instance is { IsWaiting: true };

    public void UpdateView(float maxProcessingRequestTime)
    {
        // While the player is held up, this time stays as it is, however many requests follow one another.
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
