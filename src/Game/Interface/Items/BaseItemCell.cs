using System.Globalization;

namespace Tyrmoria.Game;

/// <summary>
/// One item anywhere in the game: its picture in the frame of its quality, and the amount. Its tooltip is its name, and with <c>tells="yes"</c> a press opens
/// its description.
/// </summary>
public sealed partial class BaseItemCell : BehaviourOn<Widget>
{
    const float LeastLetters = 16, LetterShare = 0.2f;
    const float PersonScale = 0.88f, SmallScale = 0.8f;

    [FromLayout] Cell m_ItemBorder = null!;
    [FromLayout] Icon m_ItemIcon = null!;
    [FromLayout] Head m_HeroHead = null!;
    [FromLayout] Icon m_SoulIcon = null!;
    [FromLayout] Label m_MaterialAmountText = null!;
    [FromLayout] Widget m_Shadow = null!;
    [FromLayout] Icon m_Picked = null!;
    [FromLayout] Shine m_Fx = null!;
    [FromLayout] bool m_Tells;

    float m_Width;

    public Cell Border => m_ItemBorder;

    /// <summary>The tooltip with the item's name; null where the name is written beside the cell.</summary>
    public string? NameTip { get => Home.Tip; set => Home.Tip = value; }

    /// <summary>Darkens an item that is already collected or out of reach.</summary>
    public bool HasShadow { set => m_Shadow.SetActive(value); }

    /// <summary>Chosen for use: darkened, with a check mark.</summary>
    public bool IsPicked
    {
        set
        {
            m_Shadow.SetActive(value);
            m_Picked.SetActive(value);
        }
    }

    protected override void OnCreated()
    {
        // The cell has a tooltip even where nothing can be pressed.
        Home.Hit = true;
        if (m_Tells) Home.Click.Add(Tell);
    }

    /// <summary>Fits the size of the numbers to the width of the cell, which is known only after the layout.</summary>
    protected override void LateUpdate()
    {
        if (m_Width == m_ItemBorder.Size.X) return;
        m_Width = m_ItemBorder.Size.X;
        m_MaterialAmountText.FontSize = MathF.Max(LeastLetters, m_Width * LetterShare);
    }

    /// <summary>Shows the equipment if its id is given, otherwise the material. Without both the place is empty.</summary>
    public void SetupItemContent(string? equipmentId, string? materialId, int materialAmount, bool withShadow = false)
    {
        if (!string.IsNullOrEmpty(equipmentId)) SetupEquipment(EquipmentDataStorage.Instance.GetById(equipmentId));
        else SetupMaterial(MaterialsDataStorage.Instance.GetById(materialId), materialAmount);
        HasShadow = withShadow;
    }

    void SetupEquipment(EquipmentData? item)
    {
        Clear(item?.Quality);
        if (item is null) return;
        m_ItemIcon.Drawing = ResourcesHelper.GetSprite(item.GetIconPath());
        UpdateCellFx(item.Quality);
        Home.Tip = Localization.Get(item.Name ?? "");
        m_Tell = (popup, beside) => popup.ShowStockItemInfo(item, beside);
    }

    void SetupMaterial(MaterialData? material, int amount)
    {
        if (material?.MaterialType is MaterialType.Gold or MaterialType.Crystals)
        {
            SetupCurrencyContent(material.MaterialType == MaterialType.Gold, amount);
            return;
        }
        Clear(material?.Quality);
        if (material is null) return;
        Home.Tip = material.GetFullName();
        m_Tell = (popup, beside) => popup.Show(material, beside);
        MaterialType type = material.MaterialType;
        if (amount >= 1 && type != MaterialType.Unit) SetAmount(amount);
        if (type == MaterialType.SoulStone && material.Quality == ItemQuality.Legendary) UpdateCellFx(material.Quality);
        if (type == MaterialType.Dust && material.Quality is ItemQuality.BossT1 or ItemQuality.BossT2) UpdateCellFx(material.Quality);
        if (type is MaterialType.Soul or MaterialType.Unit && UnitsDataStorage.Instance.GetById(material.UnitId) is { } hero)
            m_HeroHead.Figure = hero.TemplateName;
        else m_ItemIcon.Drawing = ResourcesHelper.GetSprite(material.GetIconPath());
        m_ItemIcon.Scale = new(type == MaterialType.AwakeSoul ? PersonScale : type == MaterialType.Experience ? SmallScale : 1);
        if (type is MaterialType.Soul or MaterialType.AwakeSoul) MarkAsSoul(isAwake: type == MaterialType.AwakeSoul);
    }

    public void SetupCurrencyContent(bool isGold, int amount)
    {
        Clear(isGold ? ItemQuality.Common : ItemQuality.Uncommon);
        m_ItemIcon.Drawing = isGold ? "i_gold" : "i_crystals";
        if (amount >= 1) SetAmount(amount);
        Home.Tip = Localization.Get(isGold ? "gold" : "crystals");
        m_Tell = (popup, beside) => popup.ShowCurrencyInfo(isGold, beside);
    }

