namespace Tyrmoria.Game;

/// <summary>The smithy works on one item: it grows, or one of its attributes is drawn anew.</summary>
[ScreenName(ItemExploring.Smithy)]
public sealed class EquipmentEnhanceDialog : BaseDialog
{
    [FromLayout] DialogTab[] m_Tabs = null!;
    [FromLayout] EquipmentModifyingView[] m_Views = null!;
    [FromLayout] Button[] m_OtherItemButtons = null!;

    EquipmentPlayerItem? m_CurrentItem;
    int m_ActiveTabIndex = -1;

    protected internal override void Open(object? what) => ShowEnhance(what as EquipmentPlayerItem);

    public void ShowEnhance(EquipmentPlayerItem? itemForEnhance)
    {
        if (itemForEnhance is null) return;
        m_CurrentItem = itemForEnhance;
        m_ActiveTabIndex = -1;
        Show();
        foreach (Button button in m_OtherItemButtons) button.SetActive(SmithyItemsDialog.Items.Count > 1);
        OnClickTab(0);
    }

    public void OnClickTab(int index)
    {
        if (index == m_ActiveTabIndex || m_CurrentItem is not { } item) return;
        if (index == 1 && !item.CanReroll())
        {
            UIManager.Instance?.ShowNotifyPopup(Localization.Get("item_can_not_be_rerolled"));
            return;
        }
        m_ActiveTabIndex = index;
        for (int i = 0; i < m_Tabs.Length; i++)
        {
            m_Tabs[i].SetSelected(i == index);
            m_Views[i].Object.SetActive(i == index);
        }
        m_Views[index].ShowView(item);
    }

    protected internal override void OnReturn() => m_Views[m_ActiveTabIndex].Refresh();

    /// <summary>The same work on something else, if that can be done with it.</summary>
    void OnClickOtherItem() => UIManager.Instance?.GetDialog<SmithyItemsDialog>()?.Show(m_CurrentItem!, item =>
    {
        int tab = m_ActiveTabIndex;
        ShowEnhance(item);
        OnClickTab(tab);
    });

    void OnClickInfo() => UIManager.Instance?.GetDialog<GameHelperDialog>()?.Show(m_ActiveTabIndex == 1 ? GameHelperMechanic.SmithyReroll : GameHelperMechanic.SmithyEnhance);

    protected override void OnHide()
    {
        base.OnHide();
        m_ActiveTabIndex = -1;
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
