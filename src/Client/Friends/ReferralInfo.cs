/*
 * Takes a snapshot of one friend's JSON record at construction; afterwards only the set of reward
 * ids changes, shrinking as rewards are marked collected.
 */
namespace Tyrmoria.Client;

/// <summary>A friend whom the player has invited to the game.</summary>
public sealed class ReferralInfo(JsonObject json)
{
    /// <summary>
    /// A missing "rewards" array gives an empty set, and entries without a "ref_id" are dropped.
    /// </summary>
    readonly HashSet<string> m_NotCollectedAndAvailableRewardsRefIds =
        [.. (json.Get<JsonArray>("rewards") ?? []).Objects().Select(static reward => reward.Get<string>("ref_id")).OfType<string>()];

    public readonly int m_SupportId = json.GetInt("support_id");
    public readonly string m_Name = json.Get<string>("player_name") ?? "";
    public readonly string? m_AvatarId = json.Get<string>("avatar_id");
    public readonly int m_AccountLevel = json.GetInt("level");
    public readonly DateTime m_LastSeenDate = json.GetTime("last_seen", default);

    public bool IsOnline => UIHelper.IsOnline(m_LastSeenDate);
    public bool IsRewardUncollectedAndAvailable(string id) => m_NotCollectedAndAvailableRewardsRefIds.Contains(id);
    /// <summary>
    /// Changes only this object's set; an unknown or already removed id has no effect.
    /// </summary>
    public void SetRewardCollected(string id) => m_NotCollectedAndAvailableRewardsRefIds.Remove(id);
    public bool HasUncollectedReward() => m_NotCollectedAndAvailableRewardsRefIds.Count > 0;
}