    /// <summary>Shows loot that isn't decided yet: "~3" souls, or any weapon.</summary>
    public void SetupLootContent(LootData lootData)
    {
        Clear(lootData.GetLootLowestQuality());
        if (lootData.LootType == LootItemType.SingleSoul && UnitsDataStorage.Instance.GetById(lootData.m_SingleMaterial?.UnitId) is { } hero)
            m_HeroHead.Figure = hero.TemplateName;
        else m_ItemIcon.Drawing = ResourcesHelper.GetSprite(lootData.GetLootIconPath()) ?? "i_gift";
        if (lootData.LootType is LootItemType.OnlySouls or LootItemType.SingleSoul) MarkAsSoul();
        else if (lootData is { LootType: LootItemType.SingleMaterial, IsMixed: true }) MarkAsMixture();
        if (lootData.LootType is LootItemType.OnlySouls or LootItemType.SingleMaterial or LootItemType.SingleSoul)
        {
            SetAmount(lootData.GetItemsCount());
            SetApproximatelyAmount();
        }
        Home.Tip = LootboxItemDescPopup.NameOf(lootData);
        m_Tell = (popup, beside) => popup.ShowRandomLootInfo(lootData, beside);
    }

    /// <summary>
    /// Shows what a chest may contain. A material is shown only if the loot can't contain anything else: the best item of a mixture may have a chance of one in
    /// a hundred.
    /// </summary>
    public void SetupDrop(LootboxItemData drop)
    {
        LootData? loot = LootsDataStorage.Instance.GetById(drop.m_Id);
        if (loot is null or { LootType: LootItemType.Unknown }) SetupPicture("i_help", ItemQuality.Common);
        else if (!loot.IsMixed && loot.m_SingleMaterial is { } material)
        {
            SetupItemContent(null, material.Id, loot.GetItemsCount());
            SetApproximatelyAmount();
        }
        else SetupLootContent(loot);
    }

    /// <summary>A chest that waits in the castle.</summary>
    public void SetupLootbox(LootboxData? lootbox)
    {
        Clear(lootbox?.LootboxSize switch { LootboxSize.Small => ItemQuality.Uncommon, LootboxSize.Medium => ItemQuality.Rare, _ => ItemQuality.Epic });
        m_ItemIcon.Drawing = ResourcesHelper.GetSprite(lootbox?.GetIconPath()) ?? "i_chest";
        string name = Localization.Get(lootbox?.Name ?? "");
        Home.Tip = name;
        m_Tell = (popup, beside) => popup.ShowNote(name, Localization.Get("lootbox_waits"), beside);
    }

    /// <summary>One of several heroes; it isn't decided yet which one.</summary>
    public void SetupSoulStoneLoot(IReadOnlyList<LootItemMaterialData> heroes)
    {
        MaterialData[] cards = [.. heroes.Select(static hero => MaterialsDataStorage.Instance.GetById(hero.m_MaterialId)).OfType<MaterialData>()];
        ItemQuality quality = cards.Length > 0 ? cards[0].Quality : ItemQuality.Common;
        Clear(quality);
        m_ItemIcon.Drawing = "i_friends";
        Home.Tip = LootboxItemDescPopup.AnyHero(quality);
        m_Tell = (popup, beside) => popup.ShowHeroes(cards, quality, beside);
    }

    void MarkAsSoul(bool isAwake = false)
    {
        m_SoulIcon.SetActive(true);
        m_SoulIcon.Drawing = ResourcesHelper.GetSprite(isAwake ? "Art/icon/Loot/soul_red" : "Art/icon/Loot/soul");
    }

    /// <summary>Marks that the picture stands for several things.</summary>
    void MarkAsMixture()
    {
        m_SoulIcon.SetActive(true);
        m_SoulIcon.Drawing = "i_help";
    }

    void SetAmount(int amount) =>
        m_MaterialAmountText.Text = UIHelper.FormatLongNumber(amount);

    /// <summary>"~" before the amount: about so many.</summary>
    public void SetApproximatelyAmount() => m_MaterialAmountText.Text = "~" + m_MaterialAmountText.Text;

    /// <summary>"12/36": what the player has of what is wanted, red while it isn't enough.</summary>
    public void SetWantedAmount(int owned, int wanted)
    {
        m_MaterialAmountText.Text = $"{UIHelper.FormatLongNumber(owned)}/{UIHelper.FormatLongNumber(wanted)}";
        m_MaterialAmountText.Tone = owned < wanted ? "rose" : null;
    }

    /// <summary>"12/36": how much of a stack was chosen.</summary>
    public void SetChosenAmount(int chosen, int owned) => m_MaterialAmountText.Text = $"{UIHelper.FormatLongNumber(chosen)}/{UIHelper.FormatLongNumber(owned)}";

    public void DisableCellFX() => m_Fx.SetActive(false);

    public void UpdateCellFx(ItemQuality quality)
    {
        string? tone = quality switch
        {
            ItemQuality.Legendary => "gold",
            ItemQuality.BossT1 => "epic",
            ItemQuality.BossT2 => "rose",
            _ => null,
        };
        m_Fx.SetActive(tone is not null);
        if (tone is not null) m_Fx.Tone = tone;
    }

    /// <param name="quality">null for an empty place</param>
    void Clear(ItemQuality? quality)
    {
        (m_ItemBorder.Rarity, m_ItemBorder.Studded) = quality is { } known ? ResourcesHelper.GetItemBorder(known) : (0, false);
        m_ItemIcon.Drawing = m_HeroHead.Figure = null;
        m_ItemIcon.Scale = new(1);
        m_MaterialAmountText.Text = "";
        m_MaterialAmountText.Tone = null;
        m_SoulIcon.SetActive(false);
        m_Picked.SetActive(false);
        m_Shadow.SetActive(false);
        DisableCellFX();
        Home.Tip = null;
        m_Tell = null;
    }
}
