/*
 * Reads three tables of rewards for inviting friends: by the number of friends, by the level a
 * friend reaches, and those shown in the promotion. The first two storages keep a second list
 * beside their records, sorted upwards by the threshold, so that callers can go through the
 * rewards in the order in which they are reached. That list is filled in DataStorageInited and
 * emptied in OnReset.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

// No balance has these three tables yet, so their storages are empty.

/// <summary>A reward for inviting a number of friends.</summary>
public sealed class ReferralCountRewardsData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public int ReferralsCount { get; private set; }
    public string? RewardMaterialId { get; private set; }
    public int RewardMaterialAmount { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        ReferralsCount = json.GetInt("friends_count");
        RewardMaterialId = json.TextOrNone("material_id");
        RewardMaterialAmount = json.GetInt("material_amount");
        return true;
    }
}

public sealed class ReferralCountRewardsDataStorage()
    : BaseDataStorage<ReferralCountRewardsData, ReferralCountRewardsDataStorage>("referrals_count")
{
    /// <summary>
    /// Filled only in DataStorageInited; until then it is empty.
    /// </summary>
    readonly List<ReferralCountRewardsData> m_SortedRewards = [];

    /// <summary>
    /// Hands out the storage's own list and not a copy, so a caller that changes it changes it for
    /// all others.
    /// </summary>
    public List<ReferralCountRewardsData> GetSortedRewardsList() => m_SortedRewards;

    protected override void DataStorageInited()
    {
        // AddRange appends, so the list must have been emptied by OnReset before a second reading,
        // or each reward would stand in it twice.
        m_SortedRewards.AddRange(Records);
        // Thresholds of 10, 3 and 5 become 3, 5, 10. List.Sort isn't stable: rewards with the same
        // number of friends may come in either order.
        m_SortedRewards.Sort(static (a, b) => a.ReferralsCount.CompareTo(b.ReferralsCount));
    }

    protected override void OnReset() => m_SortedRewards.Clear();
}

/// <summary>A reward for the level that an invited friend reaches.</summary>
public sealed class ReferralLevelRewardsData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public int Requiredlevel { get; private set; }
    public string? RewardMaterialId { get; private set; }
    public int RewardMaterialAmount { get; private set; }
    /// <summary>
    /// A level can give equipment besides the material; both ids may be null.
    /// </summary>
    public string? RewardEquipmentId { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Requiredlevel = json.GetInt("for_friend_level");
        RewardMaterialId = json.TextOrNone("material_id");
        RewardMaterialAmount = json.GetInt("material_amount");
        RewardEquipmentId = json.TextOrNone("equipment_id");
        return true;
    }
}

public sealed class ReferralLevelRewardsDataStorage()
    : BaseDataStorage<ReferralLevelRewardsData, ReferralLevelRewardsDataStorage>("referral_rewards")
{
    readonly List<ReferralLevelRewardsData> m_SortedRewards = [];

    /// <summary>
    /// The shared list itself, as with the rewards by number of friends.
    /// </summary>
    public List<ReferralLevelRewardsData> GetSortedRewardsList() => m_SortedRewards;

    protected override void DataStorageInited()
    {
        m_SortedRewards.AddRange(Records);
        // Sorted by the friend's level, with no fixed order between rewards for the same level.
        m_SortedRewards.Sort(static (a, b) => a.Requiredlevel.CompareTo(b.Requiredlevel));
    }

    protected override void OnReset() => m_SortedRewards.Clear();
}

/// <summary>A reward that the promotion of the referral programme shows.</summary>
public sealed class ReferralsRewardsData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public string? MaterialId { get; private set; }
    public int MaterialAmount { get; private set; }
    public string? EquipmentId { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        MaterialId = json.TextOrNone("material_id");
        MaterialAmount = json.GetInt("material_amount");
        EquipmentId = json.TextOrNone("equipment_id");
        return true;
    }
}

/// <summary>
/// Needs no sorted list, so the records are used as the base class keeps them.
/// </summary>
public sealed class ReferralsRewardsDataStorage() : BaseDataStorage<ReferralsRewardsData, ReferralsRewardsDataStorage>("referrals_rewards");
