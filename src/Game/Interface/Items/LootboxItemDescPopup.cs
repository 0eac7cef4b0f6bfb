namespace Tyrmoria.Game;

/// <summary>The description of an item, beside the pressed cell. A scene has one such pop-up, see <see cref="UIManager.ItemPopup"/>.</summary>
public sealed class LootboxItemDescPopup : BehaviourOn<Popover>
{
    const int AboveDialog = 5;
    const string SoulsKind = "_only_souls_loot";

    [FromLayout] Widget m_MaterialDescription = null!;
    [FromLayout] Label m_Title = null!;
    [FromLayout] Label m_Subtitle = null!;
    [FromLayout] Label m_Description = null!;
    [FromLayout] Widget m_EquipmentDescription = null!;
    [FromLayout] Label m_EquipmentName = null!;
    [FromLayout] Label m_EquipmentType = null!;
    [FromLayout] AttributesView m_EquipmentAttributesView = null!;
    [FromLayout] EquipmentSetInfoView m_EquipmentSetInfoView = null!;

    public void Show(MaterialData materialData, Widget beside)
    {
        bool isSoul = materialData.MaterialType == MaterialType.Soul;
        ShowTexts(materialData.GetFullName(), isSoul ? "" : Localization.Get(materialData.GetLongTypeText()),
            Souls.Describe(materialData), materialData.Quality, beside);
    }

    /// <summary>Describes loot with random content.</summary>
    public void ShowRandomLootInfo(LootData data, Widget beside)
    {
        ItemQuality quality = data.GetLootLowestQuality();
        if (!data.IsMixed && data.GetSingleMaterialData() is { } material) Show(material, beside);
        else if (KindOf(data) is { } kind) ShowKind(kind, quality, beside);
        else ShowTexts(NameOf(data), "",
            UIHelper.List(data.GetChances().Select(static entry => $"{entry.Name} {LootBoxInfoItem.ShareOf(entry.Share)}")), quality, beside);
    }

    public static string NameOf(LootData data) => !data.IsMixed && data.GetSingleMaterialData() is { } material ? material.GetFullName()
        : Localization.Get(KindOf(data) is { } kind ? kind + "_title" : data.Name ?? "");

    /// <summary>The key of the texts for loot that is known only by its kind and quality, such as any rare weapon. Null for other loot.</summary>
    static string? KindOf(LootData data) => PrefixOf(data.GetLootLowestQuality()) is not { } prefix ? null : data.LootType switch
    {
        LootItemType.OnlySouls => prefix + SoulsKind,
        LootItemType.OnlyWeapons => prefix + "_only_weapon_loot",
        LootItemType.OnlyEquipment => prefix + "_only_equipment_loot",
        _ => null,
    };

    public static string AnyHero(ItemQuality quality) => Localization.Get($"hero_{quality.ToString().ToLowerInvariant()}");

    /// <param name="cards">the cards of the possible heroes</param>
    public void ShowHeroes(IEnumerable<MaterialData> cards, ItemQuality quality, Widget beside) => ShowTexts(AnyHero(quality), "",
        Localization.Format("hero_of_several", UIHelper.List(cards.Select(static card => Localization.Get(card.Name ?? "")))), quality, beside);

    public void ShowNote(string title, string text, Widget beside) => ShowTexts(title, "", text, ItemQuality.None, beside);

    public void ShowCurrencyInfo(bool isGold, Widget beside)
    {
        string term = isGold ? "gold" : "crystals";
        ShowTexts(Localization.Get(term), "", Localization.Get(term + "_desc"), ItemQuality.None, beside);
    }

    /// <summary>Describes an item that a player owns, with its attributes and its set.</summary>
    public void ShowEquipmentInfo(EquipmentPlayerItem item, Widget beside)
    {
        if (item.m_Data is not { } data) return;
        m_EquipmentName.Text = Localization.Get(data.Name ?? "");
        m_EquipmentType.Text = Localization.Get(data.GetItemTypeString());
        m_EquipmentType.Tone = ItemTones.Of(data.Quality);
        m_EquipmentAttributesView.SetItemAttributes(item, null);
        EquipmentSetData? set = item.IsOfSet() ? EquipmentSetsDataStorage.Instance.GetById(item.m_EquipmentSet) : null;
        m_EquipmentSetInfoView.Object.SetActive(set is not null);
        if (set is not null) m_EquipmentSetInfoView.SetBonusInfo(set);
        ActivatePopup(isMaterial: false, beside);
    }

    /// <summary>Describes a kind of item, not a particular one with attributes.</summary>
    public void ShowStockItemInfo(EquipmentData data, Widget beside) =>
        ShowTexts(Localization.Get(data.Name ?? ""), Localization.Get(data.GetItemTypeString()),
            Localization.Get(data.Description ?? ""), data.Quality, beside);

    public void Hide() => Home.Close();

    static string? PrefixOf(ItemQuality quality) => quality switch
    {
        ItemQuality.Common => "common",
        ItemQuality.Uncommon => "uncommon",
        ItemQuality.VeryUncommon => "very_uncommon",
        ItemQuality.Rare => "rare",
        ItemQuality.Epic => "epic",
        ItemQuality.Legendary => "legendary",
        _ => null,
    };

    void ShowKind(string term, ItemQuality quality, Widget beside) =>
        ShowTexts(Localization.Get(term + "_title"), "", Localization.Get(term + "_desc"), quality, beside);

    void ShowTexts(string title, string subtitle, string description, ItemQuality quality, Widget beside)
    {
        (m_Title.Text, m_Subtitle.Text, m_Description.Text) = (title, subtitle, description);
        m_Subtitle.Tone = ItemTones.Of(quality);
        m_Subtitle.SetActive(subtitle.Length > 0);
        m_Description.SetActive(description.Length > 0);
        ActivatePopup(isMaterial: true, beside);
    }

    void ActivatePopup(bool isMaterial, Widget beside)
    {
        m_MaterialDescription.SetActive(isMaterial);
        m_EquipmentDescription.SetActive(!isMaterial);
        if (UIManager.Instance?.GetTopDialog() is { } top) Home.SortingOrder = top.SortingOrder + AboveDialog;
        Home.Open(beside);
    }
}
