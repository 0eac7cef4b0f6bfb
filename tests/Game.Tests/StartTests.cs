using System.Diagnostics;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>The real start, against the game's own server in its own process; only the window is missing.</summary>
public sealed class StartTests : GameTest
{
    static readonly TimeSpan s_Patience = TimeSpan.FromSeconds(90);

    sealed class EmptyScene : Scene
    {
        protected override void Open()
        {
            Node scene = new("castle");
            scene.Add(new UIManager(scene));
        }
    }

    public StartTests()
    {
        OwnServer.Program = static () => new ProcessStartInfo("dotnet", [typeof(GameStart).Assembly.Location, "--serve"]);
        Scenes.Register(SceneNames.Castle, static () => new EmptyScene());
    }

    static void Until(Func<bool> condition, string what) => Assert.True(FrameLoop.RunUntil(condition, s_Patience), $"{what} never came");

    static void ReachCastle() => Until(static () => Scenes.ActiveName == SceneNames.Castle, "The castle");

    [Fact]
    public void A_new_player_reaches_the_castle_and_nothing_that_he_did_is_lost()
    {
        GameStart.ChooseServer(null);
        GameStart.Open();
        ReachCastle();
        string player = PlayerProfile.Instance.PlayerId!;

        // The server dies while he plays: the next one takes up the session and the call that was on its way.
        OwnServer.Current!.Process!.Kill();
        bool isRenamed = false;
        GameRequest.ChangePlayerName("Rosie", _ => isRenamed = true, static _ => false);
        Until(() => isRenamed, "The new name");
        Assert.Contains(Complaints, static line => line.Contains("another one begins"));

        UIManager.Instance!.RestartGame();
        Until(static () => Scenes.ActiveName == SceneNames.Loading, "The restart");
        ReachCastle();
        Assert.Equal((player, "Rosie"), (PlayerProfile.Instance.PlayerId, PlayerProfile.Instance.PlayerName));

        // He closes the window in the middle of something.
        string avatar = PlayerProfile.Instance.UnitsEverOpened.First(static unit => unit != PlayerProfile.Instance.GetPlayerAvatarId());
        GameRequest.ChangePlayerAvatar(avatar);
        GameStart.Leave();
        FrameLoop.Reset();
        GameStart.ChooseServer(null);
        GameStart.Open();
        ReachCastle();
        Assert.Equal((player, avatar), (PlayerProfile.Instance.PlayerId, PlayerProfile.Instance.GetPlayerAvatarId()));
    }
}
