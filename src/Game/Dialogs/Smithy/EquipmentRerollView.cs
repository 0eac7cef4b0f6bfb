/*
 * Lets the player pick an attribute and a price, previews the range of each possible result, and
 * carries out the reroll. ShowView sets the item and hands each price button a callback; a press
 * on one, or a change in the dropdown, stores the choice and recalculates the preview. The reroll
 * button asks for confirmation, then passes item, attribute and price to Smithy, whose callback
 * opens the result dialog. The price buttons keep their own amounts up to date through events.
 */
namespace Tyrmoria.Game;

/// <summary>Rerolls one attribute of an item: the player chooses the attribute and the price, and sees the possible results.</summary>
public sealed partial class EquipmentRerollView : EquipmentModifyingView
{
    [FromLayout] PlayerItemCell m_TargetItemCell = null!;
    [FromLayout] Label m_TargetItemName = null!;
    [FromLayout] Label m_TargetItemType = null!;
    [FromLayout] AttributesView m_TargetCellAttributes = null!;
    [FromLayout] DropDown m_ChosenAttributeDropdown = null!;
    [FromLayout] RerollResourceItem[] m_RerollResourceItems = null!;
    [FromLayout] AttributeLine[] m_RerollPossibleResultLines = null!;

    EquipmentPlayerItem m_TargetItem = null!;
    /// <summary>
    /// Outlives a change of item, so the next item starts with the same price, until Forget clears
    /// it.
    /// </summary>
    EquipmentRerollData? m_ChosenRerollResourceData;
    int m_ChosenAttributeIndex;

    protected override void OnCreated() => m_ChosenAttributeDropdown.Changed.Add(() =>
    {
        m_ChosenAttributeIndex = m_ChosenAttributeDropdown.Value;
        UpdatePossibleResult();
    });

    public override void ShowView(EquipmentPlayerItem item)
    {
        (m_TargetItem, m_ChosenAttributeIndex) = (item, 0);
        EquipmentRerollData[] steps = EquipmentRerollConfig.Instance.m_EquipmentRerollDatas;
        m_RerollResourceItems.Show(steps, (place, step) => place.SetupItem(step, SetRerollResourceData));
        // The item and the index must be set by now, because this call already fills the preview
        // from them. Without any steps the choice stays null, and the reroll button then only
        // shows a notice.
        SetRerollResourceData(m_ChosenRerollResourceData ?? steps.FirstOrDefault());
        UpdateView();
    }

    public override void Forget() => m_ChosenRerollResourceData = null;

    void SetRerollResourceData(EquipmentRerollData? step)
    {
        m_ChosenRerollResourceData = step;
        foreach (RerollResourceItem item in m_RerollResourceItems) item.UpdateSelection(step);
        UpdatePossibleResult();
    }

    [Listens(typeof(EquipmentPlayerItem), nameof(EquipmentPlayerItem.OnItemStateChanged))]
    void OnRerollItemStateChanged(EquipmentPlayerItem item)
    {
        // Other items raise this event too, hence the comparison of ids. The index is left alone,
        // so the same position stays chosen after a reroll.
        if (item.m_Id == m_TargetItem?.m_Id) UpdateView();
    }

    void UpdateView()
    {
        m_TargetItemCell.SetupEquipmentCell(m_TargetItem, needShowHero: true);
        m_TargetItemName.Text = Localization.Get(m_TargetItem.m_Data!.Name ?? "");
        m_TargetItemType.Text = Localization.Get(m_TargetItem.GetItemTypeString());
        m_TargetItemType.Tone = ItemTones.Of(m_TargetItem.m_Data.Quality);
        m_TargetCellAttributes.SetItemAttributes(m_TargetItem, null);
        m_ChosenAttributeDropdown.SetOptions(m_TargetItem.Attributes
            .Select(static attribute => Localization.Get(UIHelper.GetAttributeLocaleKey(attribute.Type))));
        // Comes after SetOptions, because the index refers to the new list of attributes.
        m_ChosenAttributeDropdown.Value = m_ChosenAttributeIndex;
        UpdatePossibleResult();
    }

