/*
 * Checks which reminders a player hears while away from the window, and at what hour. The base
 * class receives scripted replies for the letter count and the Arena season, both dated from
 * s_Now, so the due times are known beforehand. Three tests play: they install a Listener as
 * platform, enter the game, fetch the data, mark the player as away and let hours pass, then put a
 * QuietPlatform back because the platform is static state. The other two call Choose and
 * OutOfTheNight directly.
 */
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using static Tyrmoria.Core.LocalNotificationTypes;

namespace Tyrmoria.Client.Tests;

/// <summary>A player in another window hears of what is next, and sleeps at night.</summary>
public sealed class ReminderTests() : PlayerTest(("MAIL.COUNT", static _ => new JsonObject
{
    ["unread"] = 1, ["total"] = 1, ["nearest_cat_to_delete"] = s_Now.AddHours(20).AddSeconds(-GameData.Instance.Global.MailLifeTimeInSec).ToString("O"),
}), ("PVP.SEASON", static _ => new JsonObject
{
    ["current_season_start"] = s_Now.AddDays(-13).ToString("O"), ["current_season_end"] = s_Now.AddHours(-1).ToString("O"),
    ["next_season_start"] = s_Now.AddHours(14).ToString("O"),
}))
{
    // Stamps what it hears with the game's clock, not the machine's, since Wait moves only the
    // former. The time is local, like the one from OutOfTheNight that it is compared with.
    sealed class Listener : QuietPlatform
    {
        public List<(DateTime Time, string Title)> Heard { get; } = [];
        public override void Notify(string title, string message) => Heard.Add((ServerTime.UtcNow.ToLocalTime(), title));
    }

    /// <summary>The letter is thrown away after 20 hours; 12 before that is in the middle of a night.</summary>
    [Theory]
    [InlineData(true, false, 1)]
    [InlineData(false, false, 0)]
    [InlineData(true, true, 0)]
    public void Whoever_is_away_hears_of_it_once_and_nobody_who_is_back_or_wants_quiet(bool isWanted, bool comesBack, int reminders)
    {
        Listener platform = new();
        PlatformPlugins.Current = platform;
        // No guild waits for the player.
        Enter(static player => player.Remove("guild"));
        // Brings in the scripted letter. It is dated 20 hours after s_Now less the lifetime of
        // mail, so it expires at s_Now plus 20 hours whatever that lifetime is.
        MailManager.Instance.UpdateUnreadCounter(force: true);
        Answer();
        LocalNotificationsManager.Init();
        LocalNotificationsManager.ToggleNotification(MailExpire, isWanted);
        FrameLoop.Focus(false);
        // Together 30 hours pass, well beyond the expiry at 20. Whoever returns after two hours is
        // back before the reminder is due at eight, so that case expects none.
        Wait(hours: 2);
        if (comesBack) FrameLoop.Focus(true);
        Wait(hours: 28);
        FrameLoop.Focus(true);
        PlatformPlugins.Current = new QuietPlatform();
        // The manager is static, so a reminder switched off here would stay off for later tests.
        LocalNotificationsManager.ToggleNotification(MailExpire, true);

        Assert.Equal(reminders, platform.Heard.Count);
        foreach ((DateTime time, string title) in platform.Heard)
        {
            // 18:00 plus 8 hours is 02:00 UTC; where local time is UTC this moves to 07:00. Wait
            // advances a whole hour per step, hence the tolerance of one hour.
            Assert.Equal(LocalNotificationsManager.OutOfTheNight(s_Now.AddHours(8).ToLocalTime()), time, TimeSpan.FromHours(1));
            Assert.Equal("A letter expires", title);
        }
    }

    [Fact]
    public void A_machine_that_has_slept_tells_nothing_that_is_over()
    {
        Listener platform = new();
        PlatformPlugins.Current = platform;
        Enter(static player => player.Remove("guild"));
        MailManager.Instance.UpdateUnreadCounter(force: true);
        Answer();
        LocalNotificationsManager.SetNotifications(away: true);
        // The clock jumps without a frame in between, as on a sleeping machine. By the first frame
        // in Wait the letter has been gone for 29 hours.
        Clock.Advance(TimeSpan.FromHours(48));
        Wait(hours: 24);
        LocalNotificationsManager.SetNotifications(away: false);
        PlatformPlugins.Current = new QuietPlatform();

        Assert.DoesNotContain("A letter expires", platform.Heard.Select(static heard => heard.Title));
    }

    /// <summary>Every game knows when the next season begins, also before its Arena is open.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Only_who_may_fight_in_the_arena_hears_of_its_new_season(bool hasArena)
    {
        Listener platform = new();
        PlatformPlugins.Current = platform;
        Enter(player =>
        {
            player.Remove("guild");
            // Without missions the Arena is closed, while the season reply stays the same. Only
            // the player's right to fight separates the two cases; the season begins after 14 of
            // the 30 hours.
            if (!hasArena) player["missions"] = new JsonArray();
        });
        PvpManager.Instance.TryUpdateSeasonInfo();
        Answer();
        LocalNotificationsManager.SetNotifications(away: true);
        Wait(hours: 30);
        LocalNotificationsManager.SetNotifications(away: false);
        PlatformPlugins.Current = new QuietPlatform();
        PvpManager.Instance.Reset();

        // Letters have reminders of their own.
        Assert.Equal(hasArena, platform.Heard.Any(static heard => heard.Title == "New Arena season"));
    }

    // Ticks after each hour, because reminders are given out by frames. One big jump would skip
    // the hours in which they are due.
    void Wait(int hours)
    {
        for (int hour = 0; hour < hours; hour++)
        {
            Clock.Advance(TimeSpan.FromHours(1));
            FrameLoop.Tick(2);
        }
    }

    static readonly DateTime s_Now = new(2026, 5, 14, 18, 0, 0, DateTimeKind.Utc);

    /// <summary>What happens how many hours after six in the evening, and what the player hears of it after how many.</summary>
    public static TheoryData<(LocalNotificationTypes Type, int Hours)[], (LocalNotificationTypes Type, int Hours)[]> Choices => new()
    {
        { [(LoginQuestReward, 3), (WorldBossEnd, 2)], [(WorldBossEnd, 1)] },
        { [(LoginQuestReward, 3), (PvPSeasonCompleted, 3), (MailExpire, 16)], [(PvPSeasonCompleted, 3), (MailExpire, 4)] },
        { [(LoginQuestReward, 0), (SiegeEnd, 1), (MailExpire, 11)], [] },
        // Over at five in the morning: whoever gets up at seven hears what can still be had.
        { [(SiegeEnd, 11), (WorldBossEnd, 9), (LoginQuestReward, 12)], [(LoginQuestReward, 13)] },
        { [(SiegeEnd, 14), (MailExpire, 20)], [(SiegeEnd, 13), (MailExpire, 13)] },
    };

    // Events that end are told one hour before, letters twelve, and rewards or seasons at their
    // time. Of the events only the next is chosen, with a letter beside it: in the second row the
    // season wins the tie at 3, and the letter comes at 16 - 12 = 4. What is due at s_Now or
    // earlier is dropped.
    [Theory, MemberData(nameof(Choices))]
    public void The_next_event_and_a_letter_are_told_of_while_it_is_true((LocalNotificationTypes Type, int Hours)[] ahead,
        (LocalNotificationTypes Type, int Hours)[] expected)
    {
        Dictionary<LocalNotificationTypes, DateTime> happens = ahead.ToDictionary(static one => one.Type, static one => s_Now.AddHours(one.Hours));
        Assert.Equal(expected, LocalNotificationsManager.Choose(s_Now, type => happens.TryGetValue(type, out DateTime time) ? time : null)
            .Select(static chosen => (chosen.Type, (int)(chosen.Time - s_Now).TotalHours)));
    }

    // Midnight up to seven is night and moves to seven on the same day; seven itself and 23:30
    // stay as they are.
    [Theory]
    [InlineData("2026-05-15T05:00", "2026-05-15T07:00")]
    [InlineData("2026-05-17T03:00", "2026-05-17T07:00")]
    [InlineData("2026-05-15T00:00", "2026-05-15T07:00")]
    [InlineData("2026-05-15T07:00", "2026-05-15T07:00")]
    [InlineData("2026-05-15T23:30", "2026-05-15T23:30")]
    public void Nights_are_quiet(string due, string told) =>
        Assert.Equal(DateTime.Parse(told, null), LocalNotificationsManager.OutOfTheNight(DateTime.Parse(due, null)));
}
