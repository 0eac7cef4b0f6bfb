using System.Globalization;
using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>
/// Records what a new player hears in the first minutes: [--minutes 20] [--seed 1] [--out FOLDER] writes "heard.wav" and a picture of it, and measures it.
/// --first tells instead whether the music of the first fight began in time.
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
