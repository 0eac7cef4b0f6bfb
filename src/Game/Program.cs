using Tyrmoria.Core;
using Tyrmoria.Engine;
using Tyrmoria.Game;

CommandLine command = new(args);
Layouts.Register(typeof(CommandLine).Assembly);

if (command["sounds"] is { Length: > 0 } folder) return SoundWorkshop.Serve(folder);
if (command.Unknown is { } unknown)
{
    Console.Error.WriteLine($"'{unknown}' is not understood. There are: --battle 1-1 [--army start] [--seed 7] [--reach [ability]], --shot SCREEN [--out FILE] [--language de], --size 1280x720, --draw opengl");
    return 2;
}
if (command.Size is not { } size)
{
    Console.Error.WriteLine("Expected a size like 1280x720");
    return 2;
}
if (command["shot"] is { } screen)
    return Shot.Run(screen, command["out"] is { Length: > 0 } file ? file : $"{screen.Replace("/*", "").Replace('/', '-')}.png", size.Width, size.Height, command["language"]);

try
{
    TitleSheet.BeginReading();
    // "--draw opengl" also where it is only imitated.
    using GameWindow window = new("Tyrmoria", Enum.TryParse(command["draw"], ignoreCase: true, out DrawnBy drawnBy) ? drawnBy : DrawnBy.Fastest, size);
    TitleSheet title = new();
    window.Frame(0);
    GameSounds.Open("Music/battle_background");
    CastleScene.Register();
    BattleScene.Register();
    if (command["battle"] is { } mission) BattleStart.Open(mission, command["army"], command["seed"], command["reach"]);
    else Scenes.Load(SceneNames.Castle);
    title.GiveWay();
    window.Run();
    Audio.Close();
    return 0;
}
catch (Exception reason) when (command["battle"] is not null && reason is ArgumentException or FormatException)
{
    Console.Error.WriteLine(reason.Message);
    return 2;
}
catch (Exception reason) when (reason is NoWindowException or DirectoryNotFoundException or Tyrmoria.Balance.BalanceSourceException or Tyrmoria.Balance.BalanceException)
{
    Log.Error(reason.Message);
    return 1;
}
