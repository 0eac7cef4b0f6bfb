namespace Tyrmoria.Core;

/// <summary>Where the game keeps what must outlive a run: preferences, the downloaded balance and texts.</summary>
public static class DataFolder
{
    public static string Root
    {
        get => field ??= Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Tyrmoria");
        set;
    }

    public static string File(string name) => Path.Combine(Root, name);
}
