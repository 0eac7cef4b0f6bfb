using System.Globalization;

namespace Tyrmoria.DevTools;

/// <summary>Posts each line of the log to an address of the tester's own, without waiting for a reply.</summary>
static class HttpLogger
{
    const string Trace = "\n   at ";

    static readonly HttpClient s_Http = new() { Timeout = TimeSpan.FromSeconds(5) };
    static Uri? s_Uri;

    /// <returns>false for an address to which nothing can be posted, such as a host without "http://"</returns>
    public static bool TryInit(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out Uri? uri) || (uri.Scheme != Uri.UriSchemeHttp && uri.Scheme != Uri.UriSchemeHttps)) return false;
        if (s_Uri is null) Log.Written += OnLogMessageReceived;
        s_Uri = uri;
        return true;
    }

    static void OnLogMessageReceived(LogLevel level, string text)
    {
        string kind = level switch
        {
            LogLevel.Error when text.Contains(Trace, StringComparison.Ordinal) => "[Exception] ",
            LogLevel.Error => "[Error] ",
            LogLevel.Warning => "[Warning] ",
            _ => ""
        };
        if (text.Length > 0) SendLog(kind + Redaction.Text(text));
    }

    static async void SendLog(string message)
    {
        string time = ServerTime.DeviceUtcNow.ToLocalTime().ToString("HH:mm:ss.fff", CultureInfo.InvariantCulture);
        try { using HttpResponseMessage _ = await s_Http.PostAsync(s_Uri, new StringContent($"[{time}] {message}")).ConfigureAwait(false); }
        catch (Exception reason) when (reason is HttpRequestException or OperationCanceledException or InvalidOperationException) { }
    }
}
