namespace Tyrmoria.Game;

/// <summary>The recipe book: the reward for each number of points, the best one on top.</summary>
public sealed class AlchemyRewardsDialog : BaseDialog
{
    const int NumberOfItemsFullFitsInView = 3;

    [FromLayout] RecyclingList m_Scroll = null!;

    public void ShowRewards(AlchemyEventInfo info)
    {
        Show();
        AlchemyEventReward[] pages = [.. info.GetData().Rewards.Reverse()];
        AlchemyEventReward? next = info.GetNextReward();
        m_Scroll.Show<AlchemyRewardItem, AlchemyEventReward>(pages,
            (item, page) => item.InitItem(page, info.CurrentPoints >= page.RequiredPoints, page == next));
        // Scrolls the next reward to the lower edge, so that those still to be earned are visible above it.
        int index = Array.IndexOf(pages, next);
        if (index >= NumberOfItemsFullFitsInView) m_Scroll.JumpTo(index, viewOffset: 1, cellOffset: 1, seconds: 1, Ease.InOutCubic);
    }
}

/// <summary>A page of the recipe book.</summary>
public sealed class AlchemyRewardItem : ListCell
{
    [FromLayout] BaseItemCell m_ItemCell = null!;
    [FromLayout] Label m_RewardDescription = null!;
    [FromLayout] Widget m_Checkmark = null!;

    EquipmentData? m_Equipment;

    /// <param name="currentReward">whether this is the next reward</param>
    public void InitItem(AlchemyEventReward reward, bool rewardCollected, bool currentReward)
    {
        m_Equipment = EquipmentDataStorage.Instance.GetById(reward.RewardEquipmentId);
        m_ItemCell.SetupItemContent(reward.RewardEquipmentId, reward.RewardMaterialId, reward.RewardMaterialAmount);
        m_RewardDescription.Text = Localization.Format("alchemy_reward_for_alchemy_points", reward.RequiredPoints);
        m_Checkmark.SetActive(rewardCollected);
        ((Card)Object).Look = currentReward ? CardLook.Chosen : rewardCollected ? CardLook.Done : CardLook.Plain;
    }

    void OnClickReward()
    {
        if (m_Equipment is { } equipment) UIManager.Instance?.GetDialog<ReceiveItemDialog>()?.ShowStockEquipInfo(equipment);
        else m_ItemCell.Tell();
    }
}
