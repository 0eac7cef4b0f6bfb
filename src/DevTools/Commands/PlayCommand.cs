using System.Diagnostics;
using System.Globalization;

namespace Tyrmoria.DevTools;

/// <summary>
/// Plays the real game without a window, by a simulated player who presses everything that can be pressed. play [--hours 1] [--seed 1] [--faults 1] [--language
/// de] [--out FOLDER] [--tell]
/// </summary>
static class PlayCommand
{
    public static int Run(string[] words)
    {
        double hours = double.Parse(Option(words, "--hours") ?? "1", CultureInfo.InvariantCulture);
        int seed = int.Parse(Option(words, "--seed") ?? "1", CultureInfo.InvariantCulture),
            faults = int.Parse(Option(words, "--faults") ?? "1", CultureInfo.InvariantCulture);
        string folder = Option(words, "--out") ?? Path.Combine(Path.GetTempPath(), "tyrmoria-play");
        string? locale = Option(words, "--language");
        GameLanguage? language = Localization.FindLanguage(locale);
        if (locale is not null && language is null)
        {
            Say($"The game does not speak '{locale}'");
            return 1;
        }
        Log.Least = LogLevel.Error;
        long start = Stopwatch.GetTimestamp();
        using PlayedHours play = new(seed, folder, words.Contains("--tell"), language: language);
        play.Play(hours, faults);
        // The last fault may have come while the game was starting: then the player isn't known yet.
        if (PlayerProfile.Instance.IsInited) Progress.Tell();
        string[] unseen = [.. Witness.Screens.Except(play.Witness.Seen)];
        Say($"""

            Seed {seed}: {hours} hours in {Stopwatch.GetElapsedTime(start).TotalSeconds:0} s
            {Witness.Screens.Count - unseen.Length} of {Witness.Screens.Count} screens{(unseen.Length > 0 ? $", without {string.Join(", ", unseen)}" : "")}
            {play.Presses} presses, {play.Battles} battles, {play.Victories} missions won
            {play.Losses} losses on the line, {play.Kills} killed servers, {play.Returns} returns
            """);
        if (play.Memory.Count > 0) Say($"Memory: {play.Memory[0].Program} MB at the first return, "
            + $"{play.Memory[^1].Program} MB at the last; {play.Memory[0].Objects} and {play.Memory[^1].Objects} MB of objects");
        Say(play.Witness.Faults == 0 ? "Nothing went wrong" : $"{play.Witness.Faults} faults");
        return play.Witness.Faults == 0 ? 0 : 1;
    }

    internal static string? Option(string[] words, string name) =>
        Array.IndexOf(words, name) is >= 0 and var at && at + 1 < words.Length ? words[at + 1] : null;

    static void Say(string text) => Console.WriteLine(text);
}
