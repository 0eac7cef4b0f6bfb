namespace Tyrmoria.Game;

/// <summary>One to four things that something brings; each tells about itself when it is pressed.</summary>
public sealed class RewardsRow : Behaviour
{
    [FromLayout] PlayerItemCell[] m_Rewards = null!;

    /// <param name="isClaimed">all of them are collected already</param>
    public void Show(IReadOnlyList<LootboxContentItemInfo> rewards, bool isClaimed = false)
    {
        for (int i = 0; i < m_Rewards.Length; i++)
        {
            m_Rewards[i].Object.SetActive(i < rewards.Count);
            if (i >= rewards.Count) continue;
            m_Rewards[i].SetupLootboxContentItem(rewards[i]);
            m_Rewards[i].ItemCell.HasShadow = isClaimed;
        }
    }
}
