namespace Tyrmoria.Game;

/// <summary>The item to enhance, and everything that can be used up for it. The view shows at once which level the selected things lead to.</summary>
public sealed partial class EquipmentEnhanceView : EquipmentModifyingView
{
    const int ItemsInRow = 5;

    [FromLayout] PlayerItemCell m_TargetItemCell = null!;
    [FromLayout] Label m_TargetItemName = null!;
    [FromLayout] Label m_TargetItemType = null!;
    [FromLayout] Label m_TargetItemLevelText = null!;
    [FromLayout] CustomProgress m_TargetItemLevelProgress = null!;
    [FromLayout] AttributesView m_TargetItemAttributesView = null!;
    [FromLayout] AttributeLine m_PowerLine = null!;
    [FromLayout] Widget m_LastSelected = null!;
    [FromLayout] PlayerItemCell m_LastSelectedItemCell = null!;
    [FromLayout] Label m_LastSelectedItemName = null!;
    [FromLayout] Label m_LastSelectedItemType = null!;
    [FromLayout] EmptyNote m_EmptyText = null!;
    [FromLayout] RecyclingList m_Scroller = null!;
    [FromLayout] PriceButton m_ActionButton = null!;
    [FromLayout] Label m_Hint = null!;

    List<IInventoryItem> m_ScrollData = [];

    public EquipmentPlayerItem? TargetItem { get; private set; }

    /// <summary>In the order in which they were chosen.</summary>
    public OrderedDictionary<IInventoryItem, int> SelectedItems { get; } = [];

    static GlobalData Rules => GameData.Instance.Global;

    public override void ShowView(EquipmentPlayerItem item)
    {
        TargetItem = item;
        ResetView();
    }

    void ResetView()
    {
        SelectedItems.Clear();
        Refresh();
        m_Scroller.ScrollPosition = 0;
    }

    public override void Refresh()
    {
        EquipmentPlayerItem item = TargetItem!;
        m_TargetItemCell.SetupEquipmentCell(item, needShowHero: true);
        m_TargetItemName.Text = Localization.Get(item.m_Data!.Name ?? "");
        m_TargetItemType.Text = Localization.Get(item.GetItemTypeString());
        m_TargetItemType.Tone = ItemTones.Of(item.m_Data.Quality);
        m_ScrollData = [.. PlayerProfile.Instance.Inventory.GetMaterialsSubset([MaterialType.Dust], null).Where(static dust => dust.GetEnhanceExpValue() > 0),
            .. PlayerProfile.Instance.Inventory.GetEquipmentItems(sort: false, includeEquipped: false).Where(one => one.m_Id != TargetItem!.m_Id)];
        m_ScrollData.Sort(EnhanceResourcesSort);
        ForgetWhatIsGone();
        m_EmptyText.SetActive(m_ScrollData.Count == 0);
        m_Scroller.StayFor(() =>
            m_Scroller.ShowGrid<EnhanceScrollItem, IInventoryItem>(m_ScrollData, (cell, resource) => cell.SetItem(resource, this), ItemsInRow));
        UpdateBonusExpInfo();
    }

    /// <summary>
    /// Removes from the selection what the player doesn't have any more: it may have been put on or spent in other dialogs, on the way to more gold.
    /// </summary>
    void ForgetWhatIsGone()
    {
        foreach ((IInventoryItem resource, int count) in SelectedItems.ToArray())
            if (m_ScrollData.Contains(resource)) SelectedItems[resource] = Math.Min(count, Held(resource));
            else SelectedItems.Remove(resource);
    }

    static int Held(IInventoryItem resource) => resource is MaterialPlayerItem stack ? stack.Amount : 1;

    /// <summary>Dust first, the weakest before the others, then items from the best quality down.</summary>
    internal static int EnhanceResourcesSort(IInventoryItem x, IInventoryItem y)
    {
        int order = y.GetItemType().CompareTo(x.GetItemType());
        if (order == 0 && (x, y) is (EquipmentPlayerItem a, EquipmentPlayerItem b))
        {
            order = b.m_Data!.Quality.CompareTo(a.m_Data!.Quality);
            if (order == 0) order = b.m_Data.GetTypeSortOrder().CompareTo(a.m_Data.GetTypeSortOrder());
        }
        if (order == 0) order = x.GetEnhanceExpValue().CompareTo(y.GetEnhanceExpValue());
        return order != 0 ? order : Inventory.CompareItems(x, y);
    }

