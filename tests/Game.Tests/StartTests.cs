using System.Diagnostics;
using System.Net.Http;
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;
using Tyrmoria.LocalServer;

namespace Tyrmoria.Game.Tests;

/// <summary>The real start, against the game's own server in its own process; only the window is missing.</summary>
public sealed class StartTests : GameTest
{
    static readonly TimeSpan s_Patience = TimeSpan.FromSeconds(90);

    readonly TemporaryDataFolder m_Folder = new();

    public StartTests()
    {
        OwnServer.Program = static () => new ProcessStartInfo("dotnet", [typeof(GameStart).Assembly.Location, "--serve"]);
        CastleScene.Register();
    }

    public override void Dispose()
    {
        RequestsManager.Instance.StopAndReset();
        base.Dispose();
        m_Folder.Dispose();
        LocalGameState.Reset();
    }

    static ServerProcess StartServer() => ServerProcess.Start(OwnServer.Program(), DataFolder.File("server")).GetAwaiter().GetResult();

    static JsonObject ReadServers(string address)
    {
        string key = ServerSettings.LoadOrCreate(DataFolder.File("server")).SigningKey;
        using HttpClient reader = new() { DefaultRequestHeaders = { Authorization = new("Bearer", DoorPass.OfHost(key)) } };
        using HttpResponseMessage answer = reader.Send(new(System.Net.Http.HttpMethod.Get, $"{address}/static/endpoints/production.json"));
        return JsonNode.Parse(answer.Content.ReadAsStream())!.AsObject();
    }

    static void Until(Func<bool> condition, string what) => Assert.True(FrameLoop.RunUntil(condition, s_Patience), $"{what} never came");

    static void ReachCastle() => Until(static () => Scenes.ActiveName == SceneNames.Castle, "The castle");

    static void GetAnswer(Action<NetworkRequest.CallbackResponseJson> send)
    {
        bool isThere = false;
        send(_ => isThere = true);
        Until(() => isThere, "The answer");
    }

    [Fact, Slow]
    public void A_new_player_reaches_the_castle_and_nothing_that_was_done_is_lost()
    {
        // Another game is open on this machine: there is one server for both.
        using ServerProcess others = StartServer();
        GameStart.ChooseServer(null);
        GameStart.Open();
        ReachCastle();
        string player = PlayerProfile.Instance.PlayerId!;
        Until(static () => CastleCanvas.Instance is not null && SceneObjects.Find<Camp>()!.IsRepaired() && !SceneObjects.Find<Market>()!.IsRepaired(),
            "The buildings of a new player");
        Assert.True(OwnServer.Current!.Process!.WasLedToAnother);

        // It goes with that game, and later its successor dies: each time the next one takes up the session and the call on its way.
        others.Kill();
        GetAnswer(static done => GameRequest.ChangePlayerName("Rosie", done, static _ => false));
        OwnServer.Current.Process!.Kill();
        GetAnswer(GameRequest.NotificationsGet);
        Assert.Equal(2, Complaints.Count(static line => line.Contains("another one begins")));

        UIManager.Instance!.RestartGame();
        Until(static () => Scenes.ActiveName == SceneNames.Loading, "The restart");
        ReachCastle();
        Assert.Equal((player, "Rosie"), (PlayerProfile.Instance.PlayerId, PlayerProfile.Instance.PlayerName));

        // The window is closed in the middle of something.
        string avatar = PlayerProfile.Instance.UnitsEverOpened.First(static unit => unit != PlayerProfile.Instance.GetPlayerAvatarId());
        GameRequest.ChangePlayerAvatar(avatar);
        CloseAndOpen();

        // The disk fails: all that the last server began with is still there, and the player is told.
        CloseAndOpen(static () => File.WriteAllBytes(DataFolder.File("server/players.db"), new byte[9000]));
        Assert.Contains(Complaints,
            static line => line.Contains("Your progress could not be read, so the game goes on from a copy") && line.Contains(DataFolder.File("server")));

        // Whoever tidies up removes the settings with their copy. The identity stands beside the players, where nobody else can read it.
        CloseAndOpen(static () =>
        {
            foreach (string file in Directory.GetFiles(DataFolder.Root, "preferences.json*")) File.Delete(file);
            LocalPlayerPrefs.Reload();
        });
        Assert.Contains(Complaints, static line => line.Contains("Your settings were gone"));
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(DataFolder.File("server/identities.json")));

