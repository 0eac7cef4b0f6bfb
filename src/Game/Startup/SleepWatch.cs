namespace Tyrmoria.Game;

/// <summary>
/// Notices that the machine has slept or that its clock was changed, because the clock has jumped between two frames. Before anything else is sent, the
/// session is checked and the server's time requested.
/// </summary>
static class SleepWatch
{
    static readonly TimeSpan s_Sleep = TimeSpan.FromSeconds(60);

    static DateTime s_LastFrame;

    public static void Begin()
    {
        s_LastFrame = ServerTime.DeviceUtcNow;
        // Runs with the input, before anything in this frame sends a request.
        FrameLoop.Input -= Look;
        FrameLoop.Input += Look;
    }

    static void Look()
    {
        DateTime now = ServerTime.DeviceUtcNow;
        if ((now - s_LastFrame).Duration() > s_Sleep) RequestsManager.Instance.CheckSessionIsActive();
        s_LastFrame = now;
    }
}
