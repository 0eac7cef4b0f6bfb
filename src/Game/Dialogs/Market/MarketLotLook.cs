namespace Tyrmoria.Game;

/// <summary>The name, the price and the picture of a thing on offer, for its cell and its purchase.</summary>
static class MarketLotLook
{
    extension(MarketLotItem lot)
    {
        public LootboxData? Chest => LootboxesDataStorage.Instance.GetById(lot.m_LootboxId);
        public MaterialData? Material => MaterialsDataStorage.Instance.GetById(lot.m_MaterialId);

        /// <summary>null if the balance doesn't know the item.</summary>
        public string? Title
        {
            get
            {
                if (EquipmentDataStorage.Instance.GetById(lot.m_EquipmentId) is { } item) return Localization.Get(item.Name ?? "");
                if (lot.Material is { } material) return material.GetFullName();
                string? name = lot.Chest is { } chest ? chest.Name : LootsDataStorage.Instance.GetById(lot.m_LootId)?.Name;
                return name is null ? null : Localization.Get(name);
            }
        }

        public Cost Price => lot.m_PriceMaterial is not null ? Cost.Of(lot.m_PriceMaterial, lot.m_PriceMaterialAmount)
            : lot.m_PriceGems > 0 ? Cost.Gems(lot.m_PriceGems) : Cost.Gold(lot.m_PriceGold);

        public void Draw(BaseItemCell cell, Icon chest)
        {
            bool isChest = lot.Chest is not null;
            cell.Object.SetActive(!isChest);
            chest.SetActive(isChest);
            if (isChest) chest.Drawing = ResourcesHelper.GetSprite(lot.Chest!.GetIconPath());
            else if (LootsDataStorage.Instance.GetById(lot.m_LootId) is { } loot) cell.SetupLootContent(loot);
            else cell.SetupItemContent(lot.m_EquipmentId, lot.m_MaterialId, lot.m_MaterialAmount);
        }
    }
}
