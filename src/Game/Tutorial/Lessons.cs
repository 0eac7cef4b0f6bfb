using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Switches the lessons on, and interrupts a lesson that hangs while the player waits in the castle.</summary>
sealed class Lessons : Behaviour
{
    const float Pause = 1, Patience = 6;

    /// <summary>The keys of settings of this machine, which are valid for all castles.</summary>
    const string Learned = "lessons_learned", Won = "missions_won";

    float m_Quiet;

    /// <summary>Call this once when the game starts. Until then every player counts as having completed the lessons.</summary>
    public static void Open()
    {
        TutorialManager.StartGroup = static () => new TutorialGroupStart();
        TutorialManager.Page = TutorialPage.Instance;
        // A guest on a friend's server skips the lessons that were completed at home, because the friend is waiting.
        TutorialManager.IsKnown = static () => Whereabouts.Joined is not null && LocalPlayerPrefs.GetGlobalBool(Learned);
        TutorialManager.OnTutorialEnded += Remember;
        PlayerProfile.OnMissionCompleted += static _ => RememberMissions();
        Pointers.Gate = TutorialGate.Allows;
        if (TutorialPage.Instance.Get<Lessons>() is null) TutorialPage.Instance.Object.Add<Lessons>();
    }

    /// <summary>A new player begins in the middle of the first battle, everybody else in the castle.</summary>
    public static string ChooseFirstScene()
    {
        RememberMissions();
        TutorialManager.Instance.TryStartTutorial();
        if (TutorialManager.Instance.IsTutorialCompleted(TutorialGroupType.start_n)) Remember();
        if (!TutorialManager.Instance.IsStageRunning<FirstBattle>() || MissionWays.FirstMission() is not { } mission) return SceneNames.Castle;
        BattleControllerBehaviour.BattleToStart = new CampaignMissionConfig(mission, MissionDifficulty.Normal);
        return SceneNames.Battle;
    }

    /// <summary>For a new castle on a friend's server, the number of missions that the player has won in another castle; otherwise 0.</summary>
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

    /// <summary>Whether the lesson shows the player something to do here, or waits for the return to the castle.</summary>
    static bool IsTeaching => TutorialManager.Instance.GetActiveStage()?.GetActiveStep() switch
    {
        PointingStep or FreeStep or RepairBaseBuilding => true,
        EnterScene step => step.CanEndIn(Scenes.ActiveName),
        _ => false,
    };
}
