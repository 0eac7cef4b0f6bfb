using System.Diagnostics;
using System.Numerics;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>A new player does as told: the real game with its own server, and only the window is missing.</summary>
public sealed class FirstHourTests : GameTest
{
    const TutorialGroupType Start = TutorialGroupType.start_n;
    const int AfterThirdMission = 6, MostPressesWithoutFight = 16;
    const double FirstCommand = 25, FirstVictory = 90, FreeToGo = 12 * 60;

    static readonly TimeSpan s_Patience = TimeSpan.FromSeconds(90);

    readonly TemporaryDataFolder m_Folder = new();
    readonly Dictionary<string, double> m_Reached = [];

    /// <summary>What each stage asks to press, once for each thing: a reader presses once where this impatient player does so thrice.</summary>
    readonly HashSet<TutorialStepBase>[] m_Asked =
        [.. Enumerable.Range(0, TutorialGroup.GetMaxStages(Start)).Select(static _ => new HashSet<TutorialStepBase>())];

    public FirstHourTests()
    {
        OwnServer.Program = static () => new ProcessStartInfo("dotnet", [typeof(GameStart).Assembly.Location, "--serve"]);
        CastleScene.Register();
        BattleScene.Register();
        Lessons.Open();
    }

    public override void Dispose()
    {
        TutorialManager.StartGroup = null;
        TutorialManager.Page = null;
        RequestsManager.Instance.StopAndReset();
        base.Dispose();
        m_Folder.Dispose();
        LocalGameState.Reset();
    }

    static TutorialManager Lesson => TutorialManager.Instance;
    static TutorialStepBase? Step => Lesson.GetActiveStage()?.GetActiveStep();

    /// <summary>From the first start until the first lessons are over.</summary>
    /// <param name="goOn">what the player does next; gets the seconds since the first battle began</param>
    void Learn(Action<double> goOn)
    {
        GameStart.ChooseServer(null);
        GameStart.Open();
        Assert.True(FrameLoop.RunUntil(static () => Scenes.ActiveName == SceneNames.Battle, s_Patience), "a new player doesn't begin in a battle");
        double begun = GameTime.Time;
        while (!Lesson.IsTutorialCompleted(Start))
        {
            Assert.True(GameTime.Time - begun < FreeToGo,
                $"stage {Lesson.GetGroupProgress(Start)} doesn't end: {Step}, {UIManager.Instance?.GetTopDialog()} {string.Join("|", Complaints)}");
            goOn(GameTime.Time - begun);
        }
        Assert.DoesNotContain(Complaints, static complaint => complaint.Contains("lesson", StringComparison.OrdinalIgnoreCase));
    }

    [Fact, Slow]
    public void Whoever_follows_the_hand_is_soon_free_to_go()
    {
        Learn(seconds =>
        {
            if (TutorialPage.Instance.IsActive()) m_Reached.TryAdd("command", seconds);
            if (Lesson.GetGroupProgress(Start) == 1) m_Reached.TryAdd("victory", seconds);
            DoAsTold();
        });
        Assert.InRange(m_Asked[AfterThirdMission..].Sum(static stage => stage.Count), 1, MostPressesWithoutFight);
        Assert.InRange(m_Reached["command"], 1, FirstCommand);
        Assert.InRange(m_Reached["victory"], 1, FirstVictory);

        // The server has counted as many stages as the player has seen.
        int? counted = null;
        RequestsManager.Instance.SendInOrder(ServerAPI.Profile(RequestsManager.Instance.Token, "",
            reply => counted = reply["tutorial"]!.AsObject().GetInt(Start.ToString()), null));
        Assert.True(FrameLoop.RunUntil(() => counted is not null, s_Patience));
        Assert.Equal(TutorialGroup.GetMaxStages(Start), counted);
    }

    /// <summary>Enter and nothing else.</summary>
    [Fact, Slow]
    public void Whoever_has_no_mouse_learns_the_same()
    {
        Learn(_ =>
        {
            if (RequestsManager.Instance.HasAnyOrderedRequests())
                FrameLoop.RunUntil(static () => !RequestsManager.Instance.HasAnyOrderedRequests(), s_Patience);
            // Whoever is free waits until the hand shows the way.
            if (UIManager.Instance?.FindWayOn() is not null || UIManager.Instance?.IsAnyDialogShown() == true && Step is not FreeStep) Key(Engine.Key.Enter);
            Host.Run(0.3);
        });
    }

    void Key(Key key)
    {
        InputState.PressKey(key);
        InputState.ReleaseKey(key);
        Host.Run();
    }

    /// <summary>The game's time stands while an answer is on its way.</summary>
    void DoAsTold()
    {
        if (RequestsManager.Instance.HasAnyOrderedRequests()) FrameLoop.RunUntil(static () => !RequestsManager.Instance.HasAnyOrderedRequests(), s_Patience);
        // Rewards and new heroes go on with a press beside them.
        if (Step is CloseDialogsOnTop)
        {
            // Rewards are looked at before they are closed.
            Host.Run(1);
            if (UIManager.Instance?.IsAnyDialogShown() == true)
                Press(TutorialTargets.Find("close:LevelUpDialog") is { } close ? Middle(close) : new(Interface.Size.X / 2, Interface.Size.Y - 20));
        }
        else if (UIManager.Instance?.IsDialogShown<StoryDialogueDialog>() == true)
            // Saril is dragged out of the list while she is spoken of, and then that was all.
            Press(TutorialPage.Instance.Pointed.From is { } spokenOf ? new(spokenOf.MidX, spokenOf.MidY) : Interface.Size / 2,
                Lesson.IsStageRunning<Mission4>() ? Middle(TutorialTargets.Find("tactics.sector:8")!) : null);
        else if (Lesson.GetInteractionLockObject() is { } target)
        {
            if (Step is DragHeroInArmySetup drag && TutorialTargets.Find($"tactics.sector:{drag.ToSector}") is { } to)
            {
                Assert.False(Lesson.IsStageRunning<Mission4>(), "Saril is where she was carried, and is to be dragged again");
                Press(Middle(target), Middle(to));
            }
            else Press(Middle(target));
        }
        // The player is free, and waits until the hand shows the way.
        else if (TutorialPage.Instance.Pointed.From is { } way) Press(new(way.MidX, way.MidY));
        Host.Run(0.1);
    }

    static Vector2 Middle(SceneObject item) => TutorialTargets.AreaOf(item) is { } area ? new(area.MidX, area.MidY) : default;

    /// <param name="to">where the finger is lifted, if not where it was set down</param>
    void Press(Vector2 at, Vector2? to = null)
    {
        const int Moves = 12;
        if (Step is { } step) m_Asked[Lesson.GetGroupProgress(Start)].Add(step);
        InputState.Press(InputState.Mouse, at * Interface.Scale);
        Host.Run();
        for (int i = 1; i <= Moves && to is not null; i++)
        {
            InputState.Move(InputState.Mouse, Vector2.Lerp(at, to.Value, (float)i / Moves) * Interface.Scale);
            Host.Run();
        }
        InputState.Release(InputState.Mouse, (to ?? at) * Interface.Scale);
        Host.Run();
    }
}
