namespace Tyrmoria.Client;

/// <summary>The chests that lie on the world map, and the market, which grows along the campaign.</summary>
public sealed partial class PlayerProfile
{
    DateTime m_NextMapRewardsResetTime = Never;

    /// <summary>The ids of the places where chests lie.</summary>
    public HashSet<string> MapRewardsSpawnIds { get; private set; } = [];

    public void UpdateMapRewards(JsonObject json) => UpdateMapRewards(json, "chests");

    void UpdateMapRewards(JsonObject json, string key)
    {
        MapRewardsSpawnIds = [.. json.Texts(key)];
        m_NextMapRewardsResetTime = Helper.ParseGameTimer(GameData.Instance.Global.MapRewardsRefreshTimerId!);
    }

    public bool NeedRefreshMapRewards() => m_NextMapRewardsResetTime <= ServerTime.UtcNow;
    public void RemoveMapReward(string spawnId) => MapRewardsSpawnIds.Remove(spawnId);

    /// <param name="shown">called with what was in the chest, which is booked already</param>
    /// <param name="failed">called when the server refuses: the chest may have gone meanwhile</param>
    public void OpenMapReward(string spawnId, Action<PaymentResult>? shown, OnError? failed) => GameRequest.GetMapChestReward(spawnId, reply =>
    {
        RemoveMapReward(spawnId);
        PaymentResult content = Helper.ParsePaymentResponse(reply.Needed("reward"));
        Helper.AddPaymentResultToProfile(content);
        shown?.Invoke(content);
    }, failed!);

    public int GetPlayerMarketLevel() => GetLastCompletedMission(MissionDifficulty.Normal)?.m_Data is { } last
        ? GameData.Instance.Global.GetPlayerMarketlevel(last.GetMissionNumber()) : 1;
}
