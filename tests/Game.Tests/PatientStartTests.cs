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
}
