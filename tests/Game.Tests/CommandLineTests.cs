namespace Tyrmoria.Game.Tests;

public sealed class CommandLineTests
{
    [Theory]
    [InlineData("", null)]
    [InlineData("--battle 10-1 --army middle --reach", null)]
    [InlineData("--batle 10-1", "--batle")]
    [InlineData("battle 10-1", "battle")]
    [InlineData("--battle 10-1 middle", "middle")]
    public void A_mistyped_word_is_found(string line, string? unknown) =>
        Assert.Equal(unknown, new CommandLine(line.Split(' ', StringSplitOptions.RemoveEmptyEntries)).Unknown);
}
