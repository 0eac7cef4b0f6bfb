using Tyrmoria.Client;

namespace Tyrmoria.DevTools.Tests;

public class ClientTests
{
    [Fact, Slow]
    public void Some_busy_days_on_a_bad_line_leave_equal_books() => Assert.Equal(0, ClientCommand.Run(["--moves", "3000", "--days", "3", "--seed", "7"]));

    [Fact, Slow]
    public void A_single_coin_too_many_is_found()
    {
        using LongPlay play = new(seed: 3);
        play.Play(moves: 50, days: 1);
        Assert.Empty(play.Differences);
        PlayerProfile.Instance.AddGold(1);
        play.Play(moves: 0, days: 1);
        // Unless a hero gets a level that evening: its answer tells what is left, and the client corrects itself before the books are compared.
        Assert.Matches(@"\.m_Gold: |-1 gold", Assert.Single(play.Differences));
    }
}
