using System.Globalization;

namespace Tyrmoria.Game;

/// <summary>The details of the chosen item, and what can be done with it.</summary>
public sealed partial class InventoryItemPreview : Behaviour
{
    [FromLayout] PlayerItemCell m_ItemCell = null!;
    [FromLayout] Widget m_TopInfoContainer = null!;
    [FromLayout] Widget m_NoItemsInfoContainer = null!;
    [FromLayout] Label m_NameText = null!;
    [FromLayout] Label m_LongTypeText = null!;
    [FromLayout] ScrollView m_DescriptionScroll = null!;
    [FromLayout] Label m_DescriptionText = null!;
    [FromLayout] AttributesView m_EquipmentAttributesView = null!;
    [FromLayout] EquipmentSetInfoView m_EquipmentSetInfoView = null!;
    [FromLayout] Button m_ActionButton = null!;
    [FromLayout] Label m_ActionButtonText = null!;
    [FromLayout] Button m_ButtonSell = null!;
    [FromLayout] Label m_ButtonSellText = null!;
    [FromLayout] Price m_CostAmountText = null!;

    IInventoryItem? m_ItemInfo;

    [Listens(typeof(EquipmentPlayerItem), nameof(EquipmentPlayerItem.OnItemStateChanged))]
    void OnItemEnhanced(EquipmentPlayerItem item)
    {
        if (m_ItemInfo is EquipmentPlayerItem own && own.m_Id == item.m_Id) UpdateView(item);
    }

    public void UpdateInfo(IInventoryItem? item)
    {
        m_ItemInfo = item;
        m_TopInfoContainer.SetActive(item is not null);
        m_NoItemsInfoContainer.SetActive(item is null);
        if (item is EquipmentPlayerItem equipment)
        {
            UpdateView(equipment);
            ShowSale(equipment.CanSell(), equipment.m_Data!.SellPrice, 1, isEnough: true);
        }
        else if (item is MaterialPlayerItem stack)
        {
            UpdateView(stack);
            ShowSale(stack.m_Data.CanSell(), stack.m_Data.SellPrice, stack.m_Data.SellAmount, Sales.Batches(stack) > 0);
        }
    }

    void ShowSale(bool canSell, int price, int pieces, bool isEnough)
    {
        m_ButtonSell.SetActive(canSell);
        m_ButtonSell.Interactable = isEnough;
        m_ButtonSellText.Text = Localization.Get("btn_sell") + (pieces > 1 ? $" ×{pieces}" : "");
        m_CostAmountText.Text = UIHelper.FormatLongNumber(price);
    }

    void UpdateView(EquipmentPlayerItem item)
    {
        EquipmentData data = item.m_Data!;
        m_ItemCell.SetupEquipmentCell(item, needShowHero: false);
        ShowTexts(Localization.Get(data.Name ?? "") + (item.Level > 0 ? string.Create(CultureInfo.InvariantCulture, $" +{item.Level}") : ""),
            item.GetItemTypeString(), data.Quality, "");
        m_EquipmentAttributesView.Object.SetActive(true);
        m_EquipmentAttributesView.SetItemAttributes(item, null);
        EquipmentSetData? set = item.IsOfSet() ? EquipmentSetsDataStorage.Instance.GetById(item.m_EquipmentSet) : null;
        m_EquipmentSetInfoView.Object.SetActive(set is not null);
        if (set is not null) m_EquipmentSetInfoView.SetBonusInfo(set);
        ShowAction("btn_enhance", ItemExploring.Smithy);
    }

    void UpdateView(MaterialPlayerItem stack)
    {
        MaterialData data = stack.m_Data;
        m_ItemCell.SetupMaterialCell(stack);
        ShowTexts(stack.GetName(), data.GetLongTypeText(), data.Quality, Souls.Describe(data));
        m_EquipmentAttributesView.Object.SetActive(false);
        m_EquipmentSetInfoView.Object.SetActive(false);
        if (data.MaterialType == MaterialType.Soul) ShowAction("btn_create", null, isReady: Souls.AreEnough(stack));
        else if (data.MaterialType == MaterialType.SoulStone) ShowAction("btn_open", MageTower);
        else m_ActionButton.SetActive(false);
    }

    void ShowTexts(string name, string type, ItemQuality quality, string description)
    {
        m_NameText.Text = name;
        m_LongTypeText.Text = Localization.Get(type);
        m_LongTypeText.Tone = ItemTones.Of(quality);
        m_DescriptionText.Text = description;
        m_DescriptionText.SetActive(description.Length > 0);
        m_DescriptionScroll.ScrollPosition = 0;
    }

    /// <param name="screen">the screen that the button opens, or null</param>
    void ShowAction(string term, string? screen, bool isReady = true)
    {
        m_ActionButton.Style = isReady ? ButtonStyle.Go : ButtonStyle.Asleep;
        m_ActionButtonText.Text = Localization.Get(term);
        m_ActionButton.SetActive(screen is null || Navigator.Current.CanOpen(screen));
    }
}
