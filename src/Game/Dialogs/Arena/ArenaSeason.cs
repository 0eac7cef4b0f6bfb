namespace Tyrmoria.Game;

/// <summary>Loads the season of the Arena, and tells the player why the Arena is closed.</summary>
static class ArenaSeason
{
    /// <summary>Loads the season first, for dialogs that show leagues. If the Arena is closed, they continue without leagues.</summary>
    public static void Know(Action next) => PvpManager.Instance.TryUpdateSeasonInfo(next, next);

    public static void TellClosed() => Navigator.Tell("pvp_is_not_available");
    public static void TellPause() =>
        Navigator.Current.Toast(Localization.Format("pvp_season_will_start_in", PvpManager.Instance.GetTimeToNextSeasonStartAsString()));
}
