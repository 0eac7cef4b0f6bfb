using System.Globalization;
using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>
/// A new player's first minutes by ear: [--minutes 20] [--seed 1] [--out FOLDER] gets "heard.wav", a picture of it, and what was measured.
/// --first tells instead whether his first fight had its music in time.
/// </summary>
static class ListenCommand
{
    static readonly TimeSpan s_Patience = TimeSpan.FromMinutes(5);

    public static int Run(string[] words)
    {
        CommandLine options = new(words);
        double minutes = double.Parse(options["minutes"] ?? "20", CultureInfo.InvariantCulture);
        int seed = int.Parse(options["seed"] ?? "1", CultureInfo.InvariantCulture);
        Log.Least = LogLevel.Error;
        if (options["first"] is not null) return FirstFight.Run(seed);
        string folder = options["out"] ?? Path.Combine(Path.GetTempPath(), "tyrmoria-listen");
        Directory.CreateDirectory(folder);
        SceneCommand.UseOwnFolder();
        Tape tape = new(minutes);
        GameSounds.Open(tape);
        if (!SpinWait.SpinUntil(static () => Audio.Store!.IsIdle, s_Patience)) throw new SessionFailure("The sounds are never ready");
        Hearing hearing = new(tape);
        using (PlayedHours play = new(seed, folder, tellsAll: false, isGoodDay: true)) play.Play(minutes / 60, mostFaults: 5);
        hearing.End();
        Audio.Close();
        tape.Save(Path.Combine(folder, "heard.wav"));
        HearingSheet.Save(hearing, Path.Combine(folder, "heard.png"));
        hearing.Tell(Console.Out);
        return 0;
    }
}
