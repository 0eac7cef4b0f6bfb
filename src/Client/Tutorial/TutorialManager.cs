namespace Tyrmoria.Client;

/// <summary>
/// Leads a new player through his first hour: how many stages he has done, and the one that runs. It knows no screen:
/// screens tell it what happens, and it names the one thing that may be pressed.
/// </summary>
public sealed partial class TutorialManager : Singleton<TutorialManager>, IGameManager
{
    readonly int[] m_Progress = new int[(int)TutorialGroupType.Count];
    TutorialGroup? m_TutorialGroup;
    bool m_NeedLockAllInput, m_IsInited, m_IsTutorialCompleted, m_IsInterrupted;

    /// <summary>A stage has begun and waits for the player.</summary>
    public static event Action? OnTutorialStarted;
    public static event Action? OnTutorialEnded;

    /// <summary>For whoever counts how far players come: -1 the beginning, then the stages done, -2 the end.</summary>
    public static event Action<int>? OnStageReached;

    /// <summary>Makes the course of new players. Without one there are no lessons, and everybody counts as through.</summary>
    public static Func<TutorialGroup>? StartGroup { get; set; }

    /// <summary>Whether the player has learned all of it in another castle. Then he has only the first fight, with which everybody begins.</summary>
    public static Func<bool> IsKnown { get; set; } = static () => false;

    public static ITutorialPage? Page { get; set; }

    protected override void OnCreated() => GenericGameManager.Instance.AddManager(this);

    /// <param name="profile">The whole reply. One without "tutorial" is malformed: an old player would begin anew.</param>
    public void Init(JsonObject profile)
    {
        JsonObject tutorial = profile.Get<JsonObject>("tutorial") ?? throw new JsonReadException("'tutorial' is missing");
        for (int group = 0; group < m_Progress.Length; group++) m_Progress[group] = tutorial.GetInt(((TutorialGroupType)group).ToString(), 0);
        m_IsInited = true;
    }

    public void Reset()
    {
        m_TutorialGroup?.GetActiveStage()?.Leave();
        m_TutorialGroup = null;
        Array.Clear(m_Progress);
        m_Interruptions.Clear();
        m_NeedLockAllInput = m_IsInited = m_IsTutorialCompleted = m_IsInterrupted = false;
    }

    /// <summary>A lesson leads the player. Most screens ask only this.</summary>
    public bool IsActive() => IsUnderWay && GetActiveStage()?.GetActiveStep()?.LeavesFree != true;

    /// <summary>Also while it waits for a player who is free. No other news come to him then.</summary>
    public bool IsUnderWay => m_TutorialGroup is not null && !m_IsInterrupted;

    public TutorialGroupType GetActiveTutorialGroup() => IsActive() ? m_TutorialGroup!.GetGroupType() : TutorialGroupType.Unknown;
    public TutorialStage? GetActiveStage() => IsUnderWay ? m_TutorialGroup!.GetActiveStage() : null;
    public bool IsStageRunning<TStage>() where TStage : TutorialStage => GetActiveStage()?.GetType() == typeof(TStage);

    public int GetGroupProgress(TutorialGroupType group) => StartGroup is null ? TutorialGroup.GetMaxStages(group) : m_Progress[(int)group];
    public bool IsTutorialCompleted(TutorialGroupType group) => GetGroupProgress(group) >= TutorialGroup.GetMaxStages(group);

    /// <summary>The only object that may be pressed now, or none.</summary>
    public SceneObject? GetInteractionLockObject() => GetActiveStage()?.GetActiveStep()?.GetInteractionLockObject();

    public void LockAllInput(bool isLocked) => m_NeedLockAllInput = isLocked;

    /// <summary>Nothing may be pressed for a moment.</summary>
    public bool NeedLockAllInput() => IsActive() && m_NeedLockAllInput;

    /// <summary>
    /// Takes an action along in the report of the running stage, if that waits for it; its reply arrives as always.
    /// Every call to the server passes here, so screens send as if there were no lessons.
    /// </summary>
    internal bool TryCarry(string action, JsonObject? payload, OnReply? done, OnError? failed) =>
        GetActiveStage()?.TryCarry(action, payload, done, failed) ?? false;

    public static void HideTutorialHand() => Page?.HideHand();
}
