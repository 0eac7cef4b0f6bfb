namespace Tyrmoria.Balance;

/// <summary>The progress tracks. A step whose mission does not exist is in none of them.</summary>
public sealed class GameProgressDataStorage() : BaseDataStorage<GameProgressData, GameProgressDataStorage>("game_progress")
{
    public Dictionary<MissionDifficulty, List<GameProgressData>> m_ProgressRewards { get; } = [];

    /// <summary>The steps of a difficulty in the order of the campaign.</summary>
    public List<GameProgressData> GetProgressRewards(MissionDifficulty difficulty)
    {
        if (!m_ProgressRewards.TryGetValue(difficulty, out List<GameProgressData>? track)) m_ProgressRewards.Add(difficulty, track = []);
        return track;
    }

    /// <summary>Puts the missions that open buildings on the Normal track. Called once the configuration is read.</summary>
    public void AddBuildingsMissions()
    {
        List<GameProgressData> normal = GetProgressRewards(MissionDifficulty.Normal);
        foreach (string? missionId in GameData.Instance.MissionsOpeningBuildings)
        {
            if (normal.Exists(step => step.MissionData?.Id == missionId)) continue;
            if (MissionsDataStorage.Instance.GetById(missionId) is not { } mission)
            {
                Log.Error("Null or incorrect Id " + missionId);
                continue;
            }
            GameProgressData step = new(mission);
            Add(Guid.NewGuid().ToString(), step);
            normal.Add(step);
        }
        foreach (List<GameProgressData> track in m_ProgressRewards.Values)
            track.Sort(static (a, b) => a.MissionData!.GetMissionNumber().CompareTo(b.MissionData!.GetMissionNumber()));
    }

    protected override void DataStorageObjectReaded(GameProgressData step)
    {
        if (step.MissionData is null)
        {
            Log.Warning($"Balance 'game_progress', record '{step.Id}': no such mission");
            return;
        }
        foreach (MissionDifficulty difficulty in step.m_Rewards.Keys) GetProgressRewards(difficulty).Add(step);
    }

    protected override void OnReset() => m_ProgressRewards.Clear();
}
