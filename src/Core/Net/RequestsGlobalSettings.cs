namespace Tyrmoria.Core;

/// <summary>How patient server calls are. Every reader sees the values of the moment.</summary>
public static class RequestsGlobalSettings
{
    /// <summary>Seconds within which a call may be repeated.</summary>
    public static int CallbackRepeatTimeout { get; private set; } = 60;
    public static int MaxCallbackRepeats { get; private set; } = 20;
    public static TimeSpan ConnectTimeout { get; private set; } = TimeSpan.FromSeconds(10);
    public static TimeSpan Timeout { get; private set; } = TimeSpan.FromSeconds(20);

    /// <summary>Seconds after which the player is told that the connection is slow.</summary>
    public static float AcceptableRequestProcessingTime { get; private set; } = 10;
    public static int ReconnectMinDisplayTime { get; private set; } = 3;
    public static bool DisableReconnectView { get; private set; }
}
