namespace Tyrmoria.Game;

/// <summary>Sets a guild's clock, and says when a new day of the game begins there.</summary>
public sealed class GuildTimeZoneDialog : BaseDialog
{
    const int Furthest = 12, HoursOfADay = 24;

    /// <summary>The player has chosen an offset, in whole hours from UTC.</summary>
    public static event Action<int>? OnChangeTimeZoneOffset;

    [FromLayout] Label m_TimeField = null!;
    [FromLayout] Label m_TimerText = null!;

    int m_TimeOffset;

    public void Show(int offset)
    {
        SetTime(offset);
        Show();
    }

    void SetTime(int offset)
    {
        m_TimeOffset = offset;
        m_TimeField.Text = Tell(offset);
        m_TimerText.Text = Helper.ParseGameTimer(GameData.Instance.Global.QuestsDailyResetTimerId).AddHours(offset).ToString("t", Localization.Habits);
    }

    /// <summary>The offset and the time there.</summary>
    public static string Tell(int offset)
    {
        DateTime now = ServerTime.UtcNow;
        int hour = ((now.Hour + offset) % HoursOfADay + HoursOfADay) % HoursOfADay;
        return Localization.Format("timezone_format", offset < 0 ? "-" : "+", Math.Abs(offset), hour, now.Minute);
    }

    void OnClickPlus()
    {
        if (m_TimeOffset < Furthest) SetTime(m_TimeOffset + 1);
    }

    void OnClickMinus()
    {
        if (m_TimeOffset > -Furthest) SetTime(m_TimeOffset - 1);
    }

    void OnClickConfirm()
    {
        Hide();
        OnChangeTimeZoneOffset.RaiseSafely(m_TimeOffset);
    }
}
