using System.Text.Json.Nodes;

namespace Tyrmoria.Client.Tests;

/// <summary>A course whose stages are made for one fault each.</summary>
public class TutorialTests : TestGame
{
    const TutorialGroupType Start = TutorialGroupType.start_n;

    sealed class Step(TutorialStepType type, bool isDone = false) : TutorialStepBase
    {
        public int Begun, Ended;
        public override TutorialStepType GetStepType() => type;
        public override bool IsValidForStart() => !isDone;
        protected override void Start() => Begun++;
        protected override void End() => Ended++;
    }

    sealed class Stage : TutorialStage
    {
        readonly string? m_Action;

        public Stage(string? action, params TutorialStepBase[] steps) : base(Start)
        {
            m_Action = action;
            Add(steps);
        }

        protected override bool Expects(string action, JsonObject? payload) => action == m_Action;
    }

    sealed class Group(Func<int, TutorialStage> stage) : TutorialGroup
    {
        public override TutorialGroupType GetGroupType() => Start;
        protected override TutorialStage? CreateStage(int index) => stage(index);
    }

    sealed class Page : ITutorialPage
    {
        public void HideHand() { }

        /// <summary>A story tells when it has been hidden, also when the lesson hides it.</summary>
        public void HideStory() => Lessons.UpdateStep(TutorialStepType.ShowStoryDialogue);
    }

    readonly List<string> m_Reports = [];
    readonly ScriptedLine m_Line;
    readonly List<int> m_Reached = [];

    static TutorialManager Lessons => TutorialManager.Instance;

    public TutorialTests()
    {
        m_Line = ScriptedLine.Use(("TUTORIAL.STAGE", payload =>
        {
            m_Reports.Add(payload["actions"] is JsonArray actions ? string.Join(" ", actions.Select(static action => $"{action!["type"]}")) : "-");
            return new JsonObject { ["response"] = new JsonArray(new JsonObject { ["reward"] = "chest" }) };
        }
        ), ("SUMMON", static _ => new JsonObject { ["reward"] = "plain" }));
        TutorialManager.Page = new Page();
        TutorialManager.OnStageReached += m_Reached.Add;
    }

    public override void Dispose()
    {
        TutorialManager.OnStageReached -= m_Reached.Add;
        TutorialManager.StartGroup = null;
        TutorialManager.Page = null;
        ScriptedLine.End();
        base.Dispose();
    }

    static void Begin(int done, Func<int, TutorialStage> stage)
    {
        TutorialManager.StartGroup = () => new Group(stage);
        Lessons.Init(new JsonObject { ["tutorial"] = new JsonObject { ["start_n"] = done } });
        Lessons.TryStartTutorial();
    }

    static void Send() => Assert.True(FrameLoop.RunUntil(() => !RequestsManager.Instance.HasAnyOrderedRequests(), TimeSpan.FromSeconds(10)));

    static void Pass(float seconds)
    {
        for (float t = 0; t < seconds; t += 0.1f) FrameLoop.Tick(0.1);
    }

    [Fact]
    public void Every_stage_is_reported_once_whether_there_was_anything_to_do_or_not()
    {
        int ended = 0;
        void Count() => ended++;
        TutorialManager.OnTutorialEnded += Count;
        List<string> told = [];
        Begin(8, index => index switch
        {
            8 => new Stage(null, new Step(TutorialStepType.EnterScene, isDone: true).OnComplete(() => told.Add("there already"))),
            9 => new Stage(null, new Step(TutorialStepType.ShowDialog), new Step(TutorialStepType.ShowDialog)),
            10 => new Stage(null),
            _ => new Stage(null, new Step(TutorialStepType.CloseDialog).OnComplete(() => Lessons.UpdateStep(TutorialStepType.CloseDialog))),
        });
        Assert.Equal(9, Lessons.GetGroupProgress(Start));
        Lessons.UpdateStep(TutorialStepType.ShowDialog);
        Lessons.UpdateStep(TutorialStepType.CloseDialog);
        Assert.Equal(9, Lessons.GetGroupProgress(Start));
        Lessons.UpdateStep(TutorialStepType.ShowDialog);
        Assert.Equal(11, Lessons.GetGroupProgress(Start));
        Lessons.UpdateStep(TutorialStepType.CloseDialog);
        Assert.True(Lessons.IsTutorialCompleted(Start));
        Lessons.TryStartTutorial();
        Send();
        TutorialManager.OnTutorialEnded -= Count;
        Assert.False(Lessons.IsActive());
        Assert.Equal((1, "there already", "- - - -", "10 -2"), (ended, string.Join(" ", told), string.Join(" ", m_Reports), string.Join(" ", m_Reached)));
    }

