using System.Diagnostics;
using System.Globalization;

namespace Tyrmoria.DevTools;

/// <summary>
/// A client without a window plays a month in minutes, and its books are compared with the server's. client [--moves 3000] [--days 30] [--seed 1]
/// </summary>
static class ClientCommand
{
    public static int Run(string[] words)
    {
        int moves = Option(words, "--moves", 3000), days = Option(words, "--days", 30), seed = Option(words, "--seed", Environment.TickCount & 0xffff);
        Log.Least = LogLevel.Error;
        Say($"Seed {seed}: {moves} moves in {days} days");
        long start = Stopwatch.GetTimestamp();
        try
        {
            using LongPlay play = new(seed);
            play.Play(moves, days);
            Progress.Tell();
            Say("\n" + string.Join(", ", play.Done.Select(static move => $"{move.Key} {move.Value}")));
            Say($"{Stopwatch.GetElapsedTime(start).TotalSeconds:0.0} s, {play.LostPieces} broken lines, {play.Kills} killed servers, {play.Returns} returns");
            foreach (string difference in play.Differences.Take(30)) Say("  " + difference);
            Say(play.Differences.Count == 0 ? "The client's books and the server's agree" : $"The books differ in {play.Differences.Count} places");
            return play.Differences.Count == 0 ? 0 : 1;
        }
        catch (SessionFailure failure)
        {
            Say(failure.Message);
            return 1;
        }
    }

    internal static int Option(string[] words, string name, int otherwise) =>
        Array.IndexOf(words, name) is >= 0 and var at && at + 1 < words.Length ? int.Parse(words[at + 1], CultureInfo.InvariantCulture) : otherwise;

    static void Say(string text) => Console.WriteLine(text);
}
