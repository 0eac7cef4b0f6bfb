namespace Tyrmoria.Game;

/// <summary>Whether somebody plays at this moment, or how long he has been away; readable on cream.</summary>
static class LastSeen
{
    public static void ShowLastSeen(this Label label, DateTime lastSeen)
    {
        TimeSpan away = ServerTime.UtcNow - lastSeen;
        bool isHere = away.TotalSeconds < Constants.OnlineStatusTimeInSec;
        label.Tone = isHere ? "moss" : "red";
        label.Text = isHere ? Localization.Get("status_online")
            : away.Days > 0 ? Localization.Format("last_login_timespan", away.Days)
            : away.Hours > 0 ? Localization.Format("last_login_hours", away.Hours)
            : Localization.Format("last_login_minutes", away.Minutes);
    }
}
