namespace Tyrmoria.Game;

/// <summary>Shows whether a player is online, or how long they have been away, in colours that are readable on a cream background.</summary>
static class LastSeen
{
    public static void ShowLastSeen(this Label label, DateTime lastSeen) => label.ShowLastSeen(UIHelper.IsOnline(lastSeen), lastSeen);

    /// <param name="isHere">whether the player is online, as the server says</param>
    public static void ShowLastSeen(this Label label, bool isHere, DateTime lastSeen) =>
        (label.Tone, label.Text) = (isHere ? "moss" : "red", UIHelper.OnlineStatus(isHere, lastSeen));
}
