namespace Tyrmoria.Game;

/// <summary>The hall of fame is highlighted until the player has looked at the current season.</summary>
sealed class Rating : BaseBuilding
{
    public override BaseBuildingType GetBuildingType() => BaseBuildingType.ratings;
    protected override string TitleTerm => "ratings_title";

    protected override bool NeedsHighlight()
    {
        if (!LocalPlayerPrefs.HasPref(PlayerPrefKey.base_click_ratings_last_time)) return true;
        DateTime seen = LocalPlayerPrefs.GetTimeUtc(PlayerPrefKey.base_click_ratings_last_time, DateTime.MinValue);
        DateTime next = Season(PlayerPrefKey.pvp_next_season_start);
        return seen < Season(PlayerPrefKey.pvp_current_season_start) || (seen < next && ServerTime.UtcNow >= next);
    }

    static DateTime Season(PlayerPrefKey start) => LocalPlayerPrefs.GetTimeUtc(start, DateTime.MaxValue);

    protected override void OnClickBuilding()
    {
        if (HasScreen) LocalPlayerPrefs.SetTimeUtc(PlayerPrefKey.base_click_ratings_last_time, ServerTime.UtcNow);
        base.OnClickBuilding();
    }
}
