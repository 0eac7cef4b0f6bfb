namespace Tyrmoria.Core;

/// <summary>The server's clock, estimated from its last reply. Every timer, cooldown and expiry compares against it.</summary>
public static class ServerTime
{
    static TimeSpan m_TimeOffset;
    static TimeSpan s_LastKnownOffset;

    /// <summary>The device's clock; tests move it by hand.</summary>
    public static TimeProvider Clock { get; set; } = TimeProvider.System;

    public static DateTime DeviceUtcNow => Clock.GetUtcNow().UtcDateTime;
    public static DateTime UtcNow => DeviceUtcNow + m_TimeOffset;

    /// <summary>True if a server time has arrived since the last reset.</summary>
    public static bool IsUpdated { get; private set; }

    /// <param name="roundTripSeconds">how long the request took; half of it has passed since the server read its clock</param>
    public static void Update(DateTime serverTime, float roundTripSeconds)
    {
        m_TimeOffset = s_LastKnownOffset = serverTime + new TimeSpan(TimeSpan.FromSeconds(roundTripSeconds).Ticks / 2) - DeviceUtcNow;
        IsUpdated = true;
    }

    /// <summary>
    /// For a reply without a time. With the device's own clock timers could jump, so the last known difference stays. Only a run that never had one uses the
    /// device's clock.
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
