using System.Diagnostics;
using Tyrmoria.Battle;
using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>
/// The first start of a new player, in real time: all sounds still have to be made, while the player is already on the way into a fight. A player who presses
/// what the hand shows without reading a word is the hardest to keep up with.
/// </summary>
static class FirstFight
{
    const double Longest = 300;

    public static int Run(int seed)
    {
        using WindowlessGame game = new(seed) { IsLive = true };
        using Witness witness = new(game, DataFolder.Root, "first");
        EyelessPlayer player = new(game, witness, new Random(seed));
        double? music = null, sound = null, blow = null;
        Audio.Begun += (clip, _) =>
        {
            if (SoundCatalogue.IsMusic(clip.Name)) music ??= game.Played;
            else sound ??= game.Played;
        };
        FrameLoop.Draw += () => blow ??= HasAnyoneBeenHurt() ? game.Played : null;
        GameSounds.Open(new Tape(0), DataFolder.File("sounds"));
        game.Open();
        while ((music is null || blow is null) && game.Played < Longest) player.Act();
        Audio.Close();
        Console.WriteLine($"{Environment.ProcessorCount} cores; seconds after the start: first sound {sound:0.0}, first blow {blow:0.0}, music {music:0.0}");
        return music <= blow ? 0 : 1;
    }

    static bool HasAnyoneBeenHurt() =>
        UIManager.Instance?.BattleContexts?.unit.GetEntities([])
            .Exists(static unit => unit is { hasHealth: true, hasMaxHealth: true } && unit.health.Value < unit.maxHealth.Value) == true;
}
