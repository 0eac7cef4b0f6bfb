using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A chest for watching videos.</summary>
public sealed class AdRewardData(JsonElement json)
{
    public readonly int m_ViewCooldown = json.GetInt("view_cooldown");
    public readonly int m_Order = json.GetInt("order");
    public readonly string? m_LootboxId = json.TextOrNone("lootbox_id");
    public readonly int m_ViewsRequired = json.GetInt("views_required");
}

public sealed partial class GlobalData
{
    /// <summary>What a mission's gold is multiplied by while the player has the crown.</summary>
    public float BonusGoldMultiplier { get; private set; }

    /// <summary>Crystals for opening a lootbox at once, for each started 10 minutes that are left.</summary>
    public int LootboxUnpackAccelerateCost { get; private set; }

    /// <summary>The mission number that each market level after the first one needs.</summary>
    public int[] m_MarketLevels { get; private set; } = [];

    public AdRewardData[] AdsRewards { get; private set; } = [];
    /// <summary>The address from the balance, or else from the build's settings.</summary>
    public string? PolicyUrl { get => field is { Length: > 0 } ? field : GameConfig.Instance.m_PolicyUrl; private set; }

    public int GetPlayerMarketlevel(int completedMissionNumber)
    {
        int level = 1;
        foreach (int missionNumber in m_MarketLevels)
        {
            if (completedMissionNumber < missionNumber) break;
            level++;
        }
        return level;
    }

    void ReadEconomy(JsonElement json)
    {
        BonusGoldMultiplier = json.GetFloat("bonus_gold", 1);
        LootboxUnpackAccelerateCost = json.GetInt("LootboxUnpackAccelerateCost");
        PolicyUrl = json.TextOrNone("policy_url");
        m_MarketLevels = json.Objects("market_levels", static element =>
            MissionsDataStorage.Instance.GetById(element.TextOrNone("mission_to_complete"))?.GetMissionNumber() ?? 0);
        AdsRewards = json.Objects("ads_settings", static element => new AdRewardData(element));
        Array.Sort(AdsRewards, static (a, b) => a.m_Order.CompareTo(b.m_Order));
    }
}
