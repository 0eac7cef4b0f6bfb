namespace Tyrmoria.Game;

/// <summary>An item of the player's own: with its enhance level, the hero who wears it and its set.</summary>
public sealed class PlayerItemCell : BehaviourOn<Widget>
{
    [FromLayout] BaseItemCell m_ItemCell = null!;
    [FromLayout] Widget m_LevelRing = null!;
    [FromLayout] Label m_LevelText = null!;
    [FromLayout] Portrait m_HeroPortrait = null!;
    [FromLayout] Icon m_SetIcon = null!;
    [FromLayout] bool m_Tells;

    public BaseItemCell ItemCell => m_ItemCell;

    protected override void OnCreated()
    {
        if (m_Tells) Home.Click.Add(m_ItemCell.Tell);
    }

    /// <param name="item">null for an empty place</param>
    public void SetupEquipmentCell(EquipmentPlayerItem? item, bool needShowHero)
    {
        m_ItemCell.SetupItemContent(item?.m_Data?.Id, null, 0);
        if (item is not null) m_ItemCell.TellBy((popup, beside) => popup.ShowEquipmentInfo(item, beside));
        UnitData? wearer = needShowHero && item is { } worn && worn.IsEquipped() ? PlayerProfile.Instance.GetHero(worn.HeroOwner)?.GetData() : null;
        SetMarks(item?.Level ?? 0, wearer, item is not null && item.IsOfSet() ? EquipmentSetsDataStorage.Instance.GetById(item.m_EquipmentSet) : null);
    }

    public void SetupMaterialCell(MaterialPlayerItem? item)
    {
        m_ItemCell.SetupItemContent(null, item?.m_Data.Id, item?.Amount ?? 0);
        SetMarks(0, null, null);
    }

    public void SetupLootboxContentItem(LootboxContentItemInfo contentItem)
    {
        SetMarks(0, null, null);
        switch (contentItem.m_Type)
        {
            case LootboxContentItemInfo.Type.Gold: m_ItemCell.SetupCurrencyContent(true, contentItem.Value); break;
            case LootboxContentItemInfo.Type.Crystals: m_ItemCell.SetupCurrencyContent(false, contentItem.Value); break;
            case LootboxContentItemInfo.Type.Equipment when contentItem.m_UserData is EquipmentPlayerItem item: SetupEquipmentCell(item, false); break;
            case LootboxContentItemInfo.Type.Equipment: m_ItemCell.SetupItemContent(contentItem.m_Id, null, 0); break;
            case LootboxContentItemInfo.Type.Lootbox: m_ItemCell.SetupLootbox(LootboxesDataStorage.Instance.GetById(contentItem.m_Id)); break;
            default: m_ItemCell.SetupItemContent(null, contentItem.m_Id, contentItem.Value); break;
        }
    }

    void SetMarks(int level, UnitData? wearer, EquipmentSetData? set)
    {
        m_LevelRing.SetActive(level > 0);
        m_LevelText.Text = $"+{level}";
        m_HeroPortrait.SetActive(wearer is not null);
        m_HeroPortrait.Figure = wearer?.TemplateName;
        m_HeroPortrait.Rarity = wearer is null ? 1 : ResourcesHelper.GetUnitFrame(wearer.Rarity);
        m_SetIcon.SetActive(set is not null);
        m_SetIcon.Drawing = ResourcesHelper.GetSprite(set?.GetIconPath());
    }
}
