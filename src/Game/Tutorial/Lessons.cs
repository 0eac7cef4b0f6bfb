using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Turns lessons on, and sees to it that none is left hanging while the player stands in the castle and waits.</summary>
sealed class Lessons : Behaviour
{
    const float Pause = 1, Patience = 6;

    /// <summary>Of this machine: in whichever castle it was.</summary>
    const string Learned = "lessons_learned", Won = "missions_won";

    float m_Quiet;

    /// <summary>Once, when the game starts. Until then every player counts as through.</summary>
    public static void Open()
    {
        TutorialManager.StartGroup = static () => new TutorialGroupStart();
        TutorialManager.Page = TutorialPage.Instance;
        // A friend waits there, and the guest has learned it at home.
        TutorialManager.IsKnown = static () => Whereabouts.Joined is not null && LocalPlayerPrefs.GetGlobalBool(Learned);
        TutorialManager.OnTutorialEnded += Remember;
        PlayerProfile.OnMissionCompleted += static _ => RememberMissions();
        Pointers.Gate = TutorialGate.Allows;
        if (TutorialPage.Instance.Get<Lessons>() is null) TutorialPage.Instance.Object.Add<Lessons>();
    }

    /// <summary>A new player finds himself in the middle of his first battle, everybody else in the castle.</summary>
    public static string ChooseFirstScene()
    {
        RememberMissions();
        TutorialManager.Instance.TryStartTutorial();
        if (TutorialManager.Instance.IsTutorialCompleted(TutorialGroupType.start_n)) Remember();
        if (!TutorialManager.Instance.IsStageRunning<FirstBattle>() || MissionWays.FirstMission() is not { } mission) return SceneNames.Castle;
        BattleControllerBehaviour.BattleToStart = new CampaignMissionConfig(mission, MissionDifficulty.Normal);
        return SceneNames.Battle;
    }

    /// <summary>In a new castle at a friend's: how many he has won in another one. 0 everywhere else.</summary>
    public static int KnownMissions =>
        TutorialManager.IsKnown() && WonMissions == 0 ? LocalPlayerPrefs.GetGlobalInt(Won, 0) : 0;

    static int WonMissions => PlayerProfile.Instance.GetLastCompletedMission(MissionDifficulty.Normal)?.m_Data?.GetMissionNumber() ?? 0;

    static void RememberMissions()
    {
        if (WonMissions > LocalPlayerPrefs.GetGlobalInt(Won, 0)) LocalPlayerPrefs.SetGlobalInt(Won, WonMissions);
    }

    static void Remember() => LocalPlayerPrefs.SetGlobalBool(Learned, true);

    protected override void Update()
    {
        bool isQuiet = Scenes.ActiveName is SceneNames.Castle or SceneNames.Map && !IsTeaching && UIManager.Instance?.IsAnyDialogShown() == false;
        m_Quiet = isQuiet ? m_Quiet + GameTime.UnscaledDeltaTime : 0;
        TutorialManager lessons = TutorialManager.Instance;
        if (m_Quiet < (lessons.IsActive() ? Patience : Pause)) return;
        m_Quiet = 0;
        if (lessons.GetActiveStage()?.GetActiveStep() is { } step)
        {
            Log.Warning($"{step.GetType().Name} waits for something that nobody begins any more: the lesson is interrupted");
            lessons.InterruptActiveGroup();
        }
        else lessons.TryStartTutorial();
    }

    /// <summary>The player is shown something to do here, or is on his way home.</summary>
    static bool IsTeaching => TutorialManager.Instance.GetActiveStage()?.GetActiveStep() switch
    {
        PointingStep or FreeStep or RepairBaseBuilding => true,
        EnterScene step => step.CanEndIn(Scenes.ActiveName),
        _ => false,
    };
}
