using System.Collections;
using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>How stages begin, end and are interrupted.</summary>
public sealed partial class TutorialManager
{
    /// <summary>After so many interruptions a lesson is given up: otherwise it would be interrupted for ever.</summary>
    const int MostInterruptions = 2;

    /// <summary>Longer than any step ever locks all input.</summary>
    const float LongestLock = 8;

    /// <summary>By stage, since the game was started.</summary>
    readonly Dictionary<int, int> m_Interruptions = [];
    float m_LockedFor;

    /// <summary>Begins or goes on with the lessons, if any are left. Does nothing while one runs.</summary>
    public void TryStartTutorial()
    {
        if (!m_IsInited || m_IsTutorialCompleted || IsUnderWay || StartGroup is not { } make) return;
        DropGroup();
        if (IsTutorialCompleted(TutorialGroupType.start_n))
        {
            m_IsTutorialCompleted = true;
            return;
        }
        m_TutorialGroup = make();
        if (!TryStartActiveGroupTutorial()) Finish();
        else if (m_Progress[(int)TutorialGroupType.start_n] == 0) OnStageReached.RaiseSafely(-1);
    }

    /// <summary>Starts the running course where the player stands. False when nothing of it is left.</summary>
    bool TryStartActiveGroupTutorial()
    {
        if (m_TutorialGroup is not { } group) return false;
        TutorialGroupType type = group.GetGroupType();
        for (; m_Progress[(int)type] < TutorialGroup.GetMaxStages(type); m_Progress[(int)type]++)
        {
            int stage = m_Progress[(int)type];
            bool isHopeless = m_Interruptions.GetValueOrDefault(stage) >= MostInterruptions;
            if (isHopeless) Log.Warning($"The lesson of stage {stage} can't be given and is passed over");
            if (!Try(() => group.Start(stage, isHopeless || (stage > 0 && IsKnown())))) group.Start(stage, isSkipped: true);
            // The stage may already have ended while it began, and led on to the next one.
            if (m_TutorialGroup != group) return true;
            if (!group.IsActiveStageCompleted())
            {
                OnTutorialStarted.RaiseSafely();
                return true;
            }
            group.GetActiveStage()?.Report();
        }
        return false;
    }

    void Finish()
    {
        m_TutorialGroup = null;
        m_IsTutorialCompleted = true;
        OnStageReached.RaiseSafely(-2);
        OnTutorialEnded.RaiseSafely();
    }

    /// <summary>Tells the lesson that something has happened now. If no step waits for it, nothing changes.</summary>
    public void UpdateStep(TutorialStepType stepType)
    {
        if (GetActiveStage() is { } stage) Advance(() => stage.UpdateStep(stepType));
    }

    /// <summary>The same at the end of the frame, so that all other listeners come first.</summary>
    public void ProcessStep(TutorialStepType stepType)
    {
        StartRoutine(Later());

        IEnumerator Later()
        {
            yield return Wait.EndOfFrame;
            UpdateStep(stepType);
        }
    }

    /// <summary>A battle may be won before the player was shown everything.</summary>
    public void OnBattleEvent(TutorialEvent what)
    {
        if (what == TutorialEvent.StageStarted) UpdateStep(TutorialStepType.StageStart);
        else if (what == TutorialEvent.UnitFullMana) UpdateStep(TutorialStepType.UnitFullMana);
        else if (GetActiveStage() is { } stage) Advance(stage.SkipToDialog);
    }

    void Advance(Action change)
    {
        TutorialGroup group = m_TutorialGroup!;
        if (!Try(change)) InterruptActiveGroup();
        if (m_IsInterrupted) DropGroup();
        // A step's callback may have led on to the next stage already.
        if (m_TutorialGroup != group || !group.IsActiveStageCompleted()) return;
        group.GetActiveStage()?.Report();
        if (!CountStage(group) || !TryStartActiveGroupTutorial()) Finish();
    }

    /// <summary>False when that was the last stage.</summary>
    bool CountStage(TutorialGroup group)
    {
        int progress = ++m_Progress[(int)group.GetGroupType()];
        if (progress >= TutorialGroup.GetMaxStages(group.GetGroupType())) return false;
        OnStageReached.RaiseSafely(progress);
        return true;
    }

    /// <summary>Gives the game back to the player. The stage begins anew at the next <see cref="TryStartTutorial"/>.</summary>
    public void InterruptActiveGroup()
    {
        if (!IsUnderWay) return;
        int stage = m_Progress[(int)m_TutorialGroup!.GetGroupType()];
        m_Interruptions[stage] = m_Interruptions.GetValueOrDefault(stage) + 1;
        // This comes first, because hiding things below raises events again.
        m_IsInterrupted = true;
        m_TutorialGroup.GetActiveStage()?.Leave();
        m_NeedLockAllInput = false;
        HideTutorialHand();
        Page?.HideStory();
    }

    void DropGroup()
    {
        bool isOver = false;
        if (m_TutorialGroup?.GetActiveStage() is { } stage)
        {
            stage.Leave();
            if (stage.HasUnsentActions) stage.Report();
            // The server has counted this stage, so it is never given again.
            isOver = stage.IsReported && !CountStage(m_TutorialGroup);
        }
        m_TutorialGroup = null;
        m_IsInterrupted = false;
        if (isOver) Finish();
    }

    /// <summary>For a scene that has just opened: interrupts the lesson if the running step can never end there.</summary>
    public void InterruptUnlessPossible()
    {
        if (GetActiveStage()?.GetActiveStep() is not { } step || step.CanEndIn(Scenes.ActiveName)) return;
        Log.Warning($"{step.GetType().Name} can't end in the scene '{Scenes.ActiveName}': the lesson is interrupted");
        InterruptActiveGroup();
    }

    /// <summary>If input stays locked for too long, something has failed: the lesson is interrupted, so that the player can go on.</summary>
    protected override void Update()
    {
        m_LockedFor = NeedLockAllInput() ? m_LockedFor + GameTime.UnscaledDeltaTime : 0;
        if (m_LockedFor < LongestLock) return;
        Log.Warning($"{GetActiveStage()?.GetActiveStep()?.GetType().Name} has locked all input for too long: the lesson is interrupted");
        InterruptActiveGroup();
    }

    static bool Try(Action change)
    {
        try
        {
            change();
            return true;
        }
        catch (Exception exception)
        {
            Log.Error("A lesson failed", exception);
            return false;
        }
    }
}
