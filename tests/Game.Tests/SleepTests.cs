/*
 * Checks how the session and the game's time survive a sleeping machine or a changed clock. Both
 * tests put a fake clock into ServerTime, enter the sample player, set a token and start
 * SleepWatch before the clock is moved. Clock and requests are shared static state, which Dispose
 * puts back for the tests that follow.
 */
using Microsoft.Extensions.Time.Testing;
using Tyrmoria.Client;
using Tyrmoria.Core;

namespace Tyrmoria.Game.Tests;

public sealed class SleepTests : GameTest
{
    readonly FakeTimeProvider m_Clock = new();

    public override void Dispose()
    {
        RequestsManager.Instance.StopAndReset();
        ServerTime.Clock = TimeProvider.System;
        base.Dispose();
    }

    [Fact]
    public void After_a_long_sleep_the_session_is_taken_up_before_anything_else_is_sent()
    {
        bool isExpired = false;
        // Asking for the time reports the expired session, and asking for the profile ends that
        // state, just as a new login would.
        ScriptedLine line = ScriptedLine.Use(
            (ApiRoute.Time, _ => isExpired ? new() { ["code"] = ServerErrorCode.SessionExpired } : []),
            (ApiRoute.Profile, _ => { isExpired = false; return []; }),
            ("PROFILE.AVATAR", _ => []));
        ServerTime.Clock = m_Clock;
        SamplePlayer.Enter();
        RequestsManager.Instance.Token = "token";
        SleepWatch.Begin();
        Host.Run(0.2);
        // Forgets what was sent on entering, so that the order checked below begins after the
        // sleep.
        line.Sent.Clear();

        m_Clock.Advance(TimeSpan.FromHours(13));
        isExpired = true;
        GameRequest.ChangePlayerAvatar("osric");
        Host.Run(0.5);
        Assert.Equal([ApiRoute.Time, ApiRoute.Profile, "PROFILE.AVATAR"], line.Sent);
    }

    /// <summary>The game server never goes back with it.</summary>
    [Fact]
    public void When_the_machines_clock_is_set_back_the_games_time_goes_on()
    {
        DateTime now = new(2026, 5, 1, 12, 0, 0, DateTimeKind.Utc);
        ScriptedLine.Use((ApiRoute.Time, _ => new() { ["time"] = now.ToString("O") }));
        m_Clock.AutoAdvanceAmount = default;
        m_Clock.SetUtcNow(now);
        ServerTime.Clock = m_Clock;
        SamplePlayer.Enter();
        RequestsManager.Instance.Token = "token";
        SleepWatch.Begin();
        Host.Run(0.2);
        // The new clock stands at 10:00 while the game has already seen 12:00; the game's time
        // must stay at 12:00.
        ServerTime.Clock = new FakeTimeProvider(now.AddHours(-2));
        Host.Run(0.2);
        Assert.Equal(now, ServerTime.UtcNow, TimeSpan.FromSeconds(1));
    }
}
