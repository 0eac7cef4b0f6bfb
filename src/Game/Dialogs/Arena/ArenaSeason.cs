namespace Tyrmoria.Game;

/// <summary>What whoever wants into the Arena is told when it is closed.</summary>
static class ArenaSeason
{
    /// <summary>Whoever shows leagues needs them first; without an Arena he goes on without them.</summary>
    public static void Know(Action next) => PvpManager.Instance.TryUpdateSeasonInfo(next, next);

    public static void TellClosed() => Navigator.Tell("pvp_is_not_available");
    public static void TellPause() =>
        Navigator.Current.Toast(Localization.Format("pvp_season_will_start_in", PvpManager.Instance.GetTimeToNextSeasonStartAsString()));
}