        void CloseAndOpen(Action? meanwhile = null)
        {
            GameStart.Leave();
            FrameLoop.Reset();
            meanwhile?.Invoke();
            GameStart.ChooseServer(null);
            GameStart.Open();
            ReachCastle();
            Assert.Equal((player, avatar), (PlayerProfile.Instance.PlayerId, PlayerProfile.Instance.GetPlayerAvatarId()));
        }
    }

    /// <summary>This one tells an address, takes no call, and doesn't notice that its game has ended.</summary>
    [Fact]
    public void A_server_that_hangs_is_gone_soon_after_the_window()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "There is no such program");
        OwnServer.Program = static () => new ProcessStartInfo("sh", ["-c", "echo http://127.0.0.1:9; exec sleep 60"]);
        GameStart.ChooseServer(null);
        Until(static () => OwnServer.Current!.IsReady, "The address");
        LocalGameState.CurrentGameServerInfo = new GameServerInfo("hangs",
            new JsonObject { ["direct"] = "http://127.0.0.1:9", ["proxy"] = "http://127.0.0.1:9" });
        RequestsManager.Instance.Token = "somebody";
        GameRequest.NotificationsDelete(["seen"]);
        FrameLoop.Tick(0.02);

        Stopwatch clock = Stopwatch.StartNew();
        GameStart.Leave();
        Assert.InRange(clock.Elapsed.TotalSeconds, 0, 8);
    }

    /// <summary>It keeps the players' file to itself, and its own game is long gone.</summary>
    [Fact, Slow]
    public void A_hanging_server_that_another_game_left_behind_is_replaced()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Nothing there can be stopped like this");
        using ServerProcess left = StartServer();
        string process = File.ReadAllText(DataFolder.File("server/address")).Split(' ')[1];
        Process.Start("kill", ["-STOP", process]).WaitForExit();
        GameStart.ChooseServer(null);
        GameStart.Open();
        ReachCastle();
        Assert.True(left.HasEnded);
        // A machine that is busy anyway isn't given a new program to start each moment.
        Assert.InRange(Complaints.Count(static line => line.Contains("another one begins")), 1, 10);
    }

    /// <summary>A disk that was full, a right that was missing: the player has mended it, and either button begins the server anew.</summary>
    [Theory, Slow, InlineData(true), InlineData(false)]
    public void A_server_that_could_not_start_gets_another_chance_from_each_button(bool startsAnew)
    {
        Func<ProcessStartInfo> healthy = OwnServer.Program;
        int begun = 0;
        OwnServer.Program = () =>
        {
            begun++;
            return new ProcessStartInfo("dotnet", [typeof(GameStart).Assembly.Location, "--nonsense"]);
        };
        GameStart.ChooseServer(null);
        GameStart.Open();
        Until(static () => CriticalErrorPanel.LastActiveError is not null, "The panel");
        // It may only have been ended from outside.
        Assert.Equal(2, begun);
        OwnServer.Program = healthy;
        CriticalErrorPanel panel = SceneObjects.Find<CriticalErrorPanel>()!;
        if (startsAnew) panel.OnClickRestart();
        else panel.OnClickReconnect();
        ReachCastle();
    }

    /// <summary>What a build may say about other servers is a help. None of it can keep anybody outside, at the second start neither.</summary>
    [Theory, Slow]
    [InlineData("http://example.org", "is no secure address")]
    [InlineData("SERVER", "A newer Errand Board can't be read")]
    public void No_optional_setting_keeps_a_player_outside(string address, string complaint)
    {
        using ServerProcess server = StartServer();
        using TroubledServer line = new(server.Address);
        JsonObject servers = ReadServers(line.Address);
        servers["ipstack"] = true;
        servers["net"] = new JsonObject { ["max_repeats"] = 0, ["timeout"] = "soon" };
        JsonObject strict = servers.DeepClone().AsObject();
        strict["net"] = new JsonObject { ["max_connections"] = 1, ["repeat_time"] = 0 };
        line.Answer("/static/endpoints", (200, servers.ToJsonString()), (200, strict.ToJsonString()));
        line.Answer("/endpoints", (200, "no document"), (500, ""));
        line.Answer("/check", (200, "no country"));
        line.Answer($"/{AppInfo.Version}", (200, """{"created_at": "2030-01-01T00:00:00Z", "slots": [{"offers": [7]}]}"""));
        address = address.Replace("SERVER", line.Address);
        JsonObject settings = [];
        foreach (string name in (string[])["storage", "ad_offers", "geolocation", "geolocation_key", "policy",
            "community", "support_email", "attribution_key", "app_store_id"]) settings[name] = address;
        SafeFile.Write(GameConfig.SettingsFile, settings.ToJsonString());

        for (int start = 0; start < 2; start++)
        {
            GameStart.ChooseServer(line.Address);
            // A server that was named needs no storage of servers.
            GameConfig.Instance = GameConfig.Instance with { m_StorageApiPath = GameConfig.Load(GameConfig.SettingsFile).m_StorageApiPath };
            GameStart.Open();
            ReachCastle();
            Assert.NotEmpty(AdOffersConfig.Instance.m_Slots);
            GameStart.Leave();
            FrameLoop.Reset();
        }
        Assert.Contains(Complaints, said => said.Contains(complaint));
        Assert.Null(CriticalErrorPanel.LastActiveError);
    }

    [Fact, Slow]
    public void An_old_game_leaves_a_newer_castle_alone_and_says_so()
    {
        const int LayoutInHeader = 63;
        string file = DataFolder.File("server/players.db");
        StartServer().Dispose();
        byte[] content = File.ReadAllBytes(file);
        content[LayoutInHeader] = 99;
        File.WriteAllBytes(file, content);
        GameStart.ChooseServer(null);
        GameStart.Open();
        Until(static () => UIManager.Instance?.IsUpdatePanelShown == true, "The request for an update");
        Assert.Equal(content, File.ReadAllBytes(file));
        Assert.Empty(Directory.GetFiles(Path.GetDirectoryName(file)!, "*.aside"));
    }

    [Fact, Slow]
    public void Beside_an_open_game_of_another_version_the_player_reads_what_to_close()
    {
        using (ServerProcess other = StartServer())
        {
            File.WriteAllText(DataFolder.File("server/version"), "another");
            GameStart.ChooseServer(null);
            GameStart.Open();
            Until(static () => UIManager.Instance?.IsErrorPanelShown == true, "The word of the other game");
            Assert.Contains(Shown<Label>(), static label => label.Text.Contains(Localization.Format("other_version_open", Localization.Get("btn_reconnect"))));
        }
        Shown<Button>().First(static button => button.Name == "ReconnectButton").Click.Raise();
        ReachCastle();
    }

    [Theory, Slow, InlineData(true), InlineData(false)]
    public void A_fight_that_was_broken_off_is_offered_before_the_castle_opens(bool goesOn)
    {
        BattleScene.Register();
        BattleControllerBehaviour.Host = new PlayerBattleHost();
        GameStart.ChooseServer(null);
        GameStart.Open();
        ReachCastle();
        DungeonMissionData level = DungeonsDataStorage.Instance.Records
            .First(static dungeon => dungeon.AvailableDays.Contains(ServerTime.UtcNow.DayOfWeek)).Levels[0];
        GetAnswer(done => GameRequest.StartEndlessDungeon(level.DungeonId!, level.Id, [], done, static _ => false));

        for (int start = 0; start < 2; start++)
        {
            UIManager.Instance!.RestartGame();
            Until(static () => Scenes.ActiveName == SceneNames.Loading, "The restart");
            // Whoever has given it up isn't asked again.
            if (start == 1 && !goesOn) break;
            Until(static () => UIManager.Instance?.IsDialogShown<RecoverMissionDialog>() == true, "The question");
            Shown<Button>().Single(button => button.Text == Localization.Get(goesOn ? "btn_continue" : "btn_give_up")).Click.Raise();
            Until(() => Scenes.ActiveName == (goesOn ? SceneNames.Battle : SceneNames.Castle), "What comes next");
        }
        if (goesOn) Assert.IsType<Tyrmoria.Battle.DungeonMissionConfig>(UIManager.Instance!.BattleContexts!.meta.missionConfig.value);
        else ReachCastle();
    }

    [Fact, Slow]
    public void Whatever_goes_wrong_on_the_way_the_player_is_told_and_can_try_again()
    {
        using ServerProcess server = StartServer();
        using TroubledServer line = new(server.Address);
        line.Answer("/static/endpoints", (200, "{}"));
        line.Answer("/auth/guest", (400, """{"code": 4711}"""));
        line.Answer("/static/balance", (200, "no archive"));
        // The first time the game starts itself anew, and only then gives up.
        line.Answer("/profile", (400, """{"code": 1005}"""), (400, """{"code": 1005}"""));
        GameStart.ChooseServer(line.Address);
        GameStart.Open();

        List<string> told = [];
        Until(() =>
        {
            if (CriticalErrorPanel.LastActiveError is { } error && SceneObjects.Find<CriticalErrorPanel>() is { } panel)
            {
                told.Add(error.ErrorCodeToString());
                panel.OnClickReconnect();
            }
            return Scenes.ActiveName == SceneNames.Castle;
        }, "The castle");
        Assert.Equal(["LOADING_NETWORK_ERROR", "4711#LOGIN", "DOWNLOAD_DATA#FILE_0", "1005#PROFILE"], told);
    }
}
