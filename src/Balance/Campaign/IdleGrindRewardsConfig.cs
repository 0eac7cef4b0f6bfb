using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>What each tick of the idle chest gives, for a range of the campaign.</summary>
public sealed class IdleGrindReward(int goldReward, int accountExpReward, int endMissionNumber)
{
    public readonly int m_GoldReward = goldReward;
    public readonly int m_AccountExpReward = accountExpReward;

    /// <summary>The last mission of the range.</summary>
    public readonly int m_EndMissionNumber = endMissionNumber;

    public int GetGold(TimeSpan time) => (int)(m_GoldReward * GameData.Instance.IdleGrind.CountMissions(time));
    public int GetRenown(TimeSpan time) => (int)(m_AccountExpReward * GameData.Instance.IdleGrind.CountMissions(time));
}

public sealed class IdleGrindRewardsConfig
{
    public static IdleGrindRewardsConfig Instance => field ??= new IdleGrindRewardsConfig();

    public List<IdleGrindReward> m_Rewards { get; private set; } = [];

    public void Init(JsonElement rules)
    {
        var zones = rules.Rules("mission_economic_zones", static element => (
            Number: element.GetInt("number"),
            Missions: element.GetInt("amount_of_missions"),
            Gold: element.GetInt("gold_0"),
            Xp: element.GetInt("account_xp")));
        m_Rewards = [];
        int end = 0;
        foreach (var zone in zones.OrderBy(static zone => zone.Number))
            m_Rewards.Add(new IdleGrindReward(zone.Gold, zone.Xp, end += zone.Missions));
    }

    /// <summary>The rewards of the road at this mission; null after the last range.</summary>
    public IdleGrindReward? GetActualIdleGrindReward(int missionNumber)
    {
        foreach (IdleGrindReward zone in m_Rewards)
            if (zone.m_EndMissionNumber >= missionNumber) return zone;
        return null;
    }

    /// <summary>The rewards of the road at this mission. After the last range they stay those of the last range.</summary>
    public IdleGrindReward GetRoad(int missionNumber) => GetActualIdleGrindReward(missionNumber) ?? m_Rewards[^1];
}
