namespace Tyrmoria.Game;

/// <summary>The wish of one view that nothing be pressed, or that a sign tell of waiting. It counts once, and is taken back once.</summary>
sealed class ScreenHold
{
    public bool IsLocked
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (value) UIManager.Instance?.ShowGlobalLockPanel();
            else UIManager.Instance?.HideGlobalLockPanel();
        }
    }

    public bool IsWaiting
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (value) UIManager.Instance?.ShowGlobalLoadingIndicator();
            else UIManager.Instance?.HideGlobalLoadingIndicator();
        }
    }

    public void End() => IsLocked = IsWaiting = false;
}
