using System.Collections.Concurrent;
using System.ComponentModel;

namespace Tyrmoria.Core;

public enum LogLevel { Info, Warning, Error }

/// <summary>The program's only log. It goes to the standard error stream; nothing is written to files.</summary>
public static class Log
{
    /// <summary>Raised for every line as well, for tests and the developer's tools.</summary>
    public static event Action<LogLevel, string>? Written;

    /// <summary>Raised only the first time that a failure happens, on the thread where it happened.</summary>
    public static event Action<string, Exception>? Failed;

    public static LogLevel Least { get; set; } = LogLevel.Info;

    public static void Info(string text) => Write(LogLevel.Info, text);
    public static void Warning(string text) => Write(LogLevel.Warning, text);
    public static void Error(string text) => Write(LogLevel.Error, text);

    /// <summary>A failure that is repeated in every frame is logged the first, the tenth, the hundredth time …</summary>
    public static void Error(string what, Exception exception)
    {
        int times = s_Failures.AddOrUpdate($"{what}: {exception.GetType().Name}: {exception.Message}", 1, static (_, count) => count + 1);
        if (times == 1)
        {
            Write(LogLevel.Error, $"{what}: {exception}");
            Failed?.Invoke(what, exception);
        }
        else if (times == Math.Pow(10, Math.Round(Math.Log10(times)))) Write(LogLevel.Error, $"{what}, {times} times by now: {exception.Message}");
    }

    static readonly ConcurrentDictionary<string, int> s_Failures = new();

    internal static void ForgetFailures() => s_Failures.Clear();

    static void Write(LogLevel level, string text)
    {
        Written?.Invoke(level, text);
        if (level < Least) return;
        try { Console.Error.WriteLine(level == LogLevel.Info ? text : $"{level}: {text}"); }
        catch (Exception reason) when (reason is IOException or UnauthorizedAccessException or ObjectDisposedException or Win32Exception)
        {
            // The disk may be full or the terminal closed: the game goes on without a log.
        }
    }
}
