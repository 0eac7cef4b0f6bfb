namespace Tyrmoria.Game;

/// <summary>The smithy works on one item: it grows, or one of its attributes is drawn anew.</summary>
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

    /// <summary>The last of them may have been melted down, and one may have been bought.</summary>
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

    /// <summary>The same work on something else, if that can be done with it.</summary>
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

/// <summary>One of the things that the smithy can do.</summary>
public abstract class EquipmentModifyingView : Behaviour
{
    public abstract void ShowView(EquipmentPlayerItem item);

    /// <summary>There may be more to work with than before. What was chosen stays so.</summary>
    public virtual void Refresh() { }

    /// <summary>The smithy was closed. What was chosen there for one item holds for the next ones only until then.</summary>
    public virtual void Forget() { }

    private protected DialogWait Waiting => Object.GetInParents<EquipmentEnhanceDialog>()!.Waiting;
}
