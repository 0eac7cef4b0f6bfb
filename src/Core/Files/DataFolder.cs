namespace Tyrmoria.Core;

/// <summary>Where the game keeps what must outlive a run: preferences, the downloaded balance and texts.</summary>
public static class DataFolder
{
    public static string Root
    {
        get => field ??= Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
            "Tyrmoria");
        set;
    }

    public static string File(string name) => Path.Combine(Root, name);

    /// <summary>For files that can be made or downloaded again at any time: users and systems may empty this folder without asking.</summary>
    public static string Cache => !OperatingSystem.IsLinux() ? File("cache")
        : Environment.GetEnvironmentVariable("XDG_CACHE_HOME") is { Length: > 0 } folder ? Path.Combine(folder, "Tyrmoria")
        : Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".cache", "Tyrmoria");
}
