namespace Tyrmoria.Game;

/// <summary>One to four things that something brings; each tells about itself when it is pressed.</summary>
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
