using System.Text.Json.Nodes;

namespace Tyrmoria.Client;

/// <summary>
/// How long server calls wait and how often they are retried. Changed values apply at once. The endpoint document may change them, but only within limits that
/// leave the game playable.
/// </summary>
public static class RequestsGlobalSettings
{
    const int LargestLog = 100, MostConnections = 32;

    /// <summary>Seconds within which a call may be repeated.</summary>
    public static int CallbackRepeatTimeout { get; private set; }
    public static int MaxCallbackRepeats { get; private set; }
    public static TimeSpan ConnectTimeout { get; private set; }
    public static TimeSpan Timeout { get; private set; }
    /// <summary>Seconds after which the player is told that the connection is slow.</summary>
    public static float AcceptableRequestProcessingTime { get; private set; }
    /// <summary>The least number of seconds that this message stays.</summary>
    public static int ReconnectMinDisplayTime { get; private set; }
    public static bool DisableReconnectView { get; private set; }

    public static int MaxConnections { set => HttpLine.MaxConnections = Math.Clamp(value, 1, MostConnections); }

    static RequestsGlobalSettings() => ResetToDefault();

    public static void ResetToDefault() => Apply([]);

    /// <summary>The endpoint document's "net" object, or null for the defaults.</summary>
    public static void Update(JsonObject? net) => Apply(net ?? []);

    /// <summary>The pause grows with each retry, to give a server in trouble more time.</summary>
    public static float PauseBeforeRepeat(int repeatsSoFar) => Math.Min(3, 0.1f * MathF.ScaleB(1, repeatsSoFar));

    static void Apply(JsonObject net)
    {
        CallbackRepeatTimeout = Math.Clamp(net.GetInt("repeat_time", 60), 0, 600);
        MaxCallbackRepeats = Math.Clamp(net.GetInt("max_repeats", 20), 0, 100);
        ConnectTimeout = TimeSpan.FromSeconds(Math.Clamp(net.GetInt("connect_timeout", 10), 1, 600));
        Timeout = TimeSpan.FromSeconds(Math.Clamp(net.GetInt("timeout", 20), 1, 600));
        MaxConnections = net.GetInt("max_connections", 4);
        AcceptableRequestProcessingTime = Math.Max(0, net.GetFloat("request_time", 10));
        ReconnectMinDisplayTime = Math.Clamp(net.GetInt("reconnect_view_time", 3), 0, 60);
        DisableReconnectView = net.GetBool("disable_reconnect_view", false);
        RequestsManager.InitLogger(Math.Clamp(net.GetInt("log_size", 1), 0, LargestLog));
    }
}
