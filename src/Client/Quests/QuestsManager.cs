namespace Tyrmoria.Client;

/// <summary>The player's quests. Each deed is counted here at once, by the same rules as on the server. At each start, the server tells the progress.</summary>
public sealed partial class QuestsManager : GameManagerSingleton<QuestsManager>, IGameManager, IQuestBook
{
    /// <summary>Raised when a reward may be waiting now, or no longer waits.</summary>
    public static event Action? OnQuestRewardNotification;

    /// <summary>Raised before the server is asked for the progress: listeners send what they have counted and not sent yet.</summary>
    public static event Action? OnStepsWanted;

    /// <summary>Raised when a quest has taken a step.</summary>
    public static event Action<QuestInfo>? OnProgressUpdated;

    bool m_IsInited, m_HasCounted;

    public QuestsManager() => ListenToDeeds();

    public QuestsSystem DailyQuestsSystem { get; private set; } = new(null);
    public QuestsSystem MainQuestsSystem { get; private set; } = new(null);
    public QuestsSystem WeeklyQuestsSystem { get; private set; } = new(null);
    public QuestsSystem MonthlyQuestsSystem { get; private set; } = new(null);
    public LoginQuestInfo? LoginQuest { get; private set; }

    IEnumerable<QuestsSystem> Systems => [DailyQuestsSystem, MainQuestsSystem, WeeklyQuestsSystem, MonthlyQuestsSystem];

    /// <param name="reply">all that the server knows of the quests; if a part is missing, the start fails</param>
    public void Init(JsonObject reply)
    {
        if (m_IsInited) return;
        JsonArray repetitive = List("repetitive");
        DailyQuestsSystem = new(GameData.Instance.Global.QuestsDailyResetTimerId);
        MainQuestsSystem = new(null);
        WeeklyQuestsSystem = new(QuestTimers.Weekly);
        MonthlyQuestsSystem = new(QuestTimers.Monthly);
        MainQuestsSystem.Init(MainQuestsDataStorage.Instance.Records, List("main"));
        DailyQuestsSystem.Init(DailyQuestsDataStorage.Instance.Records, List("daily"));
        WeeklyQuestsSystem.Init(QuestTimers.Of(RepetitiveQuestType.Weekly), repetitive);
        MonthlyQuestsSystem.Init(QuestTimers.Of(RepetitiveQuestType.Monthly), repetitive);
        LoginQuest = new(reply.Needed("login"));
        m_IsInited = true;
        OnQuestRewardNotification.RaiseSafely();

        JsonArray List(string key) => reply.Get<JsonArray>(key) ?? throw new JsonReadException($"The quests have no '{key}'");
    }

    public void Reset() => (m_IsInited, LoginQuest) = (false, null);

    public bool IsQuestsAvailable() => m_IsInited && IsMissionWon(GameData.Instance.PlayerData.QuestsRequiredMission);
    public bool IsRewardWaiting() => IsQuestsAvailable() && (Systems.Any(static system => system.IsRewardWaiting()) || IsLoginRewardWaiting());
    public bool HasLoginRewards() => LoginQuest is not null && LoginQuestsDataStorage.Instance.GetCycleData(LoginQuest.GetCurrentCycle()) is not null;
    public bool IsLoginRewardWaiting() => HasLoginRewards() && LoginQuest!.IsAvailable();
    public TimeSpan GetTimeToRefresh() => DailyQuestsSystem.RefreshTime - ServerTime.UtcNow;

    /// <summary>Quests whose time is over begin anew. The server says which ones a new day brings.</summary>
    /// <returns>whether there were rewards that the player hadn't claimed; they come by letter now</returns>
    public bool TryRefreshTimers()
    {
        DateTime day = DailyQuestsSystem.RefreshTime;
        QuestsSystem[] ended = [.. Systems.Where(static system => system.RefreshTime <= ServerTime.UtcNow)];
        if (ended.Length == 0) return false;
        // The day first: its last claim counts for the week that ends with it.
        int earned = ended.Sum(system => system.BeginAnew(this));
        OnQuestRewardNotification.RaiseSafely();
        if (DailyQuestsSystem.RefreshTime != day) AskForSteps();
        if (earned > 0) MailManager.Instance.UpdateUnreadCounter(force: true);
        return earned > 0;
    }

    /// <summary>
    /// The server has counted calls that were under way at midnight for the new day and week, and a day that was complete only here hasn't brought the month
    /// forward. So the client asks for the progress. A step that is taken during this request may be in the reply or not, so then it asks again.
    /// </summary>
    void AskForSteps()
    {
        OnStepsWanted.RaiseSafely();
        m_HasCounted = false;
        GameRequest.QuestsGetInfo(reply =>
        {
            DailyQuestsSystem.Follow(reply.Get<JsonArray>("daily") ?? [], m_HasCounted);
            foreach (QuestsSystem system in (QuestsSystem[])[WeeklyQuestsSystem, MonthlyQuestsSystem])
                system.Follow(reply.Get<JsonArray>("repetitive") ?? [], m_HasCounted);
            foreach (QuestInfo quest in Systems.SelectMany(static system => system.Quests)) OnProgressUpdated.RaiseSafely(quest);
            OnQuestRewardNotification.RaiseSafely();
            if (m_HasCounted) AskForSteps();
        });
    }

    public QuestsSystem SystemOf(QuestData quest) => quest switch
    {
        DailyQuestData => DailyQuestsSystem,
        RepetitiveQuestData { QuestType: RepetitiveQuestType.Weekly } => WeeklyQuestsSystem,
        RepetitiveQuestData => MonthlyQuestsSystem,
        _ => MainQuestsSystem,
    };
}
