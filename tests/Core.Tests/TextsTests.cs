/*
 * Checks texts, language choice and the formatting of numbers, dates and countdowns. Texts come in
 * two layers: WriteContent writes the shipped files, and WriteLocal the downloaded ones, which
 * Localization.Init lays over them. Localization keeps what it has loaded, so a test that adds a
 * shipped file after a first load calls Reset before it relies on it. Terms without any text come
 * back as they are, and several expectations use that.
 */
namespace Tyrmoria.Core.Tests;

public class TextsTests : TestGame
{
    public TextsTests()
    {
        // The doubled backslash leaves the two characters \\n in the parsed value. Localization
        // turns them into a real line break, as the tests of "farewell" expect.
        WriteContent(TextsFile.English, """
            [{"key": "greeting", "value": "Welcome"}, {"key": "farewell", "value": "Until\\nsoon"}, {"key": "new_term", "value": "New"},
             {"key": "loader_tooltips_1", "value": "one"}, {"key": "loader_tooltips_2", "value": "two"}, {"key": "loader_tooltips_3", "value": "three"}]
            """);
        // The base constructor ran its Restart before these texts existed, so it is repeated.
        Restart();
    }

    static void WriteLocal(GameLanguage language, string text) => File.WriteAllText(Helper.GetLocalizationLocalFilePath(language), text);

    [Fact]
    public void Missing_texts_are_borrowed_from_English_by_their_term()
    {
        WriteContent(TextsFile.Of("de"), """[{"key": "greeting", "value": "Willkommen"}]""");
        Device.Language = "de-AT";
        // The German file was written after the last Restart. Without the Reset, it might not be
        // known when the preferred language is chosen.
        Localization.Instance.Reset();
        Localization.SetActiveLanguage(Localization.GetUserPreferredLanguage(), save: true);
        // The files list their terms in another order and number.
        WriteLocal(GameLanguage.English, """[{"key": "greeting", "value": "Welcome"}, {"key": "farewell", "value": "Bye"}]""");
        WriteLocal(GameLanguage.Deutch, """[{"key": "unknown", "value": ""}, {"key": "farewell", "value": ""}, {"key": "greeting", "value": "Hallo"}]""");
        Localization.Init();

        // "Hallo" is the downloaded German text. "Bye" is borrowed from the downloaded English
        // because the German value is empty, and "New" from the shipped English because no
        // download has that term. The other two have no text anywhere and return their own term.
        Assert.Equal(("Hallo", "Bye", "unknown", "New", "no_such_term"),
            (Localization.Get("greeting"), Localization.Get("farewell"), Localization.Get("unknown"),
                Localization.Get("new_term"), Localization.Get("no_such_term")));
    }

    /// <summary>
    /// The cases are a file cut off in the middle, an object where a list belongs, and NUL
    /// characters.
    /// </summary>
    [Theory]
    [InlineData("""[{"key": "greeting", "va""")]
    [InlineData("""{"greeting": "x"}""")]
    [InlineData("\0\0\0")]
    public void Unreadable_downloaded_texts_leave_the_shipped_ones(string text)
    {
        WriteLocal(GameLanguage.English, text);
        Localization.Init();
        // Reading the damaged file again must not alert the player twice, hence the single alert
        // after the frame.
        Localization.Init();
        FrameLoop.Tick(0.02);
        Assert.Equal("Until\nsoon", Localization.Get("farewell"));
        Assert.Single(Device.Alerts, "texts_damaged");
    }

    [Fact]
    public void Texts_that_another_program_holds_keep_nobody_outside()
    {
        WriteLocal(GameLanguage.English, """[{"key": "farewell", "value": "Bye"}]""");
        // While the lock is held the downloaded file cannot be read and the shipped text stays.
        // The next Init, with the lock released, takes the downloaded one.
        using (SafeFile.TryLock(Helper.GetLocalizationLocalFilePath(GameLanguage.English))) Localization.Init();
        Assert.Equal("Until\nsoon", Localization.Get("farewell"));
        Localization.Init();
        Assert.Equal("Bye", Localization.Get("farewell"));
    }

