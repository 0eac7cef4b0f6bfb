using System.Numerics;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

public sealed class SceneMoveTests : GameTest
{
    sealed class Place : Scene
    {
        protected override void Open()
        {
            Node scene = new("scene");
            scene.Add(new UIManager(scene));
        }
    }

    readonly SceneWait[] m_Waits = [.. SceneWaits.All];

    public SceneMoveTests()
    {
        SceneWaits.All.Clear();
        foreach (string name in (string[])[SceneNames.Castle, SceneNames.Map, SceneNames.Battle, SceneNames.Loading])
            Scenes.Register(name, static () => new Place());
        TransitionScene.Register();
        Scenes.Load(SceneNames.Castle);
        Host.Run();
    }

    public override void Dispose()
    {
        RequestsManager.Instance.StopAndReset();
        ScriptedLine.End();
        SceneWaits.All.Clear();
        SceneWaits.All.AddRange(m_Waits);
        base.Dispose();
    }

    static UIManager Game => UIManager.Instance!;

    [Fact]
    public void A_move_waits_for_what_was_ordered_and_only_a_restart_does_not()
    {
        ScriptedLine line = ScriptedLine.Use(("TEST.DONE", static _ => []));
        line.IsSilent = true;
        RequestsManager.Instance.SendInOrder(NetworkRequest.Post("http://localhost/test", "{\"type\":\"TEST.DONE\"}", null));
        Game.LoadScene(SceneNames.Map);
        Game.LoadScene(SceneNames.Loading);
        Host.Run(2);
        Assert.Equal(SceneNames.Castle, Scenes.ActiveName);
        Assert.True(Game.IsGlobalLockActive);

        Game.RestartGame();
        Host.Run(0.1);
        Assert.Equal(SceneNames.Loading, Scenes.ActiveName);
        Assert.False(RequestsManager.Instance.HasAnyOrderedRequests());
        Assert.False(Game.IsGlobalLockActive);
    }

    [Fact]
    public void The_back_key_leads_from_the_map_to_the_castle_and_asks_there()
    {
        Game.LoadScene(SceneNames.Map);
        Host.Run(0.1);
        PressBack();
        Assert.Equal(SceneNames.Castle, Scenes.ActiveName);
        PressBack();
        Assert.True(Game.IsDialogShown<ConfirmActionDialog>());
        int free = 0;
        UIManager.OnCastleFree += Count;
        PressBack();
        UIManager.OnCastleFree -= Count;
        Assert.Equal(1, free);
        void Count() => free++;
    }

    [Fact]
    public void A_scene_waits_for_what_it_needs_and_stays_closed_without_it()
    {
        SceneWait.Result? asked = null;
        SceneWaits.All.Add(new("news", [SceneNames.Map], result => asked = result));
        Game.LoadScene(SceneNames.Map);
        Host.Run(1);
        Assert.Equal(SceneNames.SceneLoader, Scenes.ActiveName);
        asked!.Succeed();
        Reach(SceneNames.Map);

        Game.LoadScene(SceneNames.Map);
        Reach(SceneNames.SceneLoader);
        Host.Run();
        asked!.Fail();
        Host.Run(1);
        Assert.Equal(SceneNames.SceneLoader, Scenes.ActiveName);
        Game.RestartGame();
        Reach(SceneNames.Loading);
    }

    /// <summary>Such as that the player has no guild any more: between two scenes nobody reads it.</summary>
    [Fact]
    public void What_is_said_on_the_way_is_read_on_arrival()
    {
        SceneWaits.All.Add(new("news", [SceneNames.Map], static result =>
        {
            Navigator.Tell("guild_need_membership");
            result.Succeed();
        }));
        Game.LoadScene(SceneNames.Map);
        Reach(SceneNames.Map);
        Host.Run(0.5);
        Assert.Contains(Shown<Label>(Shown<Toast>()), static label => label.Text == Localization.Get("guild_need_membership"));
    }

