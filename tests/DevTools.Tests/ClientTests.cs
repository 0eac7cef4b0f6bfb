namespace Tyrmoria.DevTools.Tests;

public class ClientTests
{
    [Fact]
    public void A_server_killed_in_the_middle_loses_no_victory_and_counts_none_twice() => Assert.Equal(0, ClientCommand.Run(["--missions", "30"]));
}
