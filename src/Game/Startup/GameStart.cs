using System.Text.Json.Nodes;
using Tyrmoria.LocalServer;

namespace Tyrmoria.Game;

/// <summary>What the program does only once: it prepares the scenes and everything that outlives them, and at the end it saves what is left.</summary>
static class GameStart
{
    static readonly TimeSpan s_LongestSilence = TimeSpan.FromSeconds(2);

    /// <summary>The part of the start that can run beside the window's.</summary>
    /// <param name="server">an address that the player has named; null for the server that was used last</param>
    public static void ChooseServer(string? server) => Whereabouts.Choose(server);

    public static bool IsServerAddress(string text) =>
        Uri.TryCreate(text, UriKind.Absolute, out Uri? address) && GameServerInfo.IsSafe(address) && address.Fragment.Length == 0;

    /// <summary>Opens the loading screen, which starts the game.</summary>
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

    /// <summary>Called when the window is closed. What the player has done is still sent to the server, unless the server is silent.</summary>
    public static void Leave()
    {
        PlatformPlugins.Current = new QuietPlatform();
        if (RequestsManager.Instance is { } line && line.HasToken()) SendWhatIsLeft(line);
        OwnServer.Current?.Object.DestroyNow();
    }

    /// <summary>After each reply the timeout begins again, because a server with a slow disk needs its time for each request.</summary>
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

    /// <summary>Runs the program as a game server, for another process of the game.</summary>
    public static int Serve(string[] arguments) => ServerProgram.Run(arguments).GetAwaiter().GetResult();
}
