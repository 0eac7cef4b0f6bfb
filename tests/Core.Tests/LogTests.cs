/*
 * Logs an error while the error output throws on writing, and checks that the caller notices
 * nothing and listeners still get the text once.
 */
namespace Tyrmoria.Core.Tests;

public sealed class LogTests
{
    /// <summary>A full disk behind the error output, or a terminal that was closed.</summary>
    sealed class Broken : StringWriter
    {
        public override void WriteLine(string? value) => throw new IOException("No space left on device");
    }

    [Fact]
    public void A_log_that_fails_is_silent()
    {
        TextWriter before = Console.Error;
        List<string> heard = [];
        void Hear(LogLevel level, string text) => heard.Add(text);
        Log.Written += Hear;
        Console.SetError(new Broken());
        try { Log.Error("Something", new InvalidOperationException("broke")); }
        finally
        {
            // Console and Log are shared by the whole process, so both are put back even if
            // logging throws.
            Console.SetError(before);
            Log.Written -= Hear;
        }
        Assert.Contains("broke", Assert.Single(heard));
    }
}
