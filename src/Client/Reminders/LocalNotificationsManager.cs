using System.Collections;

namespace Tyrmoria.Client;

/// <summary>
/// While the game runs behind other windows, it reminds the player of what comes next, and of a letter that is about to be thrown away.
/// Never at night, and never of more than these two until he has been back.
/// </summary>
public static class LocalNotificationsManager
{
    /// <summary>From this hour of the player's day on, he may be disturbed.</summary>
    public const int NightEnd = 7;

    const float CheckSeconds = 1;
    static readonly TimeSpan s_BeforeItEnds = TimeSpan.FromHours(1), s_BeforeLetterGoes = TimeSpan.FromHours(12);

    /// <summary>When each of them is due, by the server's clock; none while nothing of the kind is ahead. A new kind of reminder is one line here.</summary>
    static readonly Dictionary<LocalNotificationTypes, Func<DateTime?>> s_Sources = new()
    {
        [LocalNotificationTypes.PvPSeasonCompleted] = static () => PvpManager.Instance.IsInited ? PvpManager.Instance.NextSeasonStart : null,
        [LocalNotificationTypes.WorldBossAppears] = static () => PlayerProfile.Instance.IsInGuild() ? NextWorldBoss() : null,
        [LocalNotificationTypes.LoginQuestReward] = static () => QuestsManager.Instance.IsQuestsAvailable() && QuestsManager.Instance.HasLoginRewards() ? QuestsManager.Instance.LoginQuest!.NextReward : null,
        [LocalNotificationTypes.WorldBossEnd] = static () => WorldBossesManager.Instance.Missions.Where(static boss => boss.IsAvailable() && !boss.IsFinished()).Min(static boss => (DateTime?)boss.MissionEndTime) - s_BeforeItEnds,
        [LocalNotificationTypes.SiegeEnd] = static () => PlayerProfile.Instance.IsInGuild() && SiegeManager.Instance.IsSiegeActive() ? SiegeManager.Instance.CurrentSiegeEnd - s_BeforeItEnds : null,
        [LocalNotificationTypes.MailExpire] = static () => MailManager.Instance.NextRewardedMailExpireTime is { Ticks: > 0 } end ? end - s_BeforeLetterGoes : null,
    };

    /// <summary>What the titles and texts of the reminders begin with.</summary>
    static readonly string[] s_Terms = ["season_completed", "world_boss", "login_reward", "world_boss_end", "siege_end", "mail_expire"];

    static readonly List<(DateTime Time, LocalNotificationTypes Type)> s_Waiting = [];
    static bool s_IsInited;
    static Routine? s_Watch;

    /// <summary>The kinds that this game knows.</summary>
    public static IEnumerable<LocalNotificationTypes> Types => s_Sources.Keys.Order();

    public static string TitleOf(LocalNotificationTypes type) => s_Terms[(int)type] + "_title";

    static string KeyOf(LocalNotificationTypes type) => $"{GlobalPlayerPrefKey.local_notification}{(int)type}";

    public static bool IsEnabled(LocalNotificationTypes type) => LocalPlayerPrefs.GetGlobalInt(KeyOf(type), 1) == 1;
    public static void ToggleNotification(LocalNotificationTypes type, bool enabled) => LocalPlayerPrefs.SetGlobalInt(KeyOf(type), enabled ? 1 : 0);

    /// <summary>Once a run, as soon as somebody is the player.</summary>
    public static void Init()
    {
        if (s_IsInited) return;
        s_IsInited = true;
        FrameLoop.Paused += static paused => { if (paused) SetNotifications(true); };
        FrameLoop.FocusChanged += static focused => SetNotifications(!focused);
    }

    /// <param name="away">the player has gone to another window; otherwise he is back, and needs no reminder</param>
    public static void SetNotifications(bool away)
    {
        ClearAllNotifications();
        if (!away || !PlayerProfile.Instance.IsInited) return;
        s_Waiting.AddRange(Choose(ServerTime.UtcNow, static type => IsEnabled(type) && s_Sources.TryGetValue(type, out Func<DateTime?>? due) ? due() : null)
            .Select(static chosen => (OutOfTheNight(chosen.Time.ToLocalTime()), chosen.Type)));
        if (s_Waiting.Count > 0) s_Watch = Routines.Start(Watch());
    }

    public static void ClearAllNotifications()
    {
        s_Watch?.Stop();
        s_Watch = null;
        s_Waiting.Clear();
    }

    /// <summary>The next thing to happen, and the letter.</summary>
    public static IEnumerable<(DateTime Time, LocalNotificationTypes Type)> Choose(DateTime now, Func<LocalNotificationTypes, DateTime?> due)
    {
        (DateTime Time, LocalNotificationTypes Type)[] ahead = [.. Enumerable.Range(0, (int)LocalNotificationTypes.Count)
            .Select(type => (Time: due((LocalNotificationTypes)type) ?? default, Type: (LocalNotificationTypes)type)).Where(found => found.Time > now)];
        return ahead.Where(static found => found.Type != LocalNotificationTypes.MailExpire).OrderBy(static found => found.Time).Take(1)
            .Concat(ahead.Where(static found => found.Type == LocalNotificationTypes.MailExpire));
    }

    /// <summary>Whatever falls into a night waits for its morning.</summary>
    public static DateTime OutOfTheNight(DateTime local) => local.Hour < NightEnd ? local.Date.AddHours(NightEnd) : local;

    static IEnumerator Watch()
    {
        while (s_Waiting.Count > 0)
        {
            yield return Wait.RealSeconds(CheckSeconds);
            DateTime now = ServerTime.UtcNow.ToLocalTime();
            // A machine that has slept may wake at night with a reminder of the evening.
            if (now.Hour < NightEnd) continue;
            foreach ((DateTime time, LocalNotificationTypes type) in s_Waiting.ToArray())
            {
                if (time > now) continue;
                s_Waiting.Remove((time, type));
                PlatformPlugins.Current.Notify(Localization.Get(TitleOf(type)), Localization.Get(s_Terms[(int)type] + "_text"));
            }
        }
    }

    static DateTime? NextWorldBoss() => SectorsDataStorage.Instance.GetCampaignSectors().Where(static sector => sector.CanGenerateWorldBoss())
        .Min(static sector => (DateTime?)Helper.ParseGameTimer(sector.BossTimerId!));
}
