namespace Tyrmoria.DevTools;

/// <summary>Copies the report of whatever fails, without what must stay secret, and says so. The same fault again says nothing.</summary>
sealed class ExceptionHandler : IDisposable
{
    const string Trace = "\n   at ";

    string? m_LastStackTrace;

    public ExceptionHandler() => Log.Written += Hear;

    void Hear(LogLevel level, string text)
    {
        if (level != LogLevel.Error || text.IndexOf(Trace, StringComparison.Ordinal) is not (>= 0 and var at) || text[at..] == m_LastStackTrace) return;
        m_LastStackTrace = text[at..];
        GameError error = new(GameErrorCode.DEBUG_EXCEPTION);
        error.SetUserData(Redaction.Text(text));
        // The system's box stops the frame that asks for it.
        FrameLoop.Post(() =>
        {
            PlatformPlugins.SetTextToClipboard(error.DumpDebugInfo(onlyErrorDump: false));
            PlatformPlugins.ShowAlert("Exception!", "Error was copied to clipboard.", "Ok");
        });
    }

    public void Dispose() => Log.Written -= Hear;
}
