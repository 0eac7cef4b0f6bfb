namespace Tyrmoria.Game;

/// <summary>The rewards for certain numbers of invited friends, the highest number first.</summary>
public sealed class ReferralCountRewardsDialog : BaseDialog
{
    const float JumpSeconds = 1;

    [FromLayout] RecyclingList m_Scroll = null!;

    public void ShowRewards(int referralsAmount)
    {
        Show();
        List<ReferralCountRewardsData> rewards = [.. ReferralCountRewardsDataStorage.Instance.GetSortedRewardsList()];
        rewards.Reverse();
        int next = rewards.FindLastIndex(reward => reward.ReferralsCount > referralsAmount);
        m_Scroll.Show<ReferralCountRewardItem, ReferralCountRewardsData>(rewards,
            (row, reward) => row.InitItem(reward, isReached: referralsAmount >= reward.ReferralsCount, isLit: IsLit(rewards.IndexOf(reward))));
        // Lit are the steps from the second one up to the player's next one; before the first step is reached, only that one.
        bool IsLit(int row) => row + 1 < rewards.Count ? referralsAmount >= rewards[row + 1].ReferralsCount : referralsAmount < rewards[row].ReferralsCount;
        if (next >= 0 && m_Scroll.StartOf(next) + m_Scroll.LengthOf(next) > m_Scroll.ViewLength)
            m_Scroll.JumpTo(next, viewOffset: 1, cellOffset: 1, seconds: JumpSeconds);
    }
}

public sealed class ReferralCountRewardItem : ListCell
{
    [FromLayout] BaseItemCell m_RewardCell = null!;
    [FromLayout] Label m_RewardDescription = null!;
    [FromLayout] Widget m_Glow = null!;

    public void InitItem(ReferralCountRewardsData reward, bool isReached, bool isLit)
    {
        m_RewardCell.SetupItemContent(null, reward.RewardMaterialId, reward.RewardMaterialAmount);
        m_RewardCell.IsPicked = isReached;
        m_RewardDescription.Text = Localization.Format("reward_for_referrals_invited", reward.ReferralsCount);
        m_Glow.SetActive(isLit);
    }
}
