namespace Tyrmoria.Game;

/// <summary>One item, or the worn one beside another that could take its place.</summary>
[ScreenName(ItemExploring.Screen)]
public sealed class EquipmentExploreDialog : BaseDialog
{
    const float TwoItemsViewWidth = 960, SingleItemViewWidth = 520, GrowthSeconds = 1;

    [FromLayout] Label m_Title = null!;
    [FromLayout] ExploredItemView m_EquippedItemView = null!;
    [FromLayout] ExploredItemView m_NewItemView = null!;
    [FromLayout] Widget m_Growth = null!;
    [FromLayout] Label m_GrowthLevel = null!;
    [FromLayout] Label m_GrowthGained = null!;
    [FromLayout] CustomProgress m_GrowthBar = null!;

    protected override void InitDialog()
    {
        base.InitDialog();
        (m_EquippedItemView.IsWorn, m_NewItemView.IsWorn) = (true, false);
    }

    protected internal override void Open(object? what)
    {
        if (what is ItemExploring.Choice choice) Show(choice.Worn, choice.Found, false, choice.Hero);
    }

    /// <param name="needHideButtons">whether the item belongs to another player</param>
    /// <param name="dressed">the hero who could wear the new item</param>
    public void Show(EquipmentPlayerItem? equippedItem, EquipmentPlayerItem? newItem, bool needHideButtons, UnitInfo? dressed = null)
    {
        if ((newItem ?? equippedItem) is not { } item) return;
        Show(equippedItem is not null && newItem is not null ? TwoItemsViewWidth : SingleItemViewWidth, HeroEquipmentView.TitleOf(item.m_Data!.Type));
        m_EquippedItemView.SetupItemView(equippedItem, null, needHideButtons, newItem is null ? null : "equipment_worn");
        m_NewItemView.SetupItemView(newItem, null, needHideButtons, equippedItem is null ? null : "equipment_this_one", dressed);
    }

    /// <summary>Shows the result of enhancing an item. Often it has no new level yet, so the gained experience is shown as well.</summary>
    /// <param name="gained">experience</param>
    public void ShowEnhanceResult(EquipmentPlayerItem item, EquipmentPlayerItem enhancedItem, long gained)
    {
        Show(SingleItemViewWidth, "btn_enhance");
        m_EquippedItemView.SetupItemView(null, null, true);
        m_NewItemView.SetupItemView(enhancedItem, item, true);
        ShowGrowth(item, enhancedItem, gained);
    }

    void ShowGrowth(EquipmentPlayerItem before, EquipmentPlayerItem item, long gained)
    {
        int levels = item.Level - before.Level;
        m_Growth.SetActive(true);
        m_GrowthLevel.Text = EquipmentEnhanceView.TellLevel(item.Level) + (levels > 0 ? $" (+{levels})" : "");
        m_GrowthGained.Text = Localization.Format("smithy_gained", UIHelper.FormatLongNumber(gained));
        if (!item.CanEnhance())
        {
            m_GrowthBar.SetMaxState(showText: true);
            return;
        }
        int needed = item.GetTotalExpRequiredForLevelCalculated(item.Level);
        // Sets the numbers that are shown when the bar has stopped moving.
        m_GrowthBar.SetProgress(item.CurrentExp, needed, showText: true);
        m_GrowthBar.SetProgressAnimated(levels > 0 ? 0 : before.CurrentExp, item.CurrentExp,
            needed, GrowthSeconds, CustomProgress.TextViewModeAnimated.ShowOnEnd);
    }

    void Show(float width, string title)
    {
        Show();
        ((SheetFrame)Home).SheetWidth = width;
        m_Growth.SetActive(false);
        m_Title.Text = Localization.Get(title);
    }
}
