namespace Tyrmoria.Game;

/// <summary>All pictures that the player may wear: those received, and the heads of all heroes ever owned.</summary>
public sealed class AccountSelectAvatarDialog : BaseDialog, IListDelegate
{
    const int ItemsInRow = 5;

    [FromLayout] RecyclingList m_Scroller = null!;
    [FromLayout] LayoutTemplate m_ItemsRowTemplate = null!;

    readonly List<string> m_ScrollData = [];
    float m_RowHeight;

    protected override void InitDialog()
    {
        base.InitDialog();
        m_Scroller.Delegate = this;
        m_RowHeight = m_ItemsRowTemplate.Size.Y;
    }

    protected override void OnShow()
    {
        base.OnShow();
        m_ScrollData.Clear();
        m_ScrollData.AddRange(PlayerProfile.Instance.OpenedAvatars.Union(PlayerProfile.Instance.UnitsEverOpened));
        m_Scroller.Reload();
    }

    protected override void OnHide()
    {
        UINotificationsManager.Instance.ClearNewAvatarNotification();
        base.OnHide();
    }

    int IListDelegate.GetNumberOfCells(RecyclingList list) => (m_ScrollData.Count + ItemsInRow - 1) / ItemsInRow;
    float IListDelegate.GetCellViewSize(RecyclingList list, int dataIndex) => m_RowHeight;

    ListCell IListDelegate.GetCellView(RecyclingList list, int dataIndex)
    {
        AccountAvatarsRow row = list.Take<AccountAvatarsRow>(m_ItemsRowTemplate);
        for (int i = 0; i < ItemsInRow; i++) row.InitRowElement(i, m_ScrollData.ElementAtOrDefault(dataIndex * ItemsInRow + i));
        return row;
    }
}

public sealed class AccountAvatarsRow : ListCell
{
    [FromLayout] AccountAvatarItem[] m_AvatarItems = null!;

    public void InitRowElement(int elementIndex, string? avatarId) => m_AvatarItems.ElementAtOrDefault(elementIndex)?.InitItem(avatarId);
}
