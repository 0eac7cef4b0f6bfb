namespace Tyrmoria.Core;

/// <summary>Settings that are stored for each game server separately. The names are the keys in the file.</summary>
public enum PlayerPrefKey
{
    pvp_current_season_start = 0,
    pvp_next_season_start = 1,
    base_click_ratings_last_time = 2,
    referrals_check_last_time = 3,
    referrals_promo_last_time = 4,
    analytics_country_update = 5,
    analytics_conversion_sent = 6,
    map_notification = 7,
    grind_notification = 8,
    last_idle_mission = 9,
    hero_rank_up_notification = 10,
    chosen_campaign_difficulty = 11,
    shown_offers = 12,
    name_asked = 13,
    boss_places = 14,
    practice_places = 15,
}
