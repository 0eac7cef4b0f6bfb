/*
 * Checks the clock that follows the server, the reading of dates and schedules, and the rounding
 * of timestamps. The device's clock stands still, so a difference from noon comes only from what
 * ServerTime was told.
 */
namespace Tyrmoria.Core.Tests;

public class TimeTests : TestGame
{
    /// <summary>
    /// Has to match the start of the clock in TestGame.
    /// </summary>
    static readonly DateTime s_Noon = new(2026, 5, 1, 12, 0, 0, DateTimeKind.Utc);

    [Fact]
    public void The_servers_clock_counts()
    {
        Assert.Equal(s_Noon, ServerTime.UtcNow);
        // Half of the 0.4 second round trip is added to the server's time, giving 10.2 seconds.
        ServerTime.Update(s_Noon.AddSeconds(10), 0.4f);
        Assert.Equal(s_Noon.AddSeconds(10.2), ServerTime.UtcNow, TimeSpan.FromMilliseconds(1));

        // A restart of the game begins with the device's time, but an unreadable reply must not make timers jump.
        ServerTime.Reset();
        Assert.Equal((s_Noon, false), (ServerTime.UtcNow, ServerTime.IsUpdated));
        // Brings back the offset known before the Reset.
        ServerTime.UpdateWithoutTime();
        Assert.True(ServerTime.IsUpdated);
        Assert.Equal(s_Noon.AddSeconds(10.2), ServerTime.UtcNow, TimeSpan.FromMilliseconds(1));
    }

    /// <summary>
    /// 14:00 at +02:00 is noon UTC.
    /// </summary>
    [Theory]
    [InlineData("2026-05-01T14:00:00+02:00", true)]
    [InlineData("2026-05-01T12:00:00.0000000Z", true)]
    [InlineData("soon", false)]
    [InlineData(null, false)]
    public void Dates_are_read_as_UTC(string? text, bool isDate)
    {
        Assert.Equal(isDate, Helper.TryParseDateTime(text, out DateTime time));
        Assert.Equal(isDate ? s_Noon : DateTime.MinValue, time);
    }

    /// <summary>
    /// Five fields begin with minutes, six with seconds.
    /// </summary>
    [Theory]
    [InlineData("0 0 * * *", "2026-05-02T00:00:00Z")]
    [InlineData("30 0 12 * * *", "2026-05-01T12:00:30Z")]
    public void A_schedule_may_begin_with_seconds(string schedule, string expected) =>
        Assert.Equal(Helper.ParseDateTime(expected), Helper.GetNextOccurrence(schedule, s_Noon));

    [Fact]
    public void Milliseconds_round_to_the_even_one()
    {
        // 5000 ticks are half a millisecond and go down to 0, while 1.5 goes up to 2.
        Assert.Equal(0, Helper.DateTimeToTimestampMs(Helper.Epoch.AddTicks(5000)));
        Assert.Equal(2, Helper.DateTimeToTimestampMs(Helper.Epoch.AddTicks(15000)));
    }
}
