using System.Diagnostics;
using System.Numerics;
using System.Text.Json.Nodes;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>Whatever has failed, the player reads why and can press a way out, even while everything else is locked.</summary>
public sealed class ErrorPanelTests : GameTest
{
    sealed class Place : Scene
    {
        protected override void Open()
        {
            Node scene = new("scene");
            scene.Add(new UIManager(scene));
        }
    }

    public ErrorPanelTests()
    {
        Scenes.Register(SceneNames.Castle, static () => new Place());
        Scenes.Register(SceneNames.Loading, static () => new Place());
        TransitionScene.Register();
        Scenes.Load(SceneNames.Castle);
        Host.Run();
    }

    public override void Dispose()
    {
        AutomaticRestart.Forget();
        base.Dispose();
    }

    static UIManager Game => UIManager.Instance!;
    static Button? Find(string name) => Shown<Button>().FirstOrDefault(button => button.Name == name);

    void Press(string name)
    {
        SkiaSharp.SKRect box = Find(name)!.WorldBox;
        Vector2 at = new Vector2(box.MidX, box.MidY) * Interface.Scale;
        InputState.Press(InputState.Mouse, at);
        Host.Run();
        InputState.Release(InputState.Mouse, at);
        Host.Run(0.2);
    }

    public static TheoryData<int, bool> Refusals => new()
    {
        { 4711, true }, { ServerErrorCode.SeqDesync, true }, { ServerErrorCode.InvalidToken, false }, { ServerErrorCode.SessionExpired, false },
        { ServerErrorCode.Maintenance, false }, { ServerErrorCode.ProfileMoved, false },
    };

    [Fact]
    public void Who_may_not_write_into_the_games_folder_reads_which_one_it_is()
    {
        string root = DataFolder.Root, file = Path.GetTempFileName();
        DataFolder.Root = Path.Combine(file, "no folder");
        try
        {
            Game.TryShowErrorPanel(new GameError(GameErrorCode.LOAD_SERVER_ERROR), static () => { });
            Host.Run();
            Assert.Contains(Shown<Label>(), static label => label.Text.Contains(DataFolder.Root));
            Assert.NotNull(Find("ReconnectButton"));
        }
        finally
        {
            DataFolder.Root = root;
            File.Delete(file);
        }
    }

    /// <summary>Whatever is wrong with the line stops its report as well.</summary>
    sealed class Unreportable() : Error(4711, 400, null)
    {
        public override ErrorType GetErrorType() => ErrorType.Server;
        public override string ErrorTypeCodeToString() => "S";
        public override bool NeedLogToServer() => true;
        public override string GetLogsRoute() => throw new UriFormatException("no secure address");
    }

    [Fact]
    public void A_failure_that_cannot_be_reported_is_told_all_the_same()
    {
        LocalGameState.CurrentGameServerInfo = new GameServerInfo("one",
            new JsonObject { ["proxy"] = "https://example.org", ["direct"] = "https://example.org" });
        Game.TryShowErrorPanel(new Unreportable());
        Host.Run();
        LocalGameState.CurrentGameServerInfo = null;
        Assert.Contains(Shown<Label>(), static label => label.Text == Localization.Get("critical_error_text"));
        Assert.Contains(Complaints, static text => text.Contains("no secure address"));
    }

    [Fact]
    public void Who_plays_in_another_window_can_only_start_anew_here()
    {
        Game.TryShowErrorPanel(new ServerError(ServerErrorCode.InvalidToken, 400), static () => { });
        Host.Run();
        Assert.Null(Find("ReconnectButton"));
        Assert.NotNull(Find("RestartButton"));
    }

    [Theory, MemberData(nameof(Refusals))]
    public void After_a_refusal_the_game_can_be_started_anew(int code, bool canBeReported)
    {
        Game.TryShowErrorPanel(new ServerError(code, 400, new JsonObject { ["user"] = new JsonObject { ["seq"] = "7" } }));
        Host.Run();
        Assert.Null(Find("ReconnectButton"));
        Assert.Equal(canBeReported, Find("BugReportButton") is not null);
        Game.ShowGlobalLockPanel();
        Press("RestartButton");
        Assert.True(Host.RunUntil(static () => Scenes.ActiveName == SceneNames.Loading, 5), $"The way ends at {Scenes.ActiveName}");
        Assert.Null(CriticalErrorPanel.LastActiveError);
    }

