namespace Tyrmoria.Game;

/// <summary>The possible rewards behind a door. Those for the first victory stand first and have a cup.</summary>
public sealed class TowerMissionRewardsPanel : Behaviour
{
    [FromLayout] RecyclingList m_Scroll = null!;
    [FromLayout] Widget m_FirstWinHint = null!;

    readonly List<(bool IsGold, int Amount, LootData? Loot, float Chance, bool IsFirstWin)> m_ScrollData = [];

    public void SetupRewards(TowerStageData stage)
    {
        m_ScrollData.Clear();
        if (!PlayerProfile.Instance.Tower.IsTowerStageCompleted(stage)) ParseLootboxRewards(stage.FirstWinLootbox, isFirstReward: true);
        ParseLootboxRewards(stage.PermanentLootbox, isFirstReward: false);
        m_FirstWinHint.SetActive(m_ScrollData.Exists(static entry => entry.IsFirstWin));
        m_Scroll.Show<TowerMissionRewardItem, (bool IsGold, int Amount, LootData? Loot, float Chance, bool IsFirstWin)>(m_ScrollData, static (cell, entry) =>
        {
            if (entry.Loot is { } loot) cell.SetupLoot(loot, entry.Chance, entry.IsFirstWin);
            else cell.SetupCurrency(entry.IsGold, entry.Amount, entry.IsFirstWin);
        });
    }

    void ParseLootboxRewards(LootboxData? lootbox, bool isFirstReward)
    {
        if (lootbox is null) return;
        if (lootbox.GoldMax > 0) m_ScrollData.Add((true, (lootbox.GoldMin + lootbox.GoldMax) / 2, null, 1, isFirstReward));
        if (lootbox.CrystalsMax > 0) m_ScrollData.Add((false, (lootbox.CrystalsMin + lootbox.CrystalsMax) / 2, null, 1, isFirstReward));
        foreach (LootboxItemData place in lootbox.m_LootList)
            if (LootsDataStorage.Instance.GetById(place.m_Id) is { } loot) m_ScrollData.Add((false, 0, loot, place.m_Chance, isFirstReward));
    }
}

public sealed class TowerMissionRewardItem : ListCell
{
    [FromLayout] BaseItemCell m_ItemCell = null!;
    [FromLayout] Widget m_FirstWinRibbon = null!;
    [FromLayout] Label m_DropChanceText = null!;

    public void SetupLoot(LootData loot, float chance, bool isFirstWin)
    {
        PotentialLootItem.ShowChance(m_DropChanceText, chance);
        m_ItemCell.SetupLootContent(loot);
        m_FirstWinRibbon.SetActive(isFirstWin);
    }

    public void SetupCurrency(bool isGold, int averageCurrency, bool isFirstWin)
    {
        PotentialLootItem.ShowChance(m_DropChanceText, 1);
        m_ItemCell.SetupCurrencyContent(isGold, averageCurrency);
        m_ItemCell.SetApproximatelyAmount();
        m_FirstWinRibbon.SetActive(isFirstWin);
    }
}
