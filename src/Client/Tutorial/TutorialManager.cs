namespace Tyrmoria.Client;

/// <summary>
/// Leads a new player through the first hour: knows how many stages are done, and runs the current one. It knows no screen: screens tell it what happens, and
/// it names the one object that may be pressed.
/// </summary>
public sealed partial class TutorialManager : Singleton<TutorialManager>, IGameManager
{
    readonly int[] m_Progress = new int[(int)TutorialGroupType.Count];
    TutorialGroup? m_TutorialGroup;
    bool m_NeedLockAllInput, m_IsInited, m_IsTutorialCompleted, m_IsInterrupted;

    /// <summary>Raised when a stage has begun and waits for the player.</summary>
    public static event Action? OnTutorialStarted;
    public static event Action? OnTutorialEnded;

    /// <summary>For statistics of how far players come: -1 is the beginning, then the number of stages done, -2 the end.</summary>
    public static event Action<int>? OnStageReached;

    /// <summary>Creates the course for new players. Without one there are no lessons, and all of them count as done.</summary>
    public static Func<TutorialGroup>? StartGroup { get; set; }

    /// <summary>Whether the player has learned everything in another castle. Then there is only the first fight, with which everybody begins.</summary>
    public static Func<bool> IsKnown { get; set; } = static () => false;

    public static ITutorialPage? Page { get; set; }

    protected override void OnCreated() => GenericGameManager.Instance.AddManager(this);

    /// <param name="profile">The whole reply. Without "tutorial" it is malformed: an old player would have to begin the lessons anew.</param>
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

    /// <summary>A lesson is leading the player. Most screens need only this.</summary>
    public bool IsActive() => IsUnderWay && GetActiveStage()?.GetActiveStep()?.LeavesFree != true;

    /// <summary>Also true while a lesson only waits and the player is free. During this time there is no other news.</summary>
    public bool IsUnderWay => m_TutorialGroup is not null && !m_IsInterrupted;

    public TutorialGroupType GetActiveTutorialGroup() => IsActive() ? m_TutorialGroup!.GetGroupType() : TutorialGroupType.Unknown;
    public TutorialStage? GetActiveStage() => IsUnderWay ? m_TutorialGroup!.GetActiveStage() : null;
    public bool IsStageRunning<TStage>() where TStage : TutorialStage => GetActiveStage()?.GetType() == typeof(TStage);

    public int GetGroupProgress(TutorialGroupType group) => StartGroup is null ? TutorialGroup.GetMaxStages(group) : m_Progress[(int)group];
    public bool IsTutorialCompleted(TutorialGroupType group) => GetGroupProgress(group) >= TutorialGroup.GetMaxStages(group);

    /// <summary>The only object that may be pressed now, or null.</summary>
    public SceneObject? GetInteractionLockObject() => GetActiveStage()?.GetActiveStep()?.GetInteractionLockObject();

    public void LockAllInput(bool isLocked) => m_NeedLockAllInput = isLocked;

    /// <summary>Nothing may be pressed for a moment.</summary>
    public bool NeedLockAllInput() => IsActive() && m_NeedLockAllInput;

    /// <summary>
    /// Sends an action with the report of the running stage, if the stage waits for it; the reply arrives as always. Every call to the server passes here, so
    /// screens send as if there were no lessons.
    /// </summary>
    internal bool TryCarry(string action, JsonObject? payload, OnReply? done, OnError? failed) =>
        GetActiveStage()?.TryCarry(action, payload, done, failed) ?? false;

    public static void HideTutorialHand() => Page?.HideHand();
}
