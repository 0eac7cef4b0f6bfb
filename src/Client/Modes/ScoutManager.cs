namespace Tyrmoria.Client;

/// <summary>The enemies whom the player's scouts have found, and those that members of the guild want help with.</summary>
public sealed class ScoutManager : GameManagerSingleton<ScoutManager>, IGameManager
{
    static readonly TimeSpan s_SharedRest = TimeSpan.FromSeconds(15);

    /// <summary>Raised when the finds of the guild have changed, or the help that the player can still give.</summary>
    public static event Action? OnSharedMissionsUpdated;

    readonly List<Action> m_WhoWaitsForShared = [];
    DateTime m_MissionsRefreshTime, m_SendRequestRefresh;
    bool m_IsAskingForShared;

    static ScoutManager() => PlayerProfile.OnGuildInfoChanged += static () => Instance.Reset();

    public bool IsInited { get; private set; }
    public List<ScoutMissionInfo> ScoutMissions { get; } = [];
    public List<ScoutSharedInfo> ScoutSharedMissions { get; } = [];

    static PlayerProfile Player => PlayerProfile.Instance;

    public void Init(JsonObject json)
    {
        if (IsInited) return;
        ParseMissions(json);
        IsInited = true;
    }

    /// <summary>After this time, scouts may have found new enemies.</summary>
    static readonly TimeSpan s_Newest = TimeSpan.FromHours(1);

    /// <summary>The finds are requested again as soon as the first one leaves, and from time to time before.</summary>
    public void ParseMissions(JsonObject json)
    {
        ScoutMissionInfo[] missions = [.. json.NeededList("missions").Objects().Select(static told => new ScoutMissionInfo(told))];
        ScoutMissions.Clear();
        ScoutMissions.AddRange(missions);
        m_MissionsRefreshTime = missions.Length > 0
            ? missions.Select(static mission => mission.MissionTimeout).Append(ServerTime.UtcNow + s_Newest).Min() : default;
    }

    /// <summary>The next screen that shows finds has to request them again, the player's own and those of the guild.</summary>
    internal void ForgetTimes() => m_MissionsRefreshTime = m_SendRequestRefresh = default;

    public bool NeedUpdateMissions() => ServerTime.UtcNow >= m_MissionsRefreshTime;

    /// <summary>The callback is also called after an expected refusal. If the connection has failed, the request is repeated.</summary>
    /// <param name="unreadable">called instead of the callback when the reply can't be used</param>
    public void TryUpdateMissions(Action callback, Action<Exception> unreadable)
    {
        if (IsInited && !NeedUpdateMissions()) callback();
        else GameRequest.ScoutGetInfo(reply =>
        {
            try { ParseMissions(reply); }
            catch (Exception reason)
            {
                unreadable(reason);
                return;
            }
            IsInited = true;
            callback();
        }, error =>
        {
            if (error.m_ServerErrorCode is not (ErrorCode.NoScouts or ErrorCode.NoFinds or ErrorCode.NoGuildForScouts)) return false;
            if (error.m_ServerErrorCode == ErrorCode.NoGuildForScouts) Helper.ClearGuildWithAlert();
            callback();
            return true;
        });
    }

    /// <summary>Requests the list at most every few seconds, and never twice at a time.</summary>
    public void UpdateSharedMissionsList(Action callback)
    {
        if (!m_IsAskingForShared && ServerTime.UtcNow < m_SendRequestRefresh)
        {
            callback();
            return;
        }
        m_WhoWaitsForShared.Add(callback);
        if (m_IsAskingForShared) return;
        m_IsAskingForShared = true;
        GameRequest.ScoutGetSharedList(reply =>
        {
            m_IsAskingForShared = false;
            ParseSharedScoutMissions(reply);
            LetGoOn();
        }, error =>
        {
            LetGoOn();
            if (error.m_ServerErrorCode != ErrorCode.ScoutWithoutGuild) return false;
            m_IsAskingForShared = false;
            Helper.ClearGuildWithAlert();
            return true;
        });
    }

    void LetGoOn()
    {
        Action[] waiting = [.. m_WhoWaitsForShared];
        m_WhoWaitsForShared.Clear();
        foreach (Action callback in waiting) callback();
    }

    /// <summary>A find that this balance doesn't know yet is left out.</summary>
    public void ParseSharedScoutMissions(JsonObject data)
    {
        ScoutSharedInfo[] missions =
        [
            .. data.NeededList("missions").Objects()
                .Where(static told => ScoutMissionsDataStorage.Instance.GetById(told.Get<string>("reference_id")) is not null)
                .Select(static told => new ScoutSharedInfo(told)),
        ];
        ScoutSharedMissions.Clear();
        ScoutSharedMissions.AddRange(missions);
        m_SendRequestRefresh = ServerTime.UtcNow + s_SharedRest;
        OnSharedMissionsUpdated.RaiseSafely();
    }

    public ScoutMissionInfo? GetScoutMission(string? missionId) => ScoutMissions.Find(mission => mission.m_Id == missionId);
    public ScoutSharedInfo? GetScoutSharedMission(string? missionId) => ScoutSharedMissions.Find(shared => shared.MissionInfo.m_Id == missionId);

    public bool IsScoutHelpAvailable() =>
        Player.GetScoutHelpAttemptsLeft() > 0 && ScoutSharedMissions.Exists(static shared => shared.MissionInfo.IsAvailable());

    /// <summary>How long the player can still help. Only meaningful while there is a find to help with.</summary>
    public TimeSpan GetHelpExpiredTimer() => Player.GetScoutHelpAttemptsLeft() == 0 ? TimeSpan.Zero
        : ScoutSharedMissions.Where(static shared => shared.MissionInfo.IsActive())
            .Select(static shared => shared.MissionInfo.GetTimeToMissionEnd()).DefaultIfEmpty(TimeSpan.MinValue).Max();

    /// <summary>Called when the player begins to help, and after each fight against enemies whom scouts have found.</summary>
    internal static void TellSharedChanged() => OnSharedMissionsUpdated.RaiseSafely();

    public void Reset()
    {
        IsInited = m_IsAskingForShared = false;
        ScoutMissions.Clear();
        ScoutSharedMissions.Clear();
        m_MissionsRefreshTime = m_SendRequestRefresh = default;
        // Callers who wait for a reply that doesn't count any more would wait forever.
        LetGoOn();
        OnSharedMissionsUpdated.RaiseSafely();
    }
}
