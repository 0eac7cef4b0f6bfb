namespace Tyrmoria.Core;

public enum LogLevel { Info, Warning, Error }

/// <summary>The program's only log. It goes to the standard error stream; nothing is written to files.</summary>
public static class Log
{
    /// <summary>Hears every line as well, for tests and the developer's tools.</summary>
    public static event Action<LogLevel, string>? Written;

    public static LogLevel Least { get; set; } = LogLevel.Info;

    public static void Info(string text) => Write(LogLevel.Info, text);
    public static void Warning(string text) => Write(LogLevel.Warning, text);
    public static void Error(string text) => Write(LogLevel.Error, text);
    public static void Error(string what, Exception exception) => Write(LogLevel.Error, $"{what}: {exception}");

    static void Write(LogLevel level, string text)
    {
        Written?.Invoke(level, text);
        if (level >= Least) Console.Error.WriteLine(level == LogLevel.Info ? text : $"{level}: {text}");
    }
}