    public int GetCurrentEnhanceCost() => Smithy.GetEnhancePrice(SelectedItems);

    /// <summary>Selects an item, or deselects it again. Of a material, one more piece is selected.</summary>
    public void Choose(IInventoryItem resource)
    {
        if (resource is EquipmentPlayerItem && SelectedItems.Remove(resource))
        {
            UpdateBonusExpInfo();
            return;
        }
        bool isEnough = Smithy.GetExp(SelectedItems) >= TargetItem!.GetTotalExpRequiredForMaxLevel();
        if (isEnough || !PlayerProfile.Instance.EnoughGold(GetCurrentEnhanceCost()) || !TryAdd(resource)) return;
        UpdateBonusExpInfo();
    }

    public void RemoveOne(IInventoryItem resource)
    {
        if (!SelectedItems.TryGetValue(resource, out int count)) return;
        if (count > 1) SelectedItems[resource] = count - 1;
        else SelectedItems.Remove(resource);
        UpdateBonusExpInfo();
    }

    bool TryAdd(IInventoryItem resource)
    {
        int count = SelectedItems.GetValueOrDefault(resource);
        if (count >= Held(resource)) return false;
        SelectedItems[resource] = count + 1;
        return true;
    }

    /// <summary>
    /// Suggests as much as the next level needs: dust first, then items from the lowest quality up, and last the dust
    /// for the running event, of which enough for one dish is kept. Legendary items and those that a hero of the squad
    /// should put on are never suggested. Otherwise a valuable item could be used up for a single level of another one.
    /// </summary>
    /// <param name="missing">the experience that is still missing for the next level with everything that is suggested</param>
    OrderedDictionary<IInventoryItem, int> Suggest(out long missing)
    {
        OrderedDictionary<IInventoryItem, int> chosen = [];
        missing = TargetItem!.GetTotalExpRequiredForLevelCalculated(TargetItem.Level) - TargetItem.CurrentExp;
        foreach (IInventoryItem resource in m_ScrollData.OrderBy(static one => KeptForPot(one) > 0)
            .ThenByDescending(static one => one.GetItemType())
            .ThenBy(static one => (one as EquipmentPlayerItem)?.m_Data!.Quality).ThenBy(static one => one.GetEnhanceExpValue()))
        {
            if (missing <= 0) break;
            if (resource is EquipmentPlayerItem item && (item.m_Data!.Quality >= ItemQuality.Legendary || HeroOutfit.IsWanted(item))) continue;
            long each = Math.Max(1, resource.GetEnhanceExpValue());
            int count = (int)Math.Min((missing + each - 1) / each, Held(resource) - KeptForPot(resource));
            if (count <= 0) continue;
            chosen[resource] = count;
            missing -= each * count;
        }
        return chosen;
    }

    void OnClickAuto()
    {
        foreach ((IInventoryItem resource, int count) in Suggest(out _)) SelectedItems[resource] = count;
        if (SelectedItems.Count == 0) Navigator.Tell("smithy_nothing_to_spare");
        UpdateBonusExpInfo();
    }

    static int KeptForPot(IInventoryItem resource) => resource is MaterialPlayerItem dust ? Smithy.KeptForPot(dust.m_Data.Id) : 0;

    void OnEchanceButton()
    {
        if (TargetItem is not { } item || !item.CanEnhance()) return;
        if (SelectedItems.Count == 0)
        {
            OnClickAuto();
            return;
        }
        EquipmentPlayerItem[] items = [.. SelectedItems.Keys.OfType<EquipmentPlayerItem>()], precious = [.. items.Where(static one => one.IsPrecious())];
        if (precious.Length == 0 || !PlayerProfile.Instance.EnoughGold(GetCurrentEnhanceCost()))
        {
            Enhance(item);
            return;
        }
        ConfirmActionDialog? dialog = UIManager.Instance?.GetDialog<ConfirmActionDialog>();
        dialog?.ShowLoss(precious, () =>
        {
            dialog.Hide();
            Enhance(item);
        });
        // Also tells how many other items are used up: otherwise the precious one would seem to be the only one.
        if (items.Length > precious.Length) dialog?.Warn(Localization.Format("confirm_use_up_others", items.Length - precious.Length));
    }

    void Enhance(EquipmentPlayerItem item)
    {
        if (Smithy.TryEnhance(item, SelectedItems, before => ShowResult(item, before))) Waiting.Hold();
    }

