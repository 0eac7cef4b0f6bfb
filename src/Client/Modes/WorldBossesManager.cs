namespace Tyrmoria.Client;

/// <summary>The great bosses that the player's guild can fight now.</summary>
public sealed class WorldBossesManager : GameManagerSingleton<WorldBossesManager>, IGameManager
{
    /// <summary>When the next boss comes or leaves.</summary>
    DateTime m_ClosestBossRefreshTime = DateTime.MaxValue;

    /// <summary>When the first boss comes that the server hasn't told of yet.</summary>
    DateTime m_NextStranger = DateTime.MaxValue;

    /// <summary>Raised for each boss whenever the server has told its state.</summary>
    public static event Action<WorldBossMissionInfo>? OnMissionUpdated;

    public List<WorldBossMissionInfo> Missions { get; } = [];

    static WorldBossesManager() => PlayerProfile.OnGuildInfoChanged += static () => Instance.Reset();

    public void UpdateBossMissionsInfo(JsonObject json)
    {
        JsonArray bosses = json.NeededList("world_bosses");
        Missions.Clear();
        foreach (JsonObject told in bosses.OfType<JsonObject>())
        {
            WorldBossMissionInfo mission = new(told);
            if (mission.Data is null)
            {
                Log.Warning($"Unknown world boss mission: {told.ToJsonString()}");
                continue;
            }
            Missions.Add(mission);
            OnMissionUpdated.RaiseSafely(mission);
        }
        UpdateClosestBossSpawnTime();
    }

    public void UpdateClosestBossSpawnTime()
    {
        m_NextStranger = NextBoss;
        m_ClosestBossRefreshTime = Missions.Select(static mission => mission.MissionEndTime).Append(m_NextStranger).Min();
    }

    /// <summary>When the next boss comes, wherever that is, and fights are free again.</summary>
    public static DateTime NextBoss => SectorsDataStorage.Instance.Records.Where(static sector => sector.CanGenerateWorldBoss())
        .Select(static sector => Helper.ParseGameTimer(sector.BossTimerId!)).DefaultIfEmpty(DateTime.MaxValue).Min();

    /// <summary>A beaten boss has got up again: the next screen that shows it has to request its state.</summary>
    internal void ForgetTimes() => m_ClosestBossRefreshTime = DateTime.MinValue;

    public WorldBossMissionInfo? GetMissionInfo(string? id) => Missions.Find(mission => mission.Id == id);

    public bool NeedUpdateWorldBosses() => Missions.Count == 0 || m_ClosestBossRefreshTime <= ServerTime.UtcNow;

    IEnumerable<WorldBossMissionInfo> FreeFights =>
        Missions.Where(static mission => mission.IsAvailable() && !mission.IsFinished() && mission.GetFreeAttemptsLeft() > 0);

    /// <summary>Also true when a boss has come since the last request.</summary>
    public bool IsFreeFightAvailable() => m_NextStranger <= ServerTime.UtcNow || FreeFights.Any();

    /// <summary>How long one of the free fights can still be fought.</summary>
    public TimeSpan GetBossExpiredTimer() =>
        FreeFights.Select(static mission => mission.MissionEndTime - ServerTime.UtcNow).DefaultIfEmpty(TimeSpan.MinValue).Max();

    public void Reset()
    {
        Missions.Clear();
        m_ClosestBossRefreshTime = m_NextStranger = DateTime.MaxValue;
    }
}
