/*
 * Collects the invited friends page by page and shows them once the last page is in. UpdateView
 * empties m_Friends, hides the headers and starts at cursor 0; SendReferralGet calls itself for
 * each further page, and ShowFriends then sorts the rows and adds the free places. The counter,
 * the dialog of count rewards and the notification check rely on the same list.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>The friends whom the player has invited, the rewards for their levels, and free places for more.</summary>
public sealed class ReferralsView : SocialDialogView
{
    const int MinimumItemsInScroll = 4;

    [FromLayout] Widget m_Headers = null!;
    [FromLayout] Label[] m_RewardLevelsTexts = null!;
    [FromLayout] RecyclingList m_Scroller = null!;
    [FromLayout] Widget m_FriendCounter = null!;
    [FromLayout] Label m_FriendCounterText = null!;
    [FromLayout] BaseItemCell m_FriendCounterRewardCell = null!;

    readonly List<ReferralInfo> m_Friends = [];

    /// <summary>The number of the latest refresh: replies to earlier ones are ignored.</summary>
    int m_Refreshes;

    public override void UpdateView()
    {
        UINotificationsManager.Instance.UpdateReferralRewardCheckTime();
        Dialog.Waiting.Load(m_Scroller);
        SetViewActive(false);
        m_Friends.Clear();
        // The number must rise before the request goes out, because SendReferralGet remembers it
        // to recognise its own reply.
        m_Refreshes++;
        SendReferralGet(0);
    }

    void SendReferralGet(int cursor)
    {
        int refresh = m_Refreshes;
        ReferralHelper.Service!.GetFriends(cursor, reply =>
        {
            // A late reply would otherwise add its friends to the list that was emptied for the
            // newer refresh, and they would appear twice.
            if (refresh != m_Refreshes) return;
            JsonObject? page = reply?.Get<JsonObject>("friends");
            page?.ReadEach("list", json => m_Friends.Add(new ReferralInfo(json)));
            // A cursor that does not move ends the loading, which prevents an endless loop. So
            // does a null reply or one without friends; those gathered so far are then shown.
            if (page?.GetBool("has_more", false) == true && page.GetInt("cursor") is var next && next != cursor) SendReferralGet(next);
            else ShowFriends();
        });
    }

    void ShowFriends()
    {
        Dialog.Waiting.End();
        SetViewActive(true);
        // Online friends come first, by level from the highest. Offline friends all count as level
        // 0 here, so only the last visit orders them, the latest first.
        List<ReferralInfo?> rows =
        [
            .. m_Friends.OrderByDescending(static friend => friend.IsOnline)
                .ThenByDescending(static friend => friend.IsOnline ? friend.m_AccountLevel : 0).ThenByDescending(static friend => friend.m_LastSeenDate),
        ];
        // Below the maximum at least one free place is left: no friends give 4, one friend gives
        // 3, and three or more give 1. At the maximum there is none.
        int free = m_Friends.Count >= Constants.ReferralsMaximum ? 0 : Math.Max(1, MinimumItemsInScroll - m_Friends.Count);
        for (int i = 0; i < free; i++) rows.Add(null);
        m_Scroller.Show<ReferralItem, ReferralInfo?>(rows, static (row, friend) => row.InitItem(friend));
    }

    void SetViewActive(bool value)
    {
        m_Headers.SetActive(value);
        List<ReferralLevelRewardsData> levels = ReferralLevelRewardsDataStorage.Instance.GetSortedRewardsList();
        // The layout sets the number of labels; those without a reward level are blanked.
        for (int i = 0; i < m_RewardLevelsTexts.Length; i++)
            m_RewardLevelsTexts[i].Text = i < levels.Count ? Localization.Format("player_level", levels[i].Requiredlevel) : "";
        // The counter stays hidden while loading, because the number of friends is not final.
        // Afterwards the first step above that number counts: with 3 friends and steps at 1 and 6,
        // it says 3 more.
        ReferralCountRewardsData? next = value
            ? ReferralCountRewardsDataStorage.Instance.GetSortedRewardsList().Find(reward => reward.ReferralsCount > m_Friends.Count) : null;
        m_FriendCounter.SetActive(next is not null);
        if (next is null) return;
        m_FriendCounterText.Text = Localization.Format("referral_friend_next_reward_counter", next.ReferralsCount - m_Friends.Count);
        m_FriendCounterRewardCell.SetupItemContent(null, next.RewardMaterialId, next.RewardMaterialAmount);
    }

    void OnClickFriendCounterReward() => UIManager.Instance?.GetDialog<ReferralCountRewardsDialog>()?.ShowRewards(m_Friends.Count);

    /// <summary>Removes the notification if the collected reward was the last one.</summary>
    internal void OnRewardCollected()
    {
        if (!m_Friends.Exists(static friend => friend.HasUncollectedReward())) UINotificationsManager.Instance.UpdateReferralRewardExistNotification(false);
    }
}
