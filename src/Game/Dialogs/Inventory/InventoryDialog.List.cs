namespace Tyrmoria.Game;

/// <summary>What the list shows, and which entry is chosen.</summary>
public sealed partial class InventoryDialog
{
    static readonly MaterialType[] s_NoSupplies = [MaterialType.Soul, MaterialType.Gem];

    void FillList()
    {
        InventoryFilter[] tabs = m_CurrentViewMode == ViewMode.Equipments ? m_EquipmentsTabs : m_MaterialsTabs;
        for (int i = 0; i < tabs.Length; i++)
        {
            List<IInventoryItem> items = m_CurrentViewMode == ViewMode.Equipments ? EquipmentOf((EquipmentsTabs)i) : MaterialsOf((MaterialsTabs)i);
            // The first tab has no number: it also shows what belongs to none of the others, so their sum would not match.
            tabs[i].Show(i == 0 ? null : items.Count, isSelected: i == m_CurrentTabIndex);
            if (i == m_CurrentTabIndex) m_ScrollData = items;
        }
        m_ScrollData.Sort(Inventory.CompareItems);
        m_Scroll.Delegate = this;
    }

    static List<IInventoryItem> EquipmentOf(EquipmentsTabs tab) =>
        Bag.GetEquipmentsSubset(tab == EquipmentsTabs.All ? EquipmentType.Unknown : (EquipmentType)(tab - 1));

    static List<IInventoryItem> MaterialsOf(MaterialsTabs tab) => tab switch
    {
        MaterialsTabs.Cons => Bag.GetMaterialsSubset(null, s_NoSupplies),
        MaterialsTabs.Souls => Bag.GetSouls(),
        _ => Bag.GetMaterials(),
    };

    [Listens(typeof(Inventory), nameof(Inventory.OnInventoryChanged))]
    void OnInventoryChanged() => FrameLoop.OncePerFrame(m_UpdateCurrentView);

    /// <summary>A higher window has more empty places.</summary>
    [Listens(typeof(Screen), nameof(Screen.Resized))]
    void OnResized() => OnInventoryChanged();

    /// <summary>An item was added, removed or changed. The selection follows its item; if that is gone, it stays at the same index.</summary>
    void UpdateCurrentView()
    {
        if (!IsShown()) return;
        UpdateMaterialsNotification();
        FillList();
        m_Scroll.ReloadInPlace();
        int index = m_CurrentItem is null ? -1 : m_ScrollData.IndexOf(m_CurrentItem);
        Choose(index < 0 ? m_CurrentItemIndex : index);
        int row = m_CurrentItemIndex / m_NumberOfItemsInRow;
        if (m_Scroll.CellAt(row) is null) m_Scroll.JumpTo(row, viewOffset: 0.5f, cellOffset: 0.5f);
    }

    void Choose(int index)
    {
        m_CurrentItemIndex = Math.Clamp(index, 0, Math.Max(0, m_ScrollData.Count - 1));
        m_CurrentItem = m_ScrollData.ElementAtOrDefault(m_CurrentItemIndex);
        m_Preview.UpdateInfo(m_CurrentItem);
        foreach (ListCell row in m_Scroll.Shown) Highlight(row);
    }

    [Listens(typeof(InventoryItemCell), nameof(InventoryItemCell.OnClickEvent))]
    void OnClickItemCell((IInventoryItem Item, int Index) cell) => Choose(cell.Index);

    void Highlight(ListCell row) => (row as InventoryRowCellView)?.UpdateCells(m_CurrentItem);

    /// <summary>Empty places show that there is room for more. They fill the window, so a nearly empty inventory has nothing to scroll.</summary>
    public int GetNumberOfCells(RecyclingList list)
    {
        list.LayoutNow();
        int whole = (int)((list.Size.Y + list.Gap) / (GetCellViewSize(list, 0) + list.Gap)),
            filled = (m_ScrollData.Count + m_NumberOfItemsInRow - 1) / m_NumberOfItemsInRow;
        return filled < whole ? whole : filled + EmptyRows;
    }

    public float GetCellViewSize(RecyclingList list, int dataIndex)
    {
        if (m_RowHeight > 0) return m_RowHeight;
        Widget sample = m_CellTemplate.Create();
        m_RowHeight = sample.Measure(list.RowWidth).Y;
        sample.DestroyNow();
        return m_RowHeight;
    }

    public ListCell GetCellView(RecyclingList list, int dataIndex)
    {
        InventoryRowCellView row = list.Take<InventoryRowCellView>(m_CellTemplate);
        for (int i = 0; i < m_NumberOfItemsInRow; i++)
        {
            int index = dataIndex * m_NumberOfItemsInRow + i;
            row.InitRow(m_ScrollData.ElementAtOrDefault(index), i, index);
        }
        Highlight(row);
        return row;
    }
}