    [Fact]
    public void A_call_that_fails_between_two_scenes_can_be_sent_again()
    {
        SceneWaits.All.Add(new("news", [SceneNames.Map], static _ => { }));
        Game.LoadScene(SceneNames.Map);
        Reach(SceneNames.SceneLoader);
        Host.Run(1);
        Game.TryShowErrorPanel(new GameError(GameErrorCode.REQUEST_ERROR));
        Host.Run(1);
        Button restart = Shown<Button>().Single(static button => button.Text == Localization.Get("btn_error_restart"));
        Assert.Same(restart, Pointers.At(new(restart.WorldBox.MidX, restart.WorldBox.MidY)));
    }

    [Fact]
    public void What_was_to_open_in_the_next_scene_is_forgotten_when_the_game_begins_anew()
    {
        Game.LoadScene(SceneNames.Map);
        Reach(SceneNames.Map);
        Game.LoadScene(SceneNames.Battle);
        Reach(SceneNames.Battle);
        CastleCanvas.SetActiveDialog("ConfirmLeaving");
        Map.MissionToFocus = "find_1";
        GameNavigator.Register("ConfirmLeaving", static _ => Game.ShowDialog(typeof(ConfirmActionDialog)));
        Game.RestartGame();
        Reach(SceneNames.Loading);
        // A new player's first fight opens from here, and the map is still closed.
        Assert.Null(UIManager.BeforeBattleLastSceneName);
        Game.LoadScene(SceneNames.Castle);
        Reach(SceneNames.Castle);
        Host.Run(0.2);
        Assert.Equal((false, null), (Game.IsAnyDialogShown(), Map.MissionToFocus));
    }

    /// <summary>The guild's finds lie far from the road: nobody looks for the next one anew after each fight.</summary>
    [Fact]
    public void Whoever_comes_back_from_a_fight_sees_the_same_part_of_the_map()
    {
        SampleSiege.Enter();
        Scenes.Register(SceneNames.Map, static () => new MapScene());
        Go(SceneNames.Map);
        Camera road = Map.Instance!.m_MapCamera.Camera;
        Vector2 start = road.Position;
        Map.Instance.m_MapCamera.SetPosition(new Vector2(20, 5));
        Vector2 left = road.Position;
        Assert.NotEqual(start, left);
        Go(SceneNames.Battle);
        Map.ReturnFromFight();
        Go(SceneNames.Map);
        Assert.Equal(left, Map.Instance.m_MapCamera.Camera.Position);
        Go(SceneNames.Castle);
        Go(SceneNames.Map);
        Assert.Equal(start, Map.Instance.m_MapCamera.Camera.Position);

        void Go(string scene)
        {
            Game.LoadScene(scene);
            Reach(scene);
            Host.Run(0.5);
        }
    }

    [Fact]
    public void A_scene_that_is_not_there_locks_nobody_out()
    {
        Game.LoadScene("Moon");
        Host.Run();
        Assert.False(Game.IsGlobalLockActive);
        Assert.Single(Complaints);
    }

    [Fact]
    public void After_a_fight_the_music_of_the_castle_goes_on_at_home_and_ends_with_the_next_fight()
    {
        Game.LoadScene(SceneNames.Battle);
        Reach(SceneNames.Battle);
        SceneMusic.PlayAfterFight();
        BackMusic? music = SceneObjects.Find<BackMusic>();
        Game.LoadScene(SceneNames.Castle);
        Reach(SceneNames.Castle);
        SceneMusic.PlayCastle();
        Host.Run(3);
        Assert.Same(music, Assert.Single(SceneObjects.FindAll<BackMusic>()));

        Game.LoadScene(SceneNames.Battle);
        Reach(SceneNames.Battle);
        Host.Run(3);
        Assert.Empty(SceneObjects.FindAll<BackMusic>());
        // The next one begins in the same scene.
        SceneMusic.PlayAfterFight();
        SceneMusic.Stop();
        Host.Run(3);
        Assert.Empty(SceneObjects.FindAll<BackMusic>());
    }

    void Reach(string scene) => Assert.True(Host.RunUntil(() => Scenes.ActiveName == scene, 2), $"{scene} was never reached");

    void PressBack()
    {
        InputState.PressKey(Key.Escape);
        InputState.ReleaseKey(Key.Escape);
        Host.Run(0.1);
    }
}
