namespace Tyrmoria.Game;

/// <summary>Tells the player that the server doesn't answer: after a while of waiting, and at once when this machine's own is gone.</summary>
sealed class ReconnectOverlay(ReconnectViewController m_View) : IReconnectViewController
{
    const int OverDialogs = 31500;

    /// <summary>It outlives all scenes.</summary>
    public static void Attach()
    {
        Canvas notice = (Canvas)Layouts.Create("ReconnectView", null, out _)!;
        notice.SortingOrder = OverDialogs;
        notice.OutlivesScene = true;
        notice.TakesInput = false;
        RequestsManager.Instance.AttachReconnectViewController(new ReconnectOverlay(notice.Add<ReconnectViewController>()));
    }

    public void UpdateView(float maxProcessingRequestTime)
    {
        if (OwnServer.Current is { } server)
        {
            server.LongestWait = maxProcessingRequestTime;
            if (server.IsGone) maxProcessingRequestTime = float.MaxValue;
        }
        m_View.UpdateView(maxProcessingRequestTime);
    }

    public void Hide() => m_View.Hide();
}
