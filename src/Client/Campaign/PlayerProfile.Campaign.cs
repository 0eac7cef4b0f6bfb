using System.Globalization;
using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>How far the player has come on the map, on each difficulty.</summary>
public sealed partial class PlayerProfile
{
    /// <summary>A mission was won, for offers and lessons that wait for it.</summary>
    public static event Action<MissionInfo>? OnMissionCompleted;

    readonly Dictionary<string, MissionInfo> m_Missions = [];
    readonly MissionInfo?[] m_LastCompletedMissions = new MissionInfo?[(int)MissionDifficulty.Count];

    /// <summary>Since when enemies have been growing careless, by difficulty.</summary>
    readonly DateTime[] m_Advances = new DateTime[(int)MissionDifficulty.Count];

    /// <summary>The difficulty on which a new mission was last won since the game was started.</summary>
    public MissionDifficulty? AdvancedOn { get; private set; }

    /// <summary>A mission that was never touched gets an empty record.</summary>
    public MissionInfo GetMissionInfo(string missionId)
    {
        if (!m_Missions.TryGetValue(missionId, out MissionInfo? info)) m_Missions[missionId] = info = new MissionInfo(missionId);
        return info;
    }

    /// <summary>True when no mission is asked for.</summary>
    public bool IsMissionCompleted(string? missionId, MissionDifficulty difficulty) =>
        string.IsNullOrEmpty(missionId) || m_Missions.TryGetValue(missionId, out MissionInfo? info) && info.IsCompleted(difficulty);

    public MissionInfo? GetLastCompletedMission(MissionDifficulty difficulty) => m_LastCompletedMissions[(int)difficulty];

    MissionData? ICampaignProgress.GetLastCompletedMission(MissionDifficulty difficulty) => GetLastCompletedMission(difficulty)?.m_Data;
    bool ICampaignProgress.IsMissionRewarded(string? missionId, MissionDifficulty difficulty) =>
        missionId is not null && m_Missions.TryGetValue(missionId, out MissionInfo? info) && info.IsRewarded(difficulty);

    public bool IsCampaignDifficultyOpened(MissionDifficulty difficulty) => this.IsOpen(difficulty);
    public bool IsMissionAvailable(MissionData? missionData, MissionDifficulty difficulty) => missionData is not null && this.IsOpen(missionData, difficulty);

    public void AddCompletedMission(string missionId, MissionDifficulty difficulty)
    {
        MissionInfo mission = GetMissionInfo(missionId);
        (m_Advances[(int)difficulty], AdvancedOn) = (CarelessEnemies.AfterVictory(m_Advances[(int)difficulty], ServerTime.UtcNow), difficulty);
        mission.SetCompleted(difficulty);
        TryUpdateLastCompletedMission(mission);
        OnMissionCompleted.RaiseSafely(mission);
    }

    /// <summary>The time until enemies on this difficulty grow more careless, if no new mission is won there until then.</summary>
    public TimeSpan UntilMoreCareless(MissionDifficulty difficulty) => CarelessEnemies.UntilNext(ServerTime.UtcNow - m_Advances[(int)difficulty]);

    /// <summary>The same for the difficulty on which it happens first.</summary>
    public TimeSpan UntilSomeMoreCareless => m_Advances.Min(static since => CarelessEnemies.UntilNext(ServerTime.UtcNow - since));

    /// <summary>The fight of this mission, with enemies as careless as they are by now.</summary>
    /// <param name="later">how long from now, if no new mission is won there until then</param>
    public CampaignMissionConfig FightIn(MissionData mission, MissionDifficulty difficulty, TimeSpan later = default) => new(mission, difficulty,
        CarelessEnemies.Levels(ServerTime.UtcNow + later - m_Advances[(int)difficulty],
        mission.GetSquadsForDifficulty(difficulty).SelectMany(static stage => stage ?? []).Select(static squad => squad.HeroLevel).DefaultIfEmpty().Max()));

    public bool IsCampaignCompleted(MissionDifficulty difficulty) =>
        GetLastCompletedMission(difficulty)?.m_Data is { } last && last == MissionsDataStorage.Instance.LastCampaignMission;

    /// <summary>The mission with which the campaign goes on; null when the campaign is won.</summary>
    public MissionData? GetFirstUncompletedMissionData(MissionDifficulty difficulty) => IsCampaignCompleted(difficulty) ? null
        : GetLastCompletedMission(difficulty) is { } last ? last.m_Data?.GetNextMissionData() : MissionWays.FirstMission();

    public EpisodeData? GetLastEpisode() => EpisodesDataStorage.Instance.LastEpisode;

    /// <summary>The episode of the next mission on Normal; null at the end of the map.</summary>
    public EpisodeData? GetLastNonCompletedEpisode() =>
        EpisodesDataStorage.Instance.GetById(GetFirstUncompletedMissionData(MissionDifficulty.Normal)?.EpisodeId);

    /// <summary>The first difficulty at which a reward on the progress track waits.</summary>
    public MissionDifficulty? FindUnclaimedGameProgressReward()
    {
        for (MissionDifficulty difficulty = 0; difficulty < MissionDifficulty.Count; difficulty++)
            foreach (GameProgressData step in GameProgressDataStorage.Instance.GetProgressRewards(difficulty))
                if (step.IsAvailableToClaimReward(difficulty, this)) return difficulty;
        return null;
    }

    /// <summary>A reward on the progress track waits, or a building that may be repaired.</summary>
    public bool HasUnclaimedGameProgressReward()
    {
        if (FindUnclaimedGameProgressReward() is not null) return true;
        foreach (string? missionId in GameData.Instance.MissionsOpeningBuildings)
        {
            BaseBuildingType building = GameData.Instance.GetMissionBuildingToOpen(missionId, MissionDifficulty.Normal);
            if (BuildingScreens.LeadsSomewhere(building) && IsMissionCompleted(missionId, MissionDifficulty.Normal)
                && !Base.IsBuildingRepaired(building)) return true;
        }
        return false;
    }

    /// <summary>The furthest mission counts, whatever was won after it.</summary>
    void TryUpdateLastCompletedMission(MissionInfo info)
    {
        for (MissionDifficulty difficulty = 0; difficulty < MissionDifficulty.Count; difficulty++)
        {
            ref MissionInfo? last = ref m_LastCompletedMissions[(int)difficulty];
            if (info.IsCompleted(difficulty) && (last is null || last.m_Data?.GetMissionNumber() < info.m_Data?.GetMissionNumber())) last = info;
        }
    }

    void ReadMissions(JsonObject profile)
    {
        AdvancedOn = null;
        JsonObject advances = profile.Get<JsonObject>("advances") ?? [];
        for (int i = 0; i < m_Advances.Length; i++) m_Advances[i] = advances.GetTime(i.ToString(CultureInfo.InvariantCulture), ServerTime.UtcNow);
        m_Missions.Clear();
        Array.Clear(m_LastCompletedMissions);
        profile.ReadEach("missions", json =>
        {
            MissionInfo mission = new(json);
            if (mission.m_Data is null) return;
            if (m_Missions.TryAdd(mission.m_Data.Id, mission)) TryUpdateLastCompletedMission(mission);
            else Log.Warning($"The mission {mission.m_Data.Id} came twice");
        });
        // The chosen difficulty may stem from an earlier castle on this device. A new player would then find no open mission.
        if (!IsCampaignDifficultyOpened(LocalGameState.ChosenCampaignDifficulty)) LocalGameState.UpdateChosenCampaignDifficulty(MissionDifficulty.Normal);
    }
}
