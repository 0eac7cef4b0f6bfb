namespace Tyrmoria.Game;

/// <summary>One item of an offer. A press shows its details.</summary>
public sealed class StockItem : Behaviour
{
    [FromLayout] BaseItemCell m_ItemCell = null!;
    [FromLayout] Label m_DescriptionText = null!;

    EquipmentData? m_EquipItem;
    LootData? m_RandomLoot;

    public void SetCurrencyInfo(int amount, bool isGold)
    {
        ClearInfo();
        m_ItemCell.SetupCurrencyContent(isGold, amount);
        m_DescriptionText.Text = Localization.Get(isGold ? "gold" : "crystals");
    }

    /// <summary>A loot gives one of its entries. If it has only one, that one is shown.</summary>
    public void SetInfo(string lootId)
    {
        ClearInfo();
        switch (LootsDataStorage.Instance.GetById(lootId))
        {
            case null: break;
            case { m_Equipment: [var only] }:
                m_EquipItem = EquipmentDataStorage.Instance.GetById(only.m_EquipmentId);
                m_ItemCell.SetupItemContent(m_EquipItem?.Id, null, 0);
                m_DescriptionText.Text = Localization.Get(m_EquipItem?.Name ?? "");
                break;
            case { m_Equipment: [], m_Materials: [var only] }:
                MaterialData? material = MaterialsDataStorage.Instance.GetById(only.m_MaterialId);
                m_ItemCell.SetupItemContent(null, material?.Id, only.m_Quantity);
                m_DescriptionText.Text = material?.GetFullName() ?? "";
                break;
            case var loot:
                m_RandomLoot = loot;
                m_ItemCell.SetupLootContent(loot);
                m_DescriptionText.Text = LootboxItemDescPopup.NameOf(loot);
                break;
        }
        m_ItemCell.NameTip = null;
    }

    void ClearInfo()
    {
        (m_EquipItem, m_RandomLoot) = (null, null);
        m_ItemCell.SetupItemContent(null, null, 0);
        m_DescriptionText.Text = "";
    }

    void OnClick()
    {
        if (m_EquipItem is { } item) UIManager.Instance?.GetDialog<ReceiveItemDialog>()?.ShowStockEquipInfo(item);
        else if (m_RandomLoot is { } loot) UIManager.Instance?.GetDialog<LootboxContentDialog>()?.ShowLootItems(loot);
        else m_ItemCell.Tell();
    }
}
