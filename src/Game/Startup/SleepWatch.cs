namespace Tyrmoria.Game;

/// <summary>
/// Notices that the machine has slept, or that its clock was set right: it has jumped between two frames. The session is then taken up again
/// before anything else is sent, and the server's time is asked for.
/// </summary>
static class SleepWatch
{
    static readonly TimeSpan s_Sleep = TimeSpan.FromSeconds(60);

    static DateTime s_LastFrame;

    public static void Begin()
    {
        s_LastFrame = ServerTime.DeviceUtcNow;
        // With the input, so that it comes before whatever sends a call in this frame.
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
