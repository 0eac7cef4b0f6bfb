using Tyrmoria.Battle;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>Ways into a battle and out of it.</summary>
public sealed class BattleSceneTests : BattleTest
{
    sealed class Castle : Scene { protected override void Open() { } }

    public BattleSceneTests()
    {
        BattleScene.Register();
        Scenes.Register(SceneNames.Castle, static () => new Castle());
    }

    [Fact]
    public void Without_a_battle_the_way_leads_to_the_castle()
    {
        Scenes.Load(SceneNames.Battle);
        Assert.True(Host.RunUntil(static () => Scenes.ActiveName == SceneNames.Castle, 1));
    }

    [Fact]
    public void A_battle_that_waits_for_something_that_never_comes_is_left()
    {
        BattleControllerBehaviour.BattleToStart = TestBattle.OfCampaign("1-1", "start", 7).Mission;
        Scenes.Load(SceneNames.Battle);
        Assert.True(Host.RunUntil(static () => UIManager.Instance?.BattleContexts is not null && State == BattleState.StageLoadingUnits, 1));
        Battle.spawn.CreateEntity();
        Assert.False(Host.RunUntil(static () => Scenes.ActiveName == SceneNames.Castle, 25), "it was given up too early");
        Assert.True(Host.RunUntil(static () => Scenes.ActiveName == SceneNames.Castle, 10));
    }

    /// <summary>Against other players nothing stops: the countdown loses the time away, once.</summary>
    [Theory]
    [InlineData(false, 5), InlineData(true, 5), InlineData(true, 200)]
    public void Who_leaves_the_window_finds_the_countdown_where_it_would_be(bool sleeps, double seconds)
    {
        BattleStart.Open(TestBattle.NineAgainstNine(7));
        Reach(BattleState.StageInProgress);
        float before = Battle.gameState.stageTime.Value;
        FrameLoop.Pause(true);
        if (sleeps) FrameLoop.Tick(seconds);
        else Host.Run(seconds);
        FrameLoop.Pause(false);
        Assert.Equal(before - seconds, Battle.gameState.stageTime.Value, 0.1);
        Assert.False(UIManager.Instance!.IsAnyDialogShown());
        Host.Run(0.1);
        Assert.Equal(seconds < 100, State == BattleState.StageInProgress);
    }

    [Fact]
    public void A_line_up_stands_still_and_its_pages_turn()
    {
        BattleStart.Open("units", null, null, null);
        Host.Run(6);
        Assert.Equal((BattleState.TacticsSetup, 5), (State, Battle.meta.groups.value.EnemyUnits.Count));
        string[] Names() => [.. Battle.meta.groups.value.EnemyUnits.GetEntities([]).Select(static unit => unit.unitInfo.Data.Id).Order(StringComparer.Ordinal)];
        string[] first = Names();
        Turn(Key.Right);
        Assert.DoesNotContain(first[0], Names());
        Turn(Key.Left);
        Assert.Equal(first, Names());
        Turn(Key.Left);
        Assert.Equal(first, Names());
    }

    void Turn(Key key)
    {
        InputState.PressKey(key);
        Host.Run(0.05);
        InputState.ReleaseKey(key);
        Host.Run(0.5);
    }

    [Fact]
    public void Reach_is_drawn_for_the_side_that_was_asked_for()
    {
        BattleStart.Open("1-1", "mission_10", "7", "");
        Reach(BattleState.StageInProgress);
        UnitEntity hero = Battle.meta.groups.value.PlayerUnits.GetEntities([]).First(static unit => unit.hasAbilities);
        AbilityEntity own = Battle.ability.GetEntityWithId(hero.abilities.List[0])!;
        string id = own.abilityInfo.Data.Id;
        AbilityShapeDebugger.Load(new() { Items = [new(id, AbilityDebugItem.SideType.Enemy, default), new(id, AbilityDebugItem.SideType.Player, new(1, 2, 3)), new(id, AbilityDebugItem.SideType.Any, default)] });
        Assert.Equal(AbilityDebugItem.SideType.Player, AbilityShapeDebugger.FindItem(Battle, own)!.Side);
        AbilityShapeDebugger.Unload();
        Assert.Null(AbilityShapeDebugger.FindItem(Battle, own));
    }

    [Fact]
    public void Who_stands_in_one_place_is_seen_side_by_side()
    {
        BattleStart.Open(TestBattle.OfCampaign("6-1", "strong", 7));
        Reach(BattleState.StagePrepareToStart);
        UnitEntity[] heroes = [.. Battle.meta.groups.value.PlayerUnits.GetEntities([]).Take(2)];
        Vector3D place = new(-2, 0, 0);
        foreach (UnitEntity hero in heroes) hero.ReplacePosition(place);
        Host.Run(1);
        Assert.All(heroes, hero => Assert.Equal(place, hero.position.Value));
        float[] seen = [.. heroes.Select(static hero => ((Node)((UnitViewController)hero.view.Value).Object).Position.X)];
        Assert.True(MathF.Abs(seen[0] - seen[1]) > 60, $"They stand at {seen[0]} and {seen[1]}");
    }
}