    void ShowResult(EquipmentPlayerItem item, EquipmentPlayerItem before)
    {
        Waiting.End();
        FirstHelp.Know(GameHelperMechanic.SmithyEnhance);
        SoundController.Instance?.PlaySound("Sounds/UI/sfx_enhance");
        UIManager.Instance?.GetDialog<EquipmentExploreDialog>()?.ShowEnhanceResult(before, item, Smithy.GetExp(SelectedItems));
        ResetView();
    }

    /// <summary>
    /// Closes the result when the player presses where the button below it is, and the same press goes on to that button. The result is read at a glance.
    /// </summary>
    [Listens(typeof(Pointers), nameof(Pointers.PressBegan))]
    void GoOnThroughResult(SceneObject? hit)
    {
        if (hit is DialogBackShadow && UIManager.Instance?.GetTopDialog() is EquipmentExploreDialog result && !TutorialManager.Instance.IsActive()
            && Interface.ToUnits(InputState.PointerPosition) is var at && ((Widget)m_ActionButton.Object).WorldBox.Contains(at.X, at.Y)) result.Hide();
    }

    void UpdateBonusExpInfo()
    {
        ShowLevel(Smithy.GetExp(SelectedItems));
        bool isChosen = SelectedItems.Count > 0;
        m_ActionButton.Text = Localization.Get(isChosen ? "btn_enhance" : "smithy_auto");
        if (isChosen) m_ActionButton.Show(Cost.Gold(GetCurrentEnhanceCost()));
        else m_ActionButton.ShowNoPrice();
        // Warns before the press if everything that is suggested doesn't make a level: otherwise the player would give items away in vain.
        bool isInVain = !isChosen && TargetItem!.CanEnhance() && Suggest(out long missing).Count > 0 && missing > 0;
        m_Hint.Text = Localization.Get(!TargetItem!.CanEnhance() ? "smithy_best" : isInVain ? "smithy_no_level" : "smithy_enhance_hint");
        m_ActionButton.Interactable = TargetItem!.CanEnhance() && m_ScrollData.Count > 0;
        ShowLastSelected(SelectedItems.Keys.OfType<EquipmentPlayerItem>().LastOrDefault());
        foreach (ListCell row in m_Scroller.Shown)
            foreach (SceneObject cell in row.Object.Children) cell.Get<EnhanceScrollItem>()?.UpdateSelection();
    }

    /// <summary>The level as a text. An item without a level counts as not enhanced yet.</summary>
    internal static string TellLevel(int level) => level > 0 ? Localization.Format("unit_info_lv", level) : Localization.Get("smithy_not_enhanced");

    void ShowLevel(long bonusExp)
    {
        EquipmentPlayerItem item = TargetItem!;
        (int level, int exp) = FormulaHelper.CalculateEnhanceResult(item.m_Data!, item.Level, item.CurrentExp, bonusExp, Rules);
        EquipmentPlayerItem grown = level == item.Level ? item : item.GrownTo(level);
        m_TargetItemAttributesView.SetItemAttributes(grown, level == item.Level ? null : item);
        // Attributes always grow. The hero's power tells whether that helps him, before the player pays.
        UnitInfo? hero = HeroOutfit.FindJudge(grown);
        m_PowerLine.Object.SetActive(hero is not null);
        if (hero is not null) m_PowerLine.ShowPower(hero, grown, hero.GetPower(), grown.IsEquipped() ? null : "smithy_power_best");
        if (level >= Rules.MaxEnhanceLevel)
        {
            m_TargetItemLevelText.Text = Localization.Get("ab_max_level");
            m_TargetItemLevelProgress.SetMaxState(showText: false);
            return;
        }
        // As with the attributes below: the new level, and the difference to the present one.
        string then = TellLevel(level);
        m_TargetItemLevelText.Text = level == item.Level ? then : UIHelper.SetTextColor($"{then} (+{level - item.Level})", TextColors.Green);
        m_TargetItemLevelProgress.SetProgress(exp, item.GetTotalExpRequiredForLevelCalculated(level), showText: true);
    }

    void ShowLastSelected(EquipmentPlayerItem? item)
    {
        m_LastSelected.SetActive(item is not null);
        if (item?.m_Data is not { } data) return;
        m_LastSelectedItemCell.SetupEquipmentCell(item, needShowHero: false);
        m_LastSelectedItemName.Text = Localization.Get(data.Name ?? "");
        m_LastSelectedItemType.Text = Localization.Get(item.GetItemTypeString());
    }
}
