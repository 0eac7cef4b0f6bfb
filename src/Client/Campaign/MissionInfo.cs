using System.Globalization;

namespace Tyrmoria.Client;

/// <summary>On which difficulties a mission was won, and where its reward on the progress track was taken.</summary>
public sealed class MissionInfo(string? missionId)
{
    /// <summary>Won difficulties; true once the reward is taken.</summary>
    readonly Dictionary<MissionDifficulty, bool> m_DifficultiesProgress = [];

    public MissionInfo(JsonObject json) : this(json.Get<string>("id"))
    {
        JsonObject rewarded = json.Needed("rewarded");
        foreach (string difficulty in rewarded.Select(static pair => pair.Key))
            m_DifficultiesProgress[(MissionDifficulty)int.Parse(difficulty, CultureInfo.InvariantCulture)] = rewarded.GetBool(difficulty);
    }

    /// <summary>Null for a mission that the balance doesn't know.</summary>
    public readonly MissionData? m_Data = MissionsDataStorage.Instance.GetById(missionId);

    public bool IsCompleted(MissionDifficulty difficulty) => m_DifficultiesProgress.ContainsKey(difficulty);
    public bool IsRewarded(MissionDifficulty difficulty) => m_DifficultiesProgress.GetValueOrDefault(difficulty);
    public void SetCompleted(MissionDifficulty difficulty) => m_DifficultiesProgress.TryAdd(difficulty, false);
    public void SetRewarded(MissionDifficulty difficulty) => m_DifficultiesProgress[difficulty] = true;
}