    [Fact]
    public void Numbers_and_dates_follow_the_language()
    {
        WriteContent(TextsFile.Of("de"),
            """[{"key": "habit_decimal", "value": ","}, {"key": "habit_percent", "value": "\u00a0%"}, {"key": "habit_date", "value": "dd.MM.yyyy"}]""");
        DateTime day = new(2026, 3, 9, 18, 5, 0);
        // A local function and not a string, so that the second call formats with the language
        // active by then. The share 0.1482 is 14.82 percent and is cut to one decimal place.
        string Shown() => $"{0.1482.ToString("0.#%", Localization.Habits)} {UIHelper.FormatLongNumber(1234.5, 1)} {day.ToString("g", Localization.Habits)}";
        Assert.Equal("14.8% 1 234.5 09/03/2026 18:05", Shown());
        Localization.SetActiveLanguage(GameLanguage.Deutch, save: false);
        // Drops the loaded texts, so that the German habits written above are read.
        Localization.Instance.Reset();
        Assert.Equal("14,8\u00a0% 1 234,5 09.03.2026 18:05", Shown());
    }

    /// <summary>A German umlaut is two plain letters, and the same sign is one for everybody else.</summary>
    [Theory, InlineData(GameLanguage.Deutch, "Oel hoeren, suess"), InlineData(GameLanguage.English, "Ol horen, suss")]
    public void Letters_lose_their_marks_as_the_language_does_it(GameLanguage language, string plain)
    {
        Localization.SetActiveLanguage(language, save: false);
        Assert.Equal(plain, PlainLetters.Of("Öl hören, süß"));
        // The ligature becomes two letters in either language, unlike ö, which becomes "oe" only
        // in German.
        Assert.Equal("Oeufs, soeur", PlainLetters.Of("Œufs, sœur"));
    }

    [Fact]
    public void Tips_come_in_one_order_over_and_over()
    {
        // Six calls over the three loader tips must give each of them once and then repeat the
        // same order.
        string[] tips = [.. Enumerable.Range(0, 6).Select(_ => Localization.GetLoaderRandomTooltip())];
        Assert.Equal(3, tips.Distinct().Count());
        Assert.Equal(tips[..3], tips[3..]);
    }

    /// <summary>
    /// Both pt_BR with an underscore and tags with a script such as zh-Hant-TW are understood. An
    /// unknown or empty tag leads to English.
    /// </summary>
    [Theory]
    [InlineData("uk-UA", GameLanguage.Russian)]
    [InlineData("zh-CN", GameLanguage.ChineseSimplified)]
    [InlineData("zh-Hant-TW", GameLanguage.ChineseTraditional)]
    [InlineData("pt_BR", GameLanguage.BrazilPortugal)]
    [InlineData("sv", GameLanguage.English)]
    [InlineData("", GameLanguage.English)]
    public void A_systems_language_leads_to_one_of_ours(string tag, GameLanguage expected)
    {
        Assert.Equal(expected, Localization.GetGameLanguageFromSystemLanguage(tag));
        Device.Language = tag;
        // A language is preferred only if its texts are there. Here just the English ones are
        // shipped, so every tag ends in English.
        Assert.Equal(GameLanguage.English, Localization.GetUserPreferredLanguage());
    }

