namespace Tyrmoria.Core;

/// <summary>Settings of this device, which are the same for all servers.</summary>
public static class GlobalPlayerPrefKey
{
    public const string unite_key = "unite_key";
    public const string referral_applied = "referral_applied";
    public const string referral_server = "referral_server";
    public const string referral_friend = "referral_friend";
    public const string fb_pictures_ts = "fb_pictures_ts";
    public const string tactics_notification = "tactics_notification";
    public const string local_notifications_enabled = "local_notifications_enabled";
    public const string language = "language";
    public const string last_server_id = "last_server_id";
    public const string analytics_app_install = "analytics_app_install";
    public const string analytics_app_version = "analytics_app_version";
    public const string fps_ui_scale = "fps_ui_scale";
    public const string app_version = "app_version";
    public const string music_enabled = "music_enabled";
    public const string sound_enabled = "sound_enabled";
    /// <summary>From 0 to 100.</summary>
    public const string music_volume = "music_volume";
    public const string sound_volume = "sound_volume";
    public const string full_screen = "full_screen";
    public const string auto_battle = "auto_battle";
    public const string fast_battle = "fast_battle";
    public const string fast_watching = "fast_watching";
    /// <summary>The number of fights in which the player has read that orders can be given while the fight is paused.</summary>
    public const string told_of_orders = "told_of_orders";
    public const string knows_keys = "knows_keys";
    /// <summary>The player has closed the list of heroes beside the line-up.</summary>
    public const string hero_list_closed = "hero_list_closed";
    public const string block_global_chat = "block_global_chat";
    public const string block_guild_chat = "block_guild_chat";
    public const string rate_app_showed = "rate_app_showed";
    public const string chat_language = "chat_language";
    public const string fps_settings = "fps_settings";
    public const string fps_show = "fps_show";
    public const string fps_show_memory = "fps_show_memory";
    /// <summary>Followed by the number of the reminder's kind, 0 to 5.</summary>
    public const string local_notification = "local_notification";
    public const string old_identities = "old_identities";
    /// <summary>The hash of the old identities that a server has received.</summary>
    public const string old_identities_told = "old_identities_told";
    /// <summary>The hash of the last invitation that the player has declined or created.</summary>
    public const string decided_invitation = "decided_invitation";
    /// <summary>Old identities whose castles the player has left on purpose.</summary>
    public const string old_identities_left = "old_identities_left";
    public const string skip_legacy_server = "skip_legacy_server";
}
