using System.Globalization;

namespace Tyrmoria.Game;

/// <summary>The pieces that screens are put together from, with the sample player's things.</summary>
[ForBuilders]
public sealed class PiecesDialog : BaseDialog
{
    [FromLayout] DialogTab[] m_Tabs = null!;
    [FromLayout] Widget[] m_Views = null!;

    [FromLayout] PlayerItemCell[] m_Items = null!;
    [FromLayout] BaseItemCell[] m_Materials = null!;
    [FromLayout] BaseItemCell[] m_Loots = null!;
    [FromLayout] RewardsRow m_Rewards = null!;
    [FromLayout] PlayerPortrait[] m_Players = null!;
    [FromLayout] BaseUnitPortrait[] m_Heroes = null!;

    [FromLayout] PriceButton[] m_Prices = null!;
    [FromLayout] Countdown[] m_Countdowns = null!;
    [FromLayout] StarsRow[] m_Stars = null!;
    [FromLayout] AmountSlider m_Amount = null!;
    [FromLayout] Label m_Sum = null!;
    [FromLayout] PageDots m_Dots = null!;
    [FromLayout] PowerAgainstPower[] m_Powers = null!;
    [FromLayout] Button m_Held = null!;

    [FromLayout] RecyclingList m_List = null!;

    [FromLayout] LootboxAnimator m_Lootbox = null!;
    [FromLayout] LootboxCardView[] m_Cards = null!;

    int m_Times;

    TabViews Tabs => field ??= new(m_Tabs, m_Views, ShowTab);

    protected override void InitDialog()
    {
        base.InitDialog();
        m_Held.Hold.Add(() => m_Held.Text = (++m_Times).ToString(CultureInfo.InvariantCulture));
    }

    protected override void OnShow()
    {
        base.OnShow();
        ShowItems();
        ShowControls();
        m_List.ShowGrid<PiecesListItem, IInventoryItem>(PlayerProfile.Instance.Inventory.GetAllItems(), static (cell, item) => cell.Show(item), columns: 5);
        ShowChest();
        ShowTab(0);
    }

    public void ShowTab(int index) => Tabs.Select(index);

    void ShowItems()
    {
        List<EquipmentPlayerItem> items =
            [.. PlayerProfile.Instance.Inventory.GetEquipmentItems(sort: true, includeEquipped: true).DistinctBy(static item => item.m_Data)];
        for (int i = 0; i < m_Items.Length; i++) m_Items[i].SetupEquipmentCell(items.ElementAtOrDefault(i), needShowHero: true);

        MaterialData[] materials =
            [.. MaterialsDataStorage.Instance.Records.DistinctBy(static material => (material.MaterialType, material.Quality == ItemQuality.Legendary))];
        for (int i = 0; i < m_Materials.Length; i++) m_Materials[i].SetupItemContent(null, materials[i * 2].Id, 12 * (i + 1));
        m_Materials[4].SetWantedAmount(12, 36);
        m_Materials[5].IsPicked = true;

        LootData[] loots = [.. LootsDataStorage.Instance.Records.Where(static loot => loot.LootType != LootItemType.Unknown)
            .DistinctBy(static loot => (loot.LootType, loot.GetLootLowestQuality()))];
        for (int i = 0; i < m_Loots.Length; i++) m_Loots[i].SetupLootContent(loots[i]);

        m_Rewards.Show([new(LootboxContentItemInfo.Type.Gold, 800, null),
            new(LootboxContentItemInfo.Type.Material, 3, MaterialsDataStorage.Instance.UnitLevelingDust!.Id),
            new(LootboxContentItemInfo.Type.Crystals, 25, null)]);
        for (int i = 0; i < m_Players.Length; i++) m_Players[i].Show(i == 0 ? PlayerProfile.Instance.GetPlayerAvatarId() : "avatar_owl", 27 * (i + 1));
        for (int i = 0; i < m_Heroes.Length; i++) m_Heroes[i].Setup(PlayerProfile.Instance.GetArmyUnitsList(PlayerArmyType.Default).ElementAtOrDefault(i));
        m_Heroes[^1].SetupFeedUnitInfo(new FuseUnitsRuleRequirement(FeedType.SameRace, 3, 1), m_Heroes[0].UnitInfo);
    }

    void ShowControls()
    {
        m_Prices[0].Show(Cost.Gold(1240), Cost.Of(MaterialsDataStorage.Instance.UnitLevelingDust, 62));
        m_Prices[1].Show(Cost.Gems(2500));
        m_Prices[2].Show(Cost.Free);
        m_Countdowns[0].Show(ServerTime.UtcNow.AddHours(52));
        m_Countdowns[1].Show(ServerTime.UtcNow.AddSeconds(5000));
        for (int i = 0; i < m_Stars.Length; i++) m_Stars[i].UpdateStars(3 + 4 * i);
        m_Amount.Show(36, 240, amount => m_Sum.Text = UIHelper.FormatLongNumber(amount * 15), step: 12);
        m_Dots.Page = 2;
        for (int i = 0; i < m_Powers.Length; i++) m_Powers[i].Show(12400 - i * 900, 12000);
    }

    void ShowChest()
    {
        m_Lootbox.Show(LootboxesDataStorage.Instance.Records.First());
        m_Lootbox.SetOpened();
        m_Cards[0].SetGold(4800);
        m_Cards[1].SetMaterial(MaterialsDataStorage.Instance.Records
            .First(static material => material is { MaterialType: MaterialType.Soul, Quality: ItemQuality.Epic }), 12);
        m_Cards[2].SetEquipment(EquipmentDataStorage.Instance.Records.First(static item => item.Quality == ItemQuality.Legendary));
    }

    void OnClickChest() => m_Lootbox.SetUnboxing();

    void OnClickPay(PriceButton button) => button.TryPay();
}

/// <summary>One of the player's things in a list of several columns.</summary>
public sealed class PiecesListItem : Behaviour
{
    [FromLayout] PlayerItemCell m_Cell = null!;
    [FromLayout] Label m_Name = null!;

    public void Show(IInventoryItem item)
    {
        if (item is EquipmentPlayerItem equipment)
        {
            m_Cell.SetupEquipmentCell(equipment, needShowHero: true);
            m_Name.Text = Localization.Get(equipment.m_Data!.Name ?? "");
        }
        else if (item is MaterialPlayerItem material)
        {
            m_Cell.SetupMaterialCell(material);
            m_Name.Text = material.GetName();
        }
    }
}