    /// <summary>
    /// The time is rounded up to the smallest unit shown, before it is split, so a carry reaches
    /// the larger units: 23:00:01 becomes 24 hours and thus "1/0". Time already past counts as
    /// zero. "left" shows two neighbouring units and drops a second one that is zero, so 1.23:59:30
    /// is "2 d", while 1.00:05:30 stays in hours as "24/6". "clock" never turns hours into days.
    /// </summary>
    [Theory]
    [InlineData("d_h", "2:30:00", "0/3")]
    [InlineData("d_h", "23:00:01", "1/0")]
    [InlineData("d_h_m", "1.23:59:30", "2/0/0")]
    [InlineData("h_m", "2.03:04:00", "51/4")]
    [InlineData("h_m", "0:59:00.5", "1/0")]
    [InlineData("h_m_s", "0:00:59.2", "0/1/0")]
    [InlineData("m_s", "1:05:00.1", "65/1")]
    [InlineData("m", "1:00:00", "60")]
    [InlineData("m", "0:30:20", "31")]
    [InlineData("m", "-0:05:00", "0")]
    [InlineData("left", "2.03:04:00", "2/4")]
    [InlineData("left", "1.23:59:30", "2 d")]
    [InlineData("left", "1.00:05:30", "24/6")]
    [InlineData("left", "20:00:00", "20 h")]
    [InlineData("left", "0:59:59.5", "1 h")]
    [InlineData("left", "0:45:09", "45/9")]
    [InlineData("left", "0:00:09", "9 s")]
    [InlineData("left", "-0:00:09", "0 s")]
    [InlineData("clock", "0:59:59.5", "1:00:00")]
    [InlineData("clock", "0:09:11", "9:11")]
    [InlineData("clock", "1.02:03:04", "26:03:04")]
    [InlineData("clock", "-0:00:09", "0:00")]
    public void Countdowns_round_up(string format, string span, string expected)
    {
        WriteContent(TextsFile.English, """
            [{"key": "time_fmt_d_h", "value": "{0}/{1}"}, {"key": "time_fmt_d_h_m", "value": "{0}/{1}/{2}"}, {"key": "time_fmt_h_m", "value": "{0}/{1}"},
             {"key": "time_fmt_h_m_s", "value": "{0}/{1}/{2}"}, {"key": "time_fmt_m_s", "value": "{0}/{1}"}, {"key": "time_fmt_m", "value": "{0}"},
             {"key": "time_fmt_d", "value": "{0} d"}, {"key": "time_fmt_h", "value": "{0} h"}, {"key": "time_fmt_s", "value": "{0} s"}]
            """);
        // The invariant culture reads the point in "0:59:00.5" the same way on every machine.
        TimeSpan time = TimeSpan.Parse(span, System.Globalization.CultureInfo.InvariantCulture);
        Assert.Equal(expected, format switch
        {
            "d_h" => UIHelper.TimeFormatterDayHour(time),
            "d_h_m" => UIHelper.TimeFormatterDayHourMin(time),
            "h_m" => UIHelper.TimeFormatterHourMin(time),
            "h_m_s" => UIHelper.TimeFormatterHourMinSec(time),
            "m_s" => UIHelper.TimeFormatterMinSec(time),
            "left" => UIHelper.TimeLeft(time),
            "clock" => UIHelper.ClockLeft(time),
            _ => UIHelper.TimeFormatterMin(time),
        });
    }

    [Fact]
    public void A_translation_with_a_wrong_place_is_shown_and_not_thrown()
    {
        // The text asks for a second value that the caller does not pass, which would make
        // string.Format throw. The raw text is shown instead.
        WriteContent(TextsFile.English, """[{"key": "last_login_minutes", "value": "{0} minutes ago {1}"}]""");
        Assert.Contains("{0} minutes ago {1}", UIHelper.FormatOnlineStatus(ServerTime.UtcNow.AddSeconds(-90)));
        // After 64 seconds a player still counts as online, while after 90 the text in minutes is
        // used.
        Assert.Contains("status_online", UIHelper.FormatOnlineStatus(ServerTime.UtcNow.AddSeconds(-64)));
    }

    [Fact]
    public void Numbers_names_and_colours()
    {
        Assert.Equal(("-1 234 567", "1 234.50"), (UIHelper.FormatLongNumber(-1234567), UIHelper.FormatLongNumber(1234.5, 2)));
        // Format3str returns a format and not the finished text, so it is applied to the number
        // here. Its second argument asks for a plus sign, which zero does not get.
        Assert.Equal(("+12.3", "-5", "0", "7.25"), (12.34.ToString(UIHelper.Format3str(12.34f, true)), (-5).ToString(UIHelper.Format3str(-5, true)),
            0.ToString(UIHelper.Format3str(0, true)), 7.25.ToString(UIHelper.Format3str(7.25f, false))));
        // The limit counts the characters before the dots. A text that just fits is left alone,
        // and a limit of 0 means none.
        Assert.Equal(("abc...", "abcdef", "abcdef"),
            (UIHelper.ConcatString("abcdef", 3), UIHelper.ConcatString("abcdef", 6), UIHelper.ConcatString("abcdef", 0)));
        // The astronaut is one visible sign made of five UTF-16 units. A limit of 4 would fall
        // inside it, so the cut moves back to the "a".
        Assert.Equal("a...", UIHelper.ConcatString("a👩‍🚀bc", 4));
        Assert.Equal("""<font="Roboto-Bold SDF" material="Roboto-Bold SDF - Dark Orange">x</font>""", UIHelper.SetTextColor("x", TextColors.DarkOrange, true));
        Assert.Equal("", UIHelper.SetTextColor("x", (TextColors)9));
        // A closing tag in foreign text must not end the font tag that SetTextColor puts around
        // it.
        Assert.DoesNotContain("</font>", UIHelper.EscapeRichText("</font><b>"));
    }
}
