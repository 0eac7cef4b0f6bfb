namespace Tyrmoria.Game;

/// <summary>One item, or the worn one beside another that could take its place.</summary>
[ScreenName(ItemExploring.Screen)]
public sealed class EquipmentExploreDialog : BaseDialog
{
    const float TwoItemsViewWidth = 960, SingleItemViewWidth = 520;

    [FromLayout] Label m_Title = null!;
    [FromLayout] ExploredItemView m_EquippedItemView = null!;
    [FromLayout] ExploredItemView m_NewItemView = null!;

    protected override void InitDialog()
    {
        base.InitDialog();
        (m_EquippedItemView.IsWorn, m_NewItemView.IsWorn) = (true, false);
    }

    protected internal override void Open(object? what)
    {
        if (what is (EquipmentPlayerItem worn, EquipmentPlayerItem found)) Show(worn, found, false);
        else if (what is ValueTuple<EquipmentPlayerItem?, EquipmentPlayerItem?> pair) Show(pair.Item1, pair.Item2, false);
    }

    /// <param name="needHideButtons">it belongs to somebody else</param>
    public void Show(EquipmentPlayerItem? equippedItem, EquipmentPlayerItem? newItem, bool needHideButtons)
    {
        if ((newItem ?? equippedItem) is not { } item) return;
        Show(equippedItem is not null && newItem is not null ? TwoItemsViewWidth : SingleItemViewWidth, HeroEquipmentView.TitleOf(item.m_Data!.Type));
        m_EquippedItemView.SetupItemView(equippedItem, null, needHideButtons, newItem is null ? null : "equipment_worn");
        m_NewItemView.SetupItemView(newItem, null, needHideButtons, equippedItem is null ? null : "equipment_this_one");
    }

    /// <summary>What the smithy has made of an item.</summary>
    public void ShowEnhanceResult(EquipmentPlayerItem item, EquipmentPlayerItem enhancedItem)
    {
        Show(SingleItemViewWidth, "btn_enhance");
        m_EquippedItemView.SetupItemView(null, null, true);
        m_NewItemView.SetupItemView(enhancedItem, item, true);
    }

    void Show(float width, string title)
    {
        Show();
        ((SheetFrame)Home).SheetWidth = width;
        m_Title.Text = Localization.Get(title);
    }
}
