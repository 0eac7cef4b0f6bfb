namespace Tyrmoria.Game;

/// <summary>Whatever leads to the castle can say what is to be open there.</summary>
sealed partial class CastleCanvas
{
    static (string Screen, object? What)? s_Queued;

    /// <summary>The next castle opens it, once. When a lesson begins there, that goes first, and this is forgotten: later nobody would know why it opens.</summary>
    /// <param name="screen">as <see cref="Navigator"/> knows it; none leads to the castle alone</param>
    public static void SetActiveDialog(string? screen, object? what = null) => s_Queued = screen is null ? null : (screen, what);

    /// <summary>The castle is open, and its lessons know of it.</summary>
    public static void OpenQueuedDialog()
    {
        if (s_Queued is not var (screen, what)) return;
        s_Queued = null;
        if (!TutorialManager.Instance.IsActive() && Navigator.Current.CanOpen(screen)) Navigator.Current.Open(screen, what);
    }
}
