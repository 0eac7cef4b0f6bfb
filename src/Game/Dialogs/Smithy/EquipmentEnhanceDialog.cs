namespace Tyrmoria.Game;

/// <summary>The smithy, where the player enhances an item or rerolls one of its attributes.</summary>
[ScreenName(ItemExploring.Smithy)]
public sealed class EquipmentEnhanceDialog : BaseDialog
{
    [FromLayout] DialogTab[] m_Tabs = null!;
    [FromLayout] EquipmentModifyingView[] m_Views = null!;
    [FromLayout] Button[] m_OtherItemButtons = null!;

    EquipmentPlayerItem? m_CurrentItem;

    TabViews Tabs => field ??= new(m_Tabs, m_Views, OnClickTab);

    protected internal override void Open(object? what) => ShowEnhance(what as EquipmentPlayerItem);

    public void ShowEnhance(EquipmentPlayerItem? itemForEnhance)
    {
        if (itemForEnhance is null) return;
        m_CurrentItem = itemForEnhance;
        Tabs.Select(-1);
        Show();
        ShowIfThereAreOthers();
        OnClickTab(0);
    }

    /// <summary>Shows the buttons for another item only if there is one: items may have been used up or bought meanwhile.</summary>
    void ShowIfThereAreOthers()
    {
        foreach (Button button in m_OtherItemButtons) button.SetActive(SmithyItemsDialog.Items.Count > 1);
    }

    public void OnClickTab(int index)
    {
        if (index == Tabs.Selected || m_CurrentItem is not { } item) return;
        if (index == 1 && !item.CanReroll())
        {
            UIManager.Instance?.ShowNotifyPopup(Localization.Get("item_can_not_be_rerolled"));
            return;
        }
        Tabs.Select(index);
        m_Views[index].ShowView(item);
    }

    protected internal override void Renew()
    {
        ShowIfThereAreOthers();
        if (Tabs.Selected >= 0) m_Views[Tabs.Selected].Refresh();
    }

    /// <summary>Lets the player choose another item and keeps the tab, if it can be used for that item.</summary>
    void OnClickOtherItem() => UIManager.Instance?.GetDialog<SmithyItemsDialog>()?.Show(m_CurrentItem!, item =>
    {
        int tab = Tabs.Selected;
        ShowEnhance(item);
        OnClickTab(tab);
    });

    void OnClickInfo() =>
        UIManager.Instance?.GetDialog<GameHelperDialog>()?.Show(Tabs.Selected == 1 ? GameHelperMechanic.SmithyReroll : GameHelperMechanic.SmithyEnhance);

    protected override void OnHide()
    {
        base.OnHide();
        Tabs.Select(-1);
        foreach (EquipmentModifyingView view in m_Views) view.Forget();
    }
}

/// <summary>One tab of the smithy.</summary>
public abstract class EquipmentModifyingView : Behaviour
{
    public abstract void ShowView(EquipmentPlayerItem item);

    /// <summary>Updates the view, because the player may have got more materials. The selection is kept.</summary>
    public virtual void Refresh() { }

    /// <summary>Called when the smithy closes: what the player has chosen for one item is kept for the next ones only until then.</summary>
    public virtual void Forget() { }

    private protected DialogWait Waiting => Object.GetInParents<EquipmentEnhanceDialog>()!.Waiting;
}