    /// <summary>Every new start would end here again.</summary>
    [Fact]
    public void Whose_account_is_closed_can_leave_the_game()
    {
        Game.TryShowErrorPanel(new ServerError(ServerErrorCode.ProfileBlocked, 403, new JsonObject { ["user"] = new JsonObject { ["seq"] = "7" } }),
            static () => { });
        Host.Run();
        Assert.Null(Find("ReconnectButton"));
        Assert.Equal(Localization.Get("btn_exit"), Find("RestartButton")!.Text);
        Press("RestartButton");
        Assert.True(FrameLoop.IsQuitting);
    }

    [Fact]
    public void A_refusal_that_nobody_handles_reaches_the_player_and_is_still_shown_in_the_next_scene()
    {
        _ = ScriptedLine.Use(("TEST.DO", static _ => new JsonObject { ["code"] = 4711 }));
        NetworkRequest call = NetworkRequest.Post("http://localhost/test", "{\"type\":\"TEST.DO\"}", null);
        call.IsServerApiRequest = true;
        RequestsManager.Instance.SendInOrder(call);
        Assert.True(Host.RunUntil(static () => Game.IsErrorPanelShown));
        Scenes.Load(SceneNames.Castle);
        Host.Run(0.2);
        Assert.True(Game.IsErrorPanelShown);

        // Another failure takes its place. When that is over, the first one still waits for an answer.
        int tries = 0;
        Game.TryShowErrorPanel(new GameError(GameErrorCode.DOWNLOAD_DATA), () => tries++);
        Host.Run();
        Press("ReconnectButton");
        Assert.Equal((1, true, 4711), (tries, Game.IsErrorPanelShown, CriticalErrorPanel.LastActiveError?.m_ServerErrorCode));
    }

    [Fact]
    public void A_stage_that_failed_is_tried_again_and_the_game_is_free()
    {
        int tries = 0;
        Game.TryShowErrorPanel(new GameError(GameErrorCode.DOWNLOAD_DATA), () => tries++);
        Host.Run();
        Press("ReconnectButton");
        Assert.Equal((1, false), (tries, Game.IsErrorPanelShown));
    }

    /// <summary>The game has begun anew meanwhile, and may be in the castle by the time when the old download gives up.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_download_that_fails_is_told_of_while_somebody_waits_for_it(bool isAbandoned)
    {
        RequestsGlobalSettings.Update(new() { ["max_repeats"] = 0 });
        try
        {
            LoadingInfo info = new();
            info.SetBalanceInfo("1", 1, "http://127.0.0.1:1");
            LoadDownloadBalance stage = new(info, null);
            stage.Start();
            if (isAbandoned) stage.Abandon();
            Assert.True(FrameLoop.RunUntil(static () => HttpTransfer.UnderWay == 0, TimeSpan.FromSeconds(30)));
            Host.Run(0.2);
            Assert.Equal(!isAbandoned, Game.IsErrorPanelShown);
        }
        finally { RequestsGlobalSettings.ResetToDefault(); }
    }

    [Fact]
    public void A_server_that_is_back_lets_the_game_go_on_without_a_press()
    {
        bool isSilent = true, isAnswered = false;
        _ = ScriptedLine.Use(("TEST.DO", _ => isSilent ? null : []), (ApiRoute.Time, _ => isSilent ? null : new() { ["time"] = "2026-05-01T12:00:00Z" }));
        RequestsManager.Instance.StartPingLoop();
        NetworkRequest call = NetworkRequest.Post("http://localhost/test", "{\"type\":\"TEST.DO\"}", _ => isAnswered = true);
        RequestsManager.Instance.SendInOrder(call);
        Assert.True(Host.RunUntil(static () => Game.IsErrorPanelShown, 100));
        Host.Run(5);
        Assert.True(Game.IsErrorPanelShown);
        isSilent = false;
        Assert.True(Host.RunUntil(() => isAnswered && !Game.IsErrorPanelShown, 10));
    }

