using Tyrmoria.Client;
using Tyrmoria.Core;

namespace Tyrmoria.Game;

/// <summary>
/// Notices that the machine has slept: its clock has jumped between two frames. The session is then taken up again before
/// anything else is sent.
/// </summary>
sealed class SleepWatch : Behaviour
{
    static readonly TimeSpan s_Sleep = TimeSpan.FromSeconds(60);

    DateTime m_LastFrame = ServerTime.DeviceUtcNow;

    protected override void Update()
    {
        DateTime now = ServerTime.DeviceUtcNow;
        if (now - m_LastFrame > s_Sleep) RequestsManager.Instance.CheckSessionIsActive();
        m_LastFrame = now;
    }
}
