using Tyrmoria.Client;
using Tyrmoria.Core;

namespace Tyrmoria.Game.Tests;

public sealed class RestartTests : GameTest
{
    /// <summary>Managers let go on whoever waits for them, and that may well stumble when the screen is gone.</summary>
    [Fact]
    public void The_game_begins_anew_whatever_stumbles_on_the_way()
    {
        LoadingScene.Register();
        ScriptedLine line = ScriptedLine.Use();
        Scenes.Load(SceneNames.Loading);
        Host.Run(1);
        line.IsSilent = true;
        ScoutManager.Instance.UpdateSharedMissionsList(static () => throw new InvalidOperationException("on purpose"));
        Host.Run(1);
        UIManager.Instance!.RestartGame();
        Host.Run(0.5);
        line.IsSilent = false;
        line.Sent.Clear();
        Host.Run(2);
        Assert.Contains(Complaints, static line => line.Contains("on purpose"));
        Assert.NotEmpty(line.Sent);
    }
}