    void UpdatePossibleResult()
    {
        // Both the number of lines filled and the index of the next free one. Without a price or
        // possible types it stays 0, and the last loop hides all lines.
        int shown = 0;
        if (m_ChosenRerollResourceData is { } step && m_TargetItem.GetPossibleAttributeTypesAfterReroll(m_ChosenAttributeIndex) is { } types)
        {
            EquipmentAttribute chosen = m_TargetItem.Attributes[m_ChosenAttributeIndex];
            if (EquipmentAttributesDataStorage.Instance.GetById(chosen.EquipmentAttributeDataId) is { } template)
                foreach (AttributeType type in types)
                {
                    (float least, float most) = FormulaHelper.CalculateRerollRange(template, type, step, chosen.UpgradeLevel, m_TargetItem.IsMaxLevel());
                    if (most == 0 || shown == m_RerollPossibleResultLines.Length) continue;
                    m_RerollPossibleResultLines[shown].Object.SetActive(true);
                    m_RerollPossibleResultLines[shown++].Show(type, UIHelper.FormatAttributeRange(type, least, most));
                }
        }
        for (; shown < m_RerollPossibleResultLines.Length; shown++) m_RerollPossibleResultLines[shown].Object.SetActive(false);
    }

    void OnClickReroll()
    {
        if (m_ChosenRerollResourceData is not { } step)
        {
            UIManager.Instance?.ShowNotifyPopup(Localization.Get("choose_resource_for_reroll"));
            return;
        }
        // The callback gets the item and price the player was asked about, even if the fields have
        // changed by the time he confirms.
        EquipmentPlayerItem item = m_TargetItem;
        SpendCrystalsDialog.Ask(RerollResourceItem.CostOf(step), Localization.Get("reroll_result_title"), () => Reroll(item, step));
    }

    void Reroll(EquipmentPlayerItem item, EquipmentRerollData step)
    {
        // Waiting is held only if TryReroll returns true; ShowResult ends it.
        if (Smithy.TryReroll(item, m_ChosenAttributeIndex, step, ShowResult)) Waiting.Hold();
    }

    void ShowResult(Reroll reroll)
    {
        Waiting.End();
        SoundController.Instance?.PlaySound("Sounds/UI/sfx_enhance");
        UIManager.Instance?.GetDialog<EquipmentRerollResultDialog>()?.ShowRerollResult(reroll);
    }
}

/// <summary>One price of a new attribute, and what the player has of it. The dearer it is, the better the result can be.</summary>
public sealed partial class RerollResourceItem : Behaviour
{
    [FromLayout] Chip m_PriceChip = null!;
    [FromLayout] Label m_HeldText = null!;

    EquipmentRerollData? m_EquipmentRerollData;
    Action<EquipmentRerollData>? m_Chosen;
    Cost m_Cost;

    protected override void OnEnabled() => UpdateItemState();

    public static Cost CostOf(EquipmentRerollData step) => Cost.Of(step.Price.Money, step.Price.Amount);

    public void SetupItem(EquipmentRerollData step, Action<EquipmentRerollData> chosen)
    {
        (m_EquipmentRerollData, m_Chosen) = (step, chosen);
        // Must be set before UpdateItemState, which reads what is owned and whether it is
        // affordable from it.
        m_Cost = CostOf(step);
        (m_PriceChip.Icon, m_PriceChip.Text) = (m_Cost.Icon, UIHelper.FormatLongNumber(m_Cost.Amount));
        UpdateItemState();
    }

    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnGoldAmountChanged))]
    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnGemsAmountChanged))]
    [Listens(typeof(Inventory), nameof(Inventory.OnInventoryChanged))]
    void UpdateItemState()
    {
        // Owned is read anew on each event, so the cost itself needn't be rebuilt. A price that is
        // too high only turns the text red; it can still be chosen.
        m_HeldText.Text = Localization.Format("reroll_held", UIHelper.FormatLongNumber(m_Cost.Owned));
        m_HeldText.Tone = m_Cost.IsAffordable ? null : "red";
    }

    /// <summary>
    /// The null check matters for a button that isn't set up yet: its own data is null as well and
    /// would otherwise count as chosen.
    /// </summary>
    public void UpdateSelection(EquipmentRerollData? chosen) => m_PriceChip.Selected = chosen is not null && chosen == m_EquipmentRerollData;

    void OnClickItem() => m_Chosen?.Invoke(m_EquipmentRerollData!);
}
