namespace Tyrmoria.Game;

/// <summary>
/// Lets one view lock the screen or show the loading sign. UIManager counts such calls, so this makes sure that each is made only once and taken back once.
/// </summary>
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
