namespace Tyrmoria.DevTools;

/// <summary>Copies the report of each exception to the clipboard, without what must stay secret, and says so. The same exception again is ignored.</summary>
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
        // The system's message box would stop the current frame.
        FrameLoop.Post(() =>
        {
            PlatformPlugins.SetTextToClipboard(error.DumpDebugInfo(onlyErrorDump: false));
            PlatformPlugins.ShowAlert("Exception!", "Error was copied to clipboard.", "Ok");
        });
    }

    public void Dispose() => Log.Written -= Hear;
}
