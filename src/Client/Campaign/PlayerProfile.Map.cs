namespace Tyrmoria.Client;

/// <summary>The chests that lie on the world map, and the market, which grows along the campaign.</summary>
public sealed partial class PlayerProfile
{
    DateTime m_NextMapRewardsResetTime = Never;

    /// <summary>The places of the chests.</summary>
    public HashSet<string> MapRewardsSpawnIds { get; private set; } = [];

    public void UpdateMapRewards(JsonObject json)
    {
        MapRewardsSpawnIds = [.. json.Texts("chests")];
        m_NextMapRewardsResetTime = Helper.ParseGameTimer(GameData.Instance.Global.MapRewardsRefreshTimerId!);
    }

    public bool NeedRefreshMapRewards() => m_NextMapRewardsResetTime <= ServerTime.UtcNow;
    public void RemoveMapReward(string spawnId) => MapRewardsSpawnIds.Remove(spawnId);

    public int GetPlayerMarketLevel() => GetLastCompletedMission(MissionDifficulty.Normal)?.m_Data is { } last
        ? GameData.Instance.Global.GetPlayerMarketlevel(last.GetMissionNumber()) : 1;
}
