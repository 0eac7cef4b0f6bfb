using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>Gold and experience for each minute on the road, dust with the gold, and now and then a find.</summary>
static class RoadLoot
{
    static readonly Lazy<JsonObject> s_Source = new(static () => ServerSource.Read("idle").Part("road_loot"));

    public static (Reward, int Experience) Roll(PlayerState player, TimeSpan time, Random dice)
    {
        IdleGrindRewardsConfig zones = IdleGrindRewardsConfig.Instance;
        IdleGrindReward zone = zones.GetRoad(player.Campaign.LastMissionNumber);
        Reward reward = new() { Gold = zone.GetGold(time) };
        reward.Add(MaterialsDataStorage.Instance.UnitLevelingDust!, (int)(reward.Gold / s_Source.Value.Number("memory_dust_for_gold")));
        JsonObject finds = s_Source.Value.Part("each_hour");
        if (finds[$"{zones.m_Rewards.IndexOf(zone) + 1}"] is JsonObject here)
            // A part of an hour counts as a chance, so that a player who collects often loses nothing.
            for (int hours = (int)(time.TotalHours + dice.NextDouble()); hours > 0; hours--) reward.AddByChance(here, dice);
        return (reward, zone.GetRenown(time));
    }
}
