/*
 * A row is driven by one nullable friend: null shows the button for a link, otherwise the
 * portrait, name and last visit appear. Both kinds of row list the level rewards, and each reward
 * cell works out its state from the friend it was given. A tap on a waiting reward asks the
 * service for it; on success the profile, the friend, the cell and the enclosing ReferralsView are
 * brought up to date before the reward is shown.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>An invited friend with the rewards for the friend's levels, or a free place with a button to invite the next one.</summary>
public sealed class ReferralItem : ListCell
{
    [FromLayout] Widget m_GetLinkButton = null!;
    [FromLayout] Widget m_ActiveReferralGroup = null!;
    [FromLayout] PlayerPortrait m_PlayerAvatar = null!;
    [FromLayout] Label m_PlayerNameText = null!;
    [FromLayout] Label m_OnlineStatusText = null!;
    [FromLayout] ReferralLevelRewardItem[] m_LevelRewardItems = null!;

    public ReferralInfo? ReferralInfo { get; private set; }

    public void InitItem(ReferralInfo? info)
    {
        ReferralInfo = info;
        m_GetLinkButton.SetActive(info is null);
        m_ActiveReferralGroup.SetActive(info is not null);
        if (info is not null)
        {
            m_PlayerAvatar.Show(info.m_AvatarId, info.m_AccountLevel);
            m_PlayerNameText.Text = info.m_Name;
            m_OnlineStatusText.ShowLastSeen(info.m_LastSeenDate);
        }
        List<ReferralLevelRewardsData> rewards = ReferralLevelRewardsDataStorage.Instance.GetSortedRewardsList();
        // A free row passes null as the friend, so its rewards are visible but neither available
        // nor picked.
        m_LevelRewardItems.Show(rewards, (item, reward) => item.Setup(reward, info));
    }

    void OnClickGenerateLink() => SocialDialog.ShareLink(Object.GetInParents<SocialDialog>()!.Waiting);
}

/// <summary>What a friend's level brings: not reached yet, waiting, or collected.</summary>
public sealed class ReferralLevelRewardItem : BehaviourOn<Widget>
{
    [FromLayout] BaseItemCell m_ItemCell = null!;
    [FromLayout] Widget m_Glow = null!;
    [FromLayout] Widget m_AvailableRewardNotification = null!;

    ReferralLevelRewardsData m_Data = null!;
    ReferralInfo? m_Friend;

    bool IsAvailable => m_Friend?.IsRewardUncollectedAndAvailable(m_Data.Id) == true;

    public void Setup(ReferralLevelRewardsData reward, ReferralInfo? friend)
    {
        (m_Data, m_Friend) = (reward, friend);
        m_ItemCell.SetupItemContent(reward.RewardEquipmentId, reward.RewardMaterialId, reward.RewardMaterialAmount);
        m_Glow.SetActive(IsAvailable);
        m_AvailableRewardNotification.SetActive(IsAvailable);
        // Picked means that the level is reached and nothing waits. For a required level of 10, a
        // friend at 12 is unpicked while the reward waits and picked afterwards; a friend at 8 is
        // unpicked. Without a friend the comparison with null is false.
        m_ItemCell.IsPicked = !IsAvailable && friend?.m_AccountLevel >= reward.Requiredlevel;
    }

    void OnClickItem()
    {
        if (!IsAvailable)
        {
            m_ItemCell.Tell();
            return;
        }
        ReferralInfo friend = m_Friend!;
        DialogWait wait = Object.GetInParents<SocialDialog>()!.Waiting;
        wait.Hold();
        ReferralHelper.Service!.GetLevelReward(m_Data.Id, friend.m_SupportId, reply =>
        {
            // A null reply counts as a failure, just like one without a reward: nothing is marked,
            // so the player can tap again.
            if (reply?.Get<JsonObject>("reward") is not { } told)
            {
                wait.End("unavailable_general");
                return;
            }
            wait.End();
            PaymentResult reward = Helper.ParsePaymentResponse(told);
            Helper.AddPaymentResultToProfile(reward);
            // The mark comes before the next two calls because both depend on it: Setup to turn
            // off the glow, and the view to find out whether another reward is left.
            friend.SetRewardCollected(m_Data.Id);
            Setup(m_Data, m_Friend);
            Object.GetInParents<ReferralsView>()?.OnRewardCollected();
            UIManager.Instance?.GetDialog<RewardDialog>()?.Show(reward, RewardSource.Referrals);
        });
    }
}
