using System.Text.Json.Nodes;
using Tyrmoria.LocalServer;

namespace Tyrmoria.Game;

/// <summary>What the program does once: the scenes, the things that outlive them all, and the end.</summary>
static class GameStart
{
    static readonly TimeSpan s_LongestSilence = TimeSpan.FromSeconds(2);

    /// <summary>The part that other processors can do while the window opens.</summary>
    /// <param name="server">an address that the player has named; none for the server that the player was on last</param>
    public static void ChooseServer(string? server) => Whereabouts.Choose(server);

    public static bool IsServerAddress(string text) =>
        Uri.TryCreate(text, UriKind.Absolute, out Uri? address) && GameServerInfo.IsSafe(address) && address.Fragment.Length == 0;

    /// <summary>Goes to the loading screen, which opens the game.</summary>
    public static void Open()
    {
        LoadingScene.Register();
        TransitionScene.Register();
        BattleControllerBehaviour.Host = new PlayerBattleHost();
        BattleStartHelper.ExitScene = PlayerBattleHost.TurnAway;
        BattleStartHelper.StepBack = static () => UIManager.Instance?.ReturnOnPreviousSceneAfterBattle();
        // 60 unless the player has chosen less.
        GameTime.TargetFrameRate = LocalPlayerPrefs.GetGlobalInt(GlobalPlayerPrefKey.fps_settings, 60) == 60 ? 60 : 30;
        Volumes.Apply();
        Screen.ShowFull(LocalPlayerPrefs.GetGlobalBool(GlobalPlayerPrefKey.full_screen));
        Screen.FullChanged += static () => LocalPlayerPrefs.SetGlobalBool(GlobalPlayerPrefKey.full_screen, Screen.IsFull);
        ReconnectOverlay.Attach();
#if DEBUG
        AppAnalytics.Init(static line => Log.Info($"The player: {line}"));
#endif
        ScreenClickHandler.Create();
        SleepWatch.Begin();
        Scenes.Load(SceneNames.Loading);
    }

    /// <summary>The window is closed. What the player has done still reaches the server, unless that one is silent.</summary>
    public static void Leave()
    {
        PlatformPlugins.Current = new QuietPlatform();
        if (RequestsManager.Instance is { } line && line.HasToken()) SendWhatIsLeft(line);
        OwnServer.Current?.Object.DestroyNow();
    }

    /// <summary>On a slow disk each answer takes its time, and the next one is waited for as long.</summary>
    static void SendWhatIsLeft(RequestsManager line)
    {
        bool isAnswered;
        void Hear(NetworkRequest call, JsonObject reply) => isAnswered = true;
        RequestsManager.OnReplyBooked += Hear;
        do
        {
            isAnswered = false;
            FrameLoop.RunUntil(() => isAnswered || !line.HasAnyOrderedRequests(), s_LongestSilence);
        }
        while (isAnswered);
        RequestsManager.OnReplyBooked -= Hear;
    }

    /// <summary>The program as the server of another game.</summary>
    public static int Serve(string[] arguments) => ServerProgram.Run(arguments).GetAwaiter().GetResult();
}
