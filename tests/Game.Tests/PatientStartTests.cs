using System.Text.Json.Nodes;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>A start that has to wait for something goes on by itself.</summary>
public sealed class PatientStartTests : GameTest
{
    sealed class Machine : QuietPlatform
    {
        public bool IsOnline, HasAlerted;
        public override bool HasNetwork => IsOnline;
        public override void ShowAlert(string title, string message, string button) => HasAlerted = true;
    }

    public override void Dispose()
    {
        PlatformPlugins.Current = new QuietPlatform();
        RequestsGlobalSettings.ResetToDefault();
        base.Dispose();
    }

    [Fact]
    public void Without_a_network_nobody_has_to_press_anything_until_it_is_back()
    {
        Machine machine = new();
        PlatformPlugins.Current = machine;
        ScriptedLine line = ScriptedLine.Use();
        // A server of this machine needs no network.
        GameConfig.Instance = GameConfig.Instance with { m_DefaultApiPath = "https://far.example.org" };
        LocalGameState.Reset();
        LoadingScene.Register();
        Scenes.Load(SceneNames.Loading);
        Host.Run(3);
        Assert.Equal((false, 0), (machine.HasAlerted, line.Sent.Count));
        Assert.Contains(Shown<Label>(), static label => label.Text.Contains(Localization.Get("internet_waiting")));
        machine.IsOnline = true;
        Host.Run(2);
        Assert.NotEmpty(line.Sent);
    }

    /// <summary>A server may forbid repetitions; its first answer takes time all the same.</summary>
    [Fact]
    public void The_first_answer_is_waited_for_whatever_repetitions_may_take()
    {
        ScriptedLine line = ScriptedLine.Use((ApiRoute.Time, static _ => new() { ["time"] = "2026-05-01T12:00:00Z" }));
        line.IsSilent = true;
        RequestsGlobalSettings.Update(new() { ["repeat_time"] = 0 });
        ServerTime.Reset();
        LoadServerTime stage = new();
        stage.Start();
        Assert.False(Host.RunUntil(() =>
        {
            stage.Advance();
            return stage.Error is not null;
        }, 2));
        line.IsSilent = false;
        Assert.True(Host.RunUntil(() =>
        {
            stage.Advance();
            return stage.IsDone;
        }, 5));
    }

    /// <summary>The next calls had got numbers that the server didn't expect after it.</summary>
    [Fact]
    public void The_missions_that_a_guest_knows_are_waited_for_when_the_answer_is_lost()
    {
        JsonObject profile = [];
        SamplePlayer.Enter(told =>
        {
            told["missions"] = new JsonArray();
            profile = (JsonObject)told.DeepClone();
        });
        const string road = "FRIENDS.ROAD";
        bool isLost = true;
        ScriptedLine line = ScriptedLine.Use((ApiRoute.Profile, _ => (JsonObject)profile.DeepClone()),
            (road, _ => isLost ? null : new() { ["missions"] = 12 }));
        RequestsManager.Instance.Token = "token";
        RequestsGlobalSettings.Update(new() { ["max_repeats"] = 0 });
        LocalPlayerPrefs.SetGlobalInt("missions_won", 25);
        Func<bool> isKnown = TutorialManager.IsKnown;
        TutorialManager.IsKnown = static () => true;
        Error? lost = null;
        void Hear(Error error) => lost = error;
        RequestsManager.OnErrorOccured += Hear;
        try
        {
            LoadProfile stage = new(new() { Balance = new BalanceDocument(default, "1", 1, "hash") });
            stage.Start();
            Assert.True(Host.RunUntil(() => lost is not null, 5));
            Assert.False(stage.IsDone);
            isLost = false;
            Assert.True(RequestsManager.Instance.TryResumeWithRequest(lost!.FailedRequest));
            Assert.True(Host.RunUntil(() => stage.IsDone, 5));
            Assert.Equal([ApiRoute.Profile, road, road, ApiRoute.Profile], line.Sent.Where(static call => call is ApiRoute.Profile or road));
        }
        finally
        {
            RequestsManager.OnErrorOccured -= Hear;
            TutorialManager.IsKnown = isKnown;
            LocalPlayerPrefs.SetGlobalInt("missions_won", 0);
        }
    }
}
