namespace Tyrmoria.Game;

/// <summary>Whether somebody plays at this moment, or how long he has been away; readable on cream.</summary>
static class LastSeen
{
    public static void ShowLastSeen(this Label label, DateTime lastSeen) => label.ShowLastSeen(UIHelper.IsOnline(lastSeen), lastSeen);

    /// <param name="isHere">as the server told</param>
    public static void ShowLastSeen(this Label label, bool isHere, DateTime lastSeen) =>
        (label.Tone, label.Text) = (isHere ? "moss" : "red", UIHelper.OnlineStatus(isHere, lastSeen));
}
