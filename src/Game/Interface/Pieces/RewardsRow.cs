namespace Tyrmoria.Game;

/// <summary>One to four rewards. A press on one of them opens its description.</summary>
public sealed class RewardsRow : Behaviour
{
    [FromLayout] PlayerItemCell[] m_Rewards = null!;

    /// <param name="isClaimed">all of them are collected already</param>
    public void Show(IReadOnlyList<LootboxContentItemInfo> rewards, bool isClaimed = false) => m_Rewards.Show(rewards, (cell, reward) =>
    {
        cell.SetupLootboxContentItem(reward);
        cell.ItemCell.HasShadow = isClaimed;
    });
}