    [Fact]
    public void Whose_disk_is_full_is_asked_to_make_room()
    {
        Error[] errors =
        [
            new GameError(GameErrorCode.LOAD_SERVER_ERROR), new GameError(GameErrorCode.REQUEST_RESPONSE_ERROR), new ServerError(ServerErrorCode.HardLock, 500)
        ];
        const string NoDiskIsLargeEnough = """{"api": {"central": {"proxy": "http://127.0.0.1:1"}, "servers": {}}, "game_start_memory_reserve": 1e12}""";
        Func<ProcessStartInfo> program = OwnServer.Program;
        // One that ends without an address, as it does on a full disk.
        OwnServer.Program = static () => new ProcessStartInfo("dotnet", ["--version"]);
        try
        {
            LocalGameState.UpdateServerConfig(JsonNode.Parse(NoDiskIsLargeEnough)!.AsObject());
            string needed = UIHelper.GetNotEnoughMemoryNotificationText(FreeSpace.ForGame)[..30];
            Assert.All(errors, error => Assert.DoesNotContain(needed, ErrorWords.Of(error).Message));
            OwnServer.Open();
            Assert.All(errors, error => Assert.Contains(needed, ErrorWords.Of(error).Message));
            // While the line is still trying, nothing else would say so.
            ReconnectView.Open().Object.SetActive(true);
            Host.Run();
            Assert.Contains(Shown<Label>(), label => label.Text.StartsWith(needed, StringComparison.Ordinal));
        }
        finally
        {
            OwnServer.Program = program;
            LocalGameState.UpdateServerConfig(null);
        }
    }

    [Fact]
    public void Who_has_forgotten_a_comma_reads_where_it_is_beside_the_code()
    {
        (Func<ProcessStartInfo> program, string usual) = (OwnServer.Program, ContentFolder.Root);
        DirectoryInfo folder = Directory.CreateTempSubdirectory("content");
        File.WriteAllText(Path.Combine(folder.CreateSubdirectory("texts").FullName, "ja.json"), "[{}\n{}]");
        OwnServer.Program = static () => new ProcessStartInfo("dotnet", ["--version"]);
        try
        {
            // The panel and its words are read from the usual folder.
            Game.TryShowErrorPanel(new GameError(GameErrorCode.DOWNLOAD_DATA));
            ContentFolder.Root = folder.FullName;
            OwnServer.Open();
            Game.TryShowErrorPanel(new GameError(GameErrorCode.DOWNLOAD_DATA));
            Assert.True(FrameLoop.RunUntil(
                static () => Shown<Label>().Any(static label => label.Text.Contains("content/texts/ja.json:2: ")), TimeSpan.FromSeconds(30)));
            Assert.Contains(Shown<Label>(), static label => label.Text.Contains(nameof(GameErrorCode.DOWNLOAD_DATA)));
        }
        finally
        {
            (OwnServer.Program, ContentFolder.Root) = (program, usual);
            folder.Delete(recursive: true);
        }
    }

    [Fact]
    public void A_server_that_stays_closed_restarts_the_game_once_and_then_tells()
    {
        Game.TryShowErrorPanel(new ServerError(ServerErrorCode.ServerClosed, 400));
        Assert.True(Host.RunUntil(static () => Scenes.ActiveName == SceneNames.Loading, 5), $"The way ends at {Scenes.ActiveName}");
        Assert.False(Game.IsErrorPanelShown);
        Game.TryShowErrorPanel(new ServerError(ServerErrorCode.ServerClosed, 400));
        Assert.True(Game.IsErrorPanelShown);
    }

    [Fact]
    public void An_old_game_is_told_so()
    {
        Game.TryShowErrorPanel(new ServerError(ServerErrorCode.NeedUpdate, 400));
        Assert.Equal((false, true), (Game.IsErrorPanelShown, Game.IsUpdatePanelShown));
    }
}
