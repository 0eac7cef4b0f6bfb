namespace Tyrmoria.Core;

/// <summary>The server's clock, as well as the last reply tells. Every timer, cooldown and expiry compares against it.</summary>
public static class ServerTime
{
    static TimeSpan m_TimeOffset;
    static TimeSpan s_LastKnownOffset;

    /// <summary>The device's clock; tests move it by hand.</summary>
    public static TimeProvider Clock { get; set; } = TimeProvider.System;

    public static DateTime DeviceUtcNow => Clock.GetUtcNow().UtcDateTime;
    public static DateTime UtcNow => DeviceUtcNow + m_TimeOffset;

    /// <summary>A server time came since the last reset.</summary>
    public static bool IsUpdated { get; private set; }

    /// <param name="roundTripSeconds">Half of it has passed since the server looked at its clock.</param>
    public static void Update(DateTime serverTime, float roundTripSeconds)
    {
        m_TimeOffset = s_LastKnownOffset = serverTime + new TimeSpan(TimeSpan.FromSeconds(roundTripSeconds).Ticks / 2) - DeviceUtcNow;
        IsUpdated = true;
    }

    /// <summary>
    /// The server answered, but not with a time. The device's own clock would let timers jump, so the last known
    /// difference stays; only a run that never learned one goes by the device.
    /// </summary>
    public static void UpdateWithoutTime()
    {
        Log.Warning("The server sent no readable time; the clock goes on as it was");
        m_TimeOffset = s_LastKnownOffset;
        IsUpdated = true;
    }

    public static void Reset()
    {
        m_TimeOffset = TimeSpan.Zero;
        IsUpdated = false;
    }
}
