namespace Tyrmoria.Game;

/// <summary>A scene that leads to the castle can say what is to be open there.</summary>
sealed partial class CastleCanvas
{
    static (string Screen, object? What)? s_Queued;

    /// <summary>Opens with the next castle, once.</summary>
    /// <param name="screen">as <see cref="Navigator"/> knows it; none leads to the castle alone</param>
    public static void SetActiveDialog(string? screen, object? what = null) => s_Queued = screen is null ? null : (screen, what);

    static void OpenQueuedDialog()
    {
        if (s_Queued is not var (screen, what)) return;
        s_Queued = null;
        if (Navigator.Current.CanOpen(screen)) Navigator.Current.Open(screen, what);
    }
}