    [Fact]
    public void What_a_stage_waits_for_travels_in_its_report_and_whoever_sent_it_gets_its_reply()
    {
        Begin(2, _ => new Stage("SUMMON", new Step(TutorialStepType.ClickButton)));
        List<string> replies = [];
        for (int i = 0; i < 2; i++) GameRequest.SendAction("SUMMON", [], reply => replies.Add(reply.GetString("reward", null)!));
        Send();
        Lessons.UpdateStep(TutorialStepType.ClickButton);
        Send();
        Assert.Equal(("chest plain", "SUMMON"), (string.Join(" ", replies), string.Join(" ", m_Reports)));
    }

    [Fact]
    public void An_interrupted_stage_begins_anew_and_the_second_time_it_is_passed_over()
    {
        List<Step> stories = [];
        int done = 0;
        Begin(10, index =>
        {
            if (index == 11) return new Stage(null, new Step(TutorialStepType.EnterScene));
            stories.Add(new Step(TutorialStepType.ShowStoryDialogue).OnComplete(() => done++));
            return new Stage(null, stories[^1]);
        });
        Lessons.InterruptActiveGroup();
        Assert.False(Lessons.IsActive());
        Lessons.UpdateStep(TutorialStepType.ShowStoryDialogue);
        Assert.Equal(0, done);
        Lessons.TryStartTutorial();
        Assert.Equal((10, 2, 1, 1), (Lessons.GetGroupProgress(Start), stories.Count, stories[0].Ended, stories[1].Begun));
        Lessons.InterruptActiveGroup();
        Lessons.TryStartTutorial();
        Send();
        Assert.Equal((11, true, 1), (Lessons.GetGroupProgress(Start), Lessons.IsActive(), m_Reports.Count));
    }

    /// <summary>Everybody begins in the middle of the first fight, and who has a castle elsewhere needn't be shown this one.</summary>
    [Fact]
    public void Whoever_knows_the_lessons_has_only_the_first_one()
    {
        TutorialManager.IsKnown = static () => true;
        try
        {
            Begin(0, static _ => new Stage(null, new Step(TutorialStepType.StageStart)));
            Assert.Equal((0, true), (Lessons.GetGroupProgress(Start), Lessons.IsActive()));
            Lessons.UpdateStep(TutorialStepType.StageStart);
            Send();
            Assert.Equal((true, false, 12), (Lessons.IsTutorialCompleted(Start), Lessons.IsUnderWay, m_Reports.Count));
        }
        finally { TutorialManager.IsKnown = static () => false; }
    }

    [Fact]
    public void A_stage_that_was_reported_and_then_interrupted_is_not_reported_again()
    {
        Begin(6, index => new Stage("SUMMON", new Step(TutorialStepType.ClickButton)));
        GameRequest.SendAction("SUMMON");
        Lessons.InterruptActiveGroup();
        Lessons.TryStartTutorial();
        Send();
        Assert.Equal((7, 1), (Lessons.GetGroupProgress(Start), m_Reports.Count));
    }

    /// <summary>The castle shows all its buttons when it hears that.</summary>
    [Fact]
    public void The_lessons_end_once_also_when_the_last_one_was_interrupted_after_its_report()
    {
        int ended = 0;
        void Count() => ended++;
        TutorialManager.OnTutorialEnded += Count;
        Begin(11, _ => new Stage("SUMMON", new Step(TutorialStepType.ShowStoryDialogue)));
        GameRequest.SendAction("SUMMON");
        Lessons.InterruptActiveGroup();
        for (int i = 0; i < 2; i++) Lessons.TryStartTutorial();
        Send();
        TutorialManager.OnTutorialEnded -= Count;
        Assert.Equal((true, 1, 1, "-2"), (Lessons.IsTutorialCompleted(Start), ended, m_Reports.Count, string.Join(" ", m_Reached)));
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Whatever_goes_wrong_the_player_gets_the_game_back(bool isLocked)
    {
        Begin(0, _ => new Stage(null, new Step(TutorialStepType.EnterScene).OnComplete(() => throw new InvalidOperationException("the hero is gone"))));
        if (isLocked)
        {
            Lessons.LockAllInput(true);
            Pass(4);
            Assert.True(Lessons.NeedLockAllInput());
            Pass(6);
        }
        else Lessons.UpdateStep(TutorialStepType.EnterScene);
        Assert.Equal((false, false, null), (Lessons.IsActive(), Lessons.NeedLockAllInput(), Lessons.GetInteractionLockObject()));
    }

    [Fact]
    public void A_profile_that_says_nothing_of_lessons_is_no_new_players_profile() =>
        Assert.Throws<JsonReadException>(() => Lessons.Init([]));
}
