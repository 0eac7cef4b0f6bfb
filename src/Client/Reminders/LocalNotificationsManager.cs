using System.Collections;

namespace Tyrmoria.Client;

/// <summary>
/// While the player uses other windows, the game shows reminders of the next event, and of a letter that is about to expire. It never does so at night, and
/// shows no more than these two until the player has been back.
/// </summary>
public static class LocalNotificationsManager
{
    /// <summary>From this hour of the local day on, the player may be disturbed.</summary>
    public const int NightEnd = 7;

    const float CheckSeconds = 1;

    /// <summary>When each event happens, by the server's clock; null while there is none ahead. A new kind of reminder is one line here.</summary>
    static readonly Dictionary<LocalNotificationTypes, Func<DateTime?>> s_Sources = new()
    {
        [LocalNotificationTypes.PvPSeasonCompleted] =
            static () => PvpManager.Instance.IsInited && PlayerProfile.Instance.IsPvPAvailable() ? PvpManager.Instance.NextSeasonStart : null,
        [LocalNotificationTypes.WorldBossAppears] = static () => PlayerProfile.Instance.IsInGuild() ? NextWorldBoss() : null,
        [LocalNotificationTypes.LoginQuestReward] = static () => QuestsManager.Instance.IsQuestsAvailable() && QuestsManager.Instance.HasLoginRewards()
            ? QuestsManager.Instance.LoginQuest!.NextReward : null,
        [LocalNotificationTypes.WorldBossEnd] = static () => WorldBossesManager.Instance.Missions
            .Where(static boss => boss.IsAvailable() && !boss.IsFinished()).Min(static boss => (DateTime?)boss.MissionEndTime),
        [LocalNotificationTypes.SiegeEnd] =
            static () => PlayerProfile.Instance.IsInGuild() && SiegeManager.Instance.IsSiegeActive() ? SiegeManager.Instance.CurrentSiegeEnd : null,
        [LocalNotificationTypes.MailExpire] = static () => MailManager.Instance.NextRewardedMailExpireTime is { Ticks: > 0 } end ? end : null,
    };

    /// <summary>
    /// How long before the event the player is reminded, because nothing can be done about it afterwards; null for events that are news when they happen.
    /// </summary>
    static TimeSpan? NoticeOf(LocalNotificationTypes type) => type switch
    {
        LocalNotificationTypes.WorldBossEnd or LocalNotificationTypes.SiegeEnd => TimeSpan.FromHours(1),
        LocalNotificationTypes.MailExpire => TimeSpan.FromHours(12),
        _ => null,
    };

    /// <summary>A reminder, with times in the player's time zone.</summary>
    /// <param name="Until">after this time the reminder would be untrue</param>
    public readonly record struct Reminder(LocalNotificationTypes Type, DateTime Time, DateTime Until);

    /// <summary>The terms of the reminders' titles and texts begin with these.</summary>
    static readonly string[] s_Terms = ["season_completed", "world_boss", "login_reward", "world_boss_end", "siege_end", "mail_expire"];

    static readonly List<Reminder> s_Waiting = [];
    static bool s_IsInited;
    static Routine? s_Watch;

    /// <summary>The kinds that this game knows.</summary>
    public static IEnumerable<LocalNotificationTypes> Types => s_Sources.Keys.Order();

    public static string TitleOf(LocalNotificationTypes type) => s_Terms[(int)type] + "_title";

    static string KeyOf(LocalNotificationTypes type) => $"{GlobalPlayerPrefKey.local_notification}{(int)type}";

    public static bool IsEnabled(LocalNotificationTypes type) => LocalPlayerPrefs.GetGlobalInt(KeyOf(type), 1) == 1;
    public static void ToggleNotification(LocalNotificationTypes type, bool enabled) => LocalPlayerPrefs.SetGlobalInt(KeyOf(type), enabled ? 1 : 0);

    /// <summary>Subscribes to the window's events once a run, as soon as the player is known.</summary>
    public static void Init()
    {
        if (s_IsInited) return;
        s_IsInited = true;
        FrameLoop.Paused += static paused => { if (paused) SetNotifications(true); };
        FrameLoop.FocusChanged += static focused => SetNotifications(!focused);
    }

    /// <param name="away">the player has gone to another window; whoever is back needs no reminder</param>
    public static void SetNotifications(bool away)
    {
        ClearAllNotifications();
        if (!away || !PlayerProfile.Instance.IsInited) return;
        s_Waiting.AddRange(Choose(ServerTime.UtcNow.ToLocalTime(),
            static type => IsEnabled(type) && s_Sources.TryGetValue(type, out Func<DateTime?>? happens) ? happens()?.ToLocalTime() : null));
        if (s_Waiting.Count > 0) s_Watch = Routines.Start(Watch());
    }

    public static void ClearAllNotifications()
    {
        s_Watch?.Stop();
        s_Watch = null;
        s_Waiting.Clear();
    }

    /// <summary>The next event, and the letter. An event that is over before the player may be disturbed makes room for another one.</summary>
    public static IEnumerable<Reminder> Choose(DateTime now, Func<LocalNotificationTypes, DateTime?> happens)
    {
        List<(DateTime Due, Reminder Reminder)> ahead = [];
        for (LocalNotificationTypes type = 0; type < LocalNotificationTypes.Count; type++)
        {
            if (happens(type) is not { } time) continue;
            TimeSpan? notice = NoticeOf(type);
            DateTime due = time - (notice ?? default), until = notice is null ? DateTime.MaxValue : time;
            if (due > now && OutOfTheNight(due) is var told && told < until) ahead.Add((due, new(type, told, until)));
        }
        return ahead.Where(static found => found.Reminder.Type != LocalNotificationTypes.MailExpire).OrderBy(static found => found.Due).Take(1)
            .Concat(ahead.Where(static found => found.Reminder.Type == LocalNotificationTypes.MailExpire)).Select(static found => found.Reminder);
    }

    /// <summary>A time at night is moved to the morning.</summary>
    public static DateTime OutOfTheNight(DateTime local) => local.Hour < NightEnd ? local.Date.AddHours(NightEnd) : local;

    static IEnumerator Watch()
    {
        while (s_Waiting.Count > 0)
        {
            yield return Wait.RealSeconds(CheckSeconds);
            DateTime now = ServerTime.UtcNow.ToLocalTime();
            // A machine that was asleep may wake at night with a reminder from the evening, or when the event is over.
            if (now.Hour < NightEnd) continue;
            foreach (Reminder reminder in s_Waiting.ToArray())
            {
                if (reminder.Time > now) continue;
                s_Waiting.Remove(reminder);
                if (now < reminder.Until)
                    PlatformPlugins.Current.Notify(Localization.Get(TitleOf(reminder.Type)), Localization.Get(s_Terms[(int)reminder.Type] + "_text"));
            }
        }
    }

    static DateTime? NextWorldBoss() => SectorsDataStorage.Instance.GetCampaignSectors().Where(static sector => sector.CanGenerateWorldBoss())
        .Min(static sector => (DateTime?)Helper.ParseGameTimer(sector.BossTimerId!));
}
