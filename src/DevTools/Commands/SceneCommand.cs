using System.Globalization;
using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>Opens a scene of <see cref="DevScene"/>. scene NAME [--size 1280x720] [--shot FILE [--after SECONDS]] [--log ADDRESS]</summary>
static class SceneCommand
{
    public static int Run(string[] words)
    {
        if (words.Length == 0 || Array.Find(DevScene.All, scene => scene.Name == words[0]) is not { } scene)
        {
            Console.WriteLine("dotnet run --project src/DevTools -- scene NAME");
            foreach (DevScene one in DevScene.All) Console.WriteLine($"  {one.Name,-12} {one.Summary}");
            return words.Length == 0 ? 0 : 2;
        }
        CommandLine options = new(words[1..]);
        if (options.Size is not { } size)
        {
            Console.Error.WriteLine("Expected a size like 1280x720");
            return 2;
        }
        if (options["log"] is { Length: > 0 } address && !HttpLogger.TryInit(address))
        {
            Console.Error.WriteLine("Expected an address like http://127.0.0.1:9000");
            return 2;
        }
        UseOwnFolder();
        if (scene.NeedsServer) GameStart.ChooseServer(null);
        Prepare();
        if (options["shot"] is { Length: > 0 } file) Draw(scene, file, size, double.Parse(options["after"] ?? "1", CultureInfo.InvariantCulture));
        else Show(scene, size);
        GameStart.Leave();
        return 0;
    }

    /// <summary>Uses a folder of its own, so that a game that somebody plays on this machine keeps its player, settings and balance.</summary>
    public static void UseOwnFolder()
    {
        DataFolder.Root += " Tools";
        LocalPlayerPrefs.Reload();
    }

    public static void Prepare()
    {
        WidgetTags.Register("sketch", static () => new Sketch());
        Layouts.Add(Path.Combine(AppContext.BaseDirectory, "Layouts"));
        Layouts.Register(typeof(BaseDialog).Assembly);
        Layouts.Register(typeof(DevScene).Assembly);
    }

    static void Show(DevScene scene, (int, int) size)
    {
        TitleSheet.BeginReading();
        using GameWindow window = new($"{AppInfo.Name} - {scene.Name}", size: size);
        TitleSheet title = new();
        window.Frame(0);
        GameSounds.Open();
        CastleScene.Register();
        MapScene.Register();
        BattleScene.Register();
        using ExceptionHandler handler = new();
        scene.Open();
        if (scene.Name != "game") title.GiveWay();
        window.Run();
        Audio.Close();
    }

    /// <summary>Waits for the server, which takes real time. As soon as the player is in the game, the tester's tools are opened.</summary>
    static void WaitForPlayer(OffscreenHost host)
    {
        TimeSpan pause = TimeSpan.FromMilliseconds(5), patience = TimeSpan.FromMinutes(1);
        for (TimeSpan passed = default; passed < patience && SceneObjects.Find<TutorialTest>() is null
            && Scenes.ActiveName is not (SceneNames.Castle or SceneNames.Battle); passed += pause)
        {
            host.Run();
            FrameLoop.Rest(pause);
        }
        InputState.PressKey(Key.F1);
        host.Run();
        InputState.ReleaseKey(Key.F1);
    }

    static void Draw(DevScene scene, string file, (int Width, int Height) size, double seconds)
    {
        ArtLibrary.Shared.DrawsAtOnce = true;
        using OffscreenHost host = new(size.Width, size.Height);
        CastleScene.Register();
        MapScene.Register();
        BattleScene.Register();
        scene.Open();
        if (scene.NeedsServer) WaitForPlayer(host);
        host.Run(seconds);
        host.Save(file);
    }
}
