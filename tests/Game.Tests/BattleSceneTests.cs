using System.Numerics;
using SkiaSharp;
using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Client;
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
        // Whether the castle asks for news depends on the player whom the last test has left.
        ScriptedLine.Use();
    }

    /// <summary>In real time: pictures are read beside the frames.</summary>
    static bool IsCastleReached() => FrameLoop.RunUntil(static () => Scenes.ActiveName == SceneNames.Castle, TimeSpan.FromSeconds(30));

    /// <summary>Pictures of a change can only be compared when nothing else differs: neither chance nor how far other threads are.</summary>
    [Fact]
    public void The_same_fight_looks_the_same_each_time()
    {
        byte[] first = Seen(), second = Seen();
        Assert.Equal(0, first.Zip(second).Count(static pixel => pixel.First != pixel.Second));

        byte[] Seen()
        {
            FrameLoop.Reset();
            BattleStart.Open(TestBattle.OfCampaign("15-1", "middle", 7) with { IsAutoBattle = true });
            Host.Run(7.5);
            using SKBitmap picture = Host.Picture();
            return picture.Bytes;
        }
    }

    /// <summary>Neither a slow machine nor the doubled speed changes who wins, or by how much: what was tried out before stays true.</summary>
    [Fact]
    public void The_same_fight_ends_the_same_however_it_is_shown()
    {
        string usual = Fight(OffscreenHost.FrameSeconds, isFast: false);
        Assert.Equal(usual, Fight(OffscreenHost.FrameSeconds, isFast: true));
        Assert.Equal(usual, Fight(GameTime.LongestFrame, isFast: true));

        static string Fight(double frameSeconds, bool isFast)
        {
            FrameLoop.Reset();
            BattleStart.Open(TestBattle.OfCampaign("15-1", "middle", 7) with { IsAutoBattle = true });
            Battle.gameState.isSpeedUpSimulation = isFast;
            for (int frames = 0; State != BattleState.StageGameOver; frames++)
            {
                Assert.True(frames < 20000, "the fight never ends");
                BackgroundWork.WaitForResults(TimeSpan.FromSeconds(5));
                FrameLoop.Tick(frameSeconds);
            }
            return $"{Battle.gameState.gameOver.Victory} {Battle.gameState.statistics.Value!.ToJson(true).ToJsonString()}";
        }
    }

    [Fact]
    public void Without_a_battle_the_way_leads_to_the_castle()
    {
        Scenes.Load(SceneNames.Battle);
        Assert.True(IsCastleReached());
    }

    [Fact, Slow]
    public void A_battle_that_waits_for_something_that_never_comes_is_left()
    {
        BattleControllerBehaviour.BattleToStart = TestBattle.OfCampaign("1-1", "start", 7).Mission;
        Scenes.Load(SceneNames.Battle);
        Assert.True(Host.RunUntil(static () => UIManager.Instance?.BattleContexts is not null && State == BattleState.StageLoadingUnits, 1));
        Battle.spawn.CreateEntity();
        Assert.False(Host.RunUntil(static () => Scenes.ActiveName == SceneNames.Castle, 25), "it was given up too early");
        Host.Run(10);
        Assert.True(IsCastleReached());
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
    public void Who_sleeps_between_two_stages_misses_nothing_of_the_next_one()
    {
        DungeonMissionData level = DungeonsDataStorage.Instance.Records.First().Levels[0];
        BattleStart.Open(new TestBattle(new DungeonMissionConfig(level, 1), TestArmies.Find("strong")!, true, 7));
        Reach(BattleState.StageInProgress);
        FrameLoop.Pause(true);
        Assert.True(Host.RunUntil(static () => State == BattleState.StagePrepareToStart, 60));
        FrameLoop.Pause(false);
        FrameLoop.Pause(true);
        FrameLoop.Tick(200);
        Reach(BattleState.StageInProgress);
        FrameLoop.Pause(false);
        Assert.Equal(Battle.meta.missionConfig.value.StageTimeLimit(2), Battle.gameState.stageTime.Value, 0.2);
    }

    /// <summary>Another window in front of this one: only a fight that may wait does so, and it goes on when the player says so.</summary>
    [Theory, InlineData(true, BattleState.StageInProgress), InlineData(false, BattleState.StageInProgress), InlineData(true, BattleState.StagePrepareToStart)]
    public void A_fight_that_may_wait_does_so_behind_another_window(bool mayWait, BattleState leftIn)
    {
        BattleStart.Open(mayWait ? TestBattle.OfCampaign("6-1", "strong", 7) : TestBattle.NineAgainstNine(7));
        Reach(leftIn);
        float before = Battle.gameState.stageTime.Value;
        FrameLoop.Focus(false);
        Host.Run(5);
        FrameLoop.Focus(true);
        Host.Run(1);
        Assert.Equal((mayWait, mayWait), (Battle.gameState.isPause, UIManager.Instance!.IsAnyDialogShown()));
        Assert.Equal(mayWait ? 0 : 6, before - Battle.gameState.stageTime.Value, 0.2);
    }

    /// <summary>It begins in the same scene, and often more enemies wait in it.</summary>
    [Fact]
    public void The_next_mission_has_as_much_room_as_if_it_were_the_first()
    {
        TestBattle crowded = TestBattle.OfCampaign("40-1", "strong", 7);
        float wanted = BattleStart.Open(crowded).ViewController.FigureScale;
        FrameLoop.Reset();
        BattleViewController view = BattleStart.Open(TestBattle.OfCampaign("1-1", "strong", 7) with { IsAutoBattle = true }).ViewController;
        Assert.NotEqual(wanted, view.FigureScale);
        Reach(BattleState.StageGameOver);
        Battle.gameState.ReplaceRestartGame(crowded.Mission);
        Reach(BattleState.TacticsSetup);
        Assert.Equal((wanted, true), (view.FigureScale, view.TextPool.IsCrowded));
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
        AbilityShapeDebugger.Load(new()
        {
            Items =
            [
                new(id, AbilityDebugItem.SideType.Enemy, default),
                new(id, AbilityDebugItem.SideType.Player, new(1, 2, 3)), new(id, AbilityDebugItem.SideType.Any, default)
            ]
        });
        Assert.Equal(AbilityDebugItem.SideType.Player, AbilityShapeDebugger.FindItem(Battle, own)!.Side);
        AbilityShapeDebugger.Unload();
        Assert.Null(AbilityShapeDebugger.FindItem(Battle, own));
    }

    /// <summary>The battle itself leaves them where they are.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void Who_stands_in_one_place_is_seen_apart(bool withEnemy)
    {
        BattleStart.Open(TestBattle.OfCampaign("6-1", "strong", 7));
        Reach(BattleState.StagePrepareToStart);
        UnitEntity hero = Battle.meta.groups.value.PlayerUnits.GetEntities([])[0];
        UnitEntity other = withEnemy ? Battle.meta.groups.value.EnemyUnits.GetEntities([])[0] : Battle.meta.groups.value.PlayerUnits.GetEntities([])[1];
        Vector3D place = new(-2, 0, 0);
        foreach (UnitEntity unit in (UnitEntity[])[hero, other]) unit.ReplacePosition(place);
        Host.Run(1.5);
        Assert.Equal((place, place), (hero.position.Value, other.position.Value));
        static Vector2 SeenAt(UnitEntity unit) => ((UnitViewController)unit.view.Value).Feet;
        Vector2 apart = SeenAt(other) - SeenAt(hero);
        // An enemy stands where one looks.
        Assert.True((withEnemy ? apart.X : apart.Length()) > 60, $"They stand at {SeenAt(hero)} and {SeenAt(other)}");
    }

    /// <summary>On the picture everybody looks for room; whoever stands goes far by a leap, and comes down from it, also when he falls on the way.</summary>
    [Fact, Slow]
    public void Nobody_glides_over_the_field_with_both_feet_on_the_ground()
    {
        const float MostInFrame = 4;
        BattleStart.Open(TestBattle.NineAgainstNine(7));
        Reach(BattleState.StageInProgress);
        Dictionary<UnitViewController, Vector2> seen = [];
        int leaps = 0;
        for (double end = GameTime.Time + 12; GameTime.Time < end && State == BattleState.StageInProgress; Host.Run())
            foreach (UnitEntity unit in Battle.unit.GetEntities([]))
            {
                if (unit is not { hasView: true, view.Value: UnitViewController view }) continue;
                if (view.IsLeaping) leaps++;
                else
                {
                    Assert.Equal(0, view.SkeletonAnimation.OverGround);
                    if (!unit.hasMove && seen.TryGetValue(view, out Vector2 last)) Assert.InRange(Vector2.Distance(last, view.Aside), 0, MostInFrame);
                }
                if (view.IsLeaping || unit.hasMove) seen.Remove(view);
                else seen[view] = view.Aside;
            }
        Assert.True(leaps > 0);
    }

    /// <summary>The blow that decides is seen slowly, its victim falls, and then the winners cheer one after another.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void The_end_of_a_fight_takes_its_time_and_gives_it_back(bool isLeft)
    {
        BattleStart.Open(TestBattle.OfCampaign("1-1", "mission_10", 7) with { IsAutoBattle = true });
        Reach(BattleState.StageOver);
        Host.Run(0.1);
        Assert.InRange(GameTime.TimeScale, 0.1f, 0.5f);
        if (isLeft)
        {
            Scenes.Load(SceneNames.Castle);
            Assert.True(IsCastleReached());
            Assert.Equal(1, GameTime.TimeScale);
            return;
        }
        UnitViewController[] winners = [.. Battle.meta.groups.value.PlayerLiveUnits.GetEntities([]).Select(static unit => (UnitViewController)unit.view.Value)];
        bool IsGlad(UnitViewController winner) => winner.SkeletonAnimation.Figure.Current is { Name: UnitAnimationName.Victory };
        List<int> glad = [];
        for (double end = GameTime.Time + 2.5; GameTime.Time < end; Host.Run()) glad.Add(winners.Count(IsGlad));
        Assert.Equal(1, GameTime.TimeScale);
        Assert.Equal(Enumerable.Range(0, winners.Length + 1), glad.Distinct());
    }

    /// <summary>However many fight and strike, a number begins over whoever was hit, and whole.</summary>
    [Fact, Slow]
    public void Numbers_stay_with_whom_they_belong_to()
    {
        BattleStart.Open(TestBattle.NineAgainstNine(7));
        Reach(BattleState.StageInProgress);
        HashSet<int> seen = [];
        for (double end = GameTime.Time + 14; GameTime.Time < end && State == BattleState.StageInProgress; Host.Run())
            foreach (FxEntity fx in Battle.fx.GetEntities([]))
            {
                if (fx is not { hasText: true, hasView: true, view.Value: TextViewController { Text: { ActiveSelf: true } label } text }
                    || !seen.Add(fx.id.Value)) continue;
                if (Battle.unit.GetEntityWithId(fx.targetUnit.Id) is not { hasView: true, view.Value: UnitViewController unit } || unit.IsLeaping) continue;
                float reach = text.Largest.X / 2, middle = ((Node)unit.Object).Position.X;
                Assert.True(label.Position.X >= reach - 1 && label.Position.X <= Measures.ScreenWidth - reach + 1,
                    $"{label.Text} is cut off at {label.Position.X}");
                Assert.True(MathF.Abs(label.Position.X - middle) <= reach + Chest, $"{label.Text} stands at {label.Position.X}, who was hit at {middle}");
            }
        Assert.True(seen.Count > 40, $"only {seen.Count} numbers were seen");
    }

    /// <summary>Two blows within a moment would cover each other, and what they took together is what counts.</summary>
    [Fact]
    public void Blows_that_follow_at_once_make_one_number()
    {
        BattleStart.Open(TestBattle.NineAgainstNine(7));
        Reach(BattleState.StageInProgress);
        int hero = Battle.meta.groups.value.PlayerUnits.GetEntities([])[0].id.Value;
        foreach (float lost in (float[])[400, 300])
        {
            Battle.fx.CreateText(TextType.Damage, lost, hero);
            Host.Run(0.1);
        }
        FxEntity number = Assert.Single(Battle.fx.GetEntities([]), fx => fx is { hasText: true, hasView: true } && fx.targetUnit.Id == hero);
        Assert.Equal("-700", ((TextViewController)number.view.Value).Text.Text);
    }

    /// <summary>What a stunning blow can no longer do to the fallen isn't worth a word.</summary>
    [Fact]
    public void Nobody_resists_who_has_fallen()
    {
        BattleStart.Open("1-1", "mission_10", "7", "");
        Reach(BattleState.StageInProgress);
        UnitEntity enemy = Battle.meta.groups.value.EnemyLiveUnits.GetEntities([])[0];
        bool IsTold()
        {
            Battle.fx.CreateText(TextType.Resisted, 0, enemy.id.Value);
            Host.Run(0.1);
            return Battle.fx.GetEntities([]).Exists(fx => fx is { hasText: true, text.Type: TextType.Resisted } && fx.targetUnit.Id == enemy.id.Value);
        }
        Assert.True(IsTold());
        Host.Run(1.5);
        enemy.isKilled = true;
        Assert.False(IsTold());
    }

    /// <summary>A number without an attacker is a riddle, and so are many at once: a side tells its heaviest blow.</summary>
    [Fact]
    public void In_a_crowd_each_side_tells_one_blow()
    {
        BattleStart.Open(TestBattle.NineAgainstNine(7));
        Reach(BattleState.StageInProgress);
        List<UnitEntity> own = Battle.meta.groups.value.PlayerLiveUnits.GetEntities([]), foes = Battle.meta.groups.value.EnemyLiveUnits.GetEntities([]);
        Strike(0, 0.3f);
        Strike(1, 0.2f);
        Assert.Equal([own[0].id.Value], Told());
        Strike(2, 0.6f);
        Host.Run(0.2);
        Assert.Equal([own[2].id.Value], Told());

        void Strike(int at, float share)
        {
            Battle.fx.CreateText(TextType.Damage, share * own[at].maxHealth.Value, own[at].id.Value).AddSourceUnit(foes[at].id.Value);
            Host.Run(0.05);
        }
        int[] Told() => [.. Battle.fx.GetEntities([])
            .Where(fx => fx is { hasText: true, hasView: true } && own.Exists(hero => hero.id.Value == fx.targetUnit.Id))
            .Select(static fx => fx.targetUnit.Id)];
    }

    /// <summary>How far the chest of somebody who bows or falls may lie before his feet, and how far he runs in a frame.</summary>
    const float Chest = 55;
}
