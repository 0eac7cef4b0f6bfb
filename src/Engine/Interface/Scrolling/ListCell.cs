namespace Tyrmoria.Engine;

/// <summary>A row of a recycling list. The same few rows show all the data in turn.</summary>
public abstract class ListCell : Behaviour
{
    /// <summary>Which entry of the data it shows; -1 while it shows none.</summary>
    public int DataIndex { get; internal set; } = -1;

    internal LayoutTemplate? Template;

    /// <summary>Called when the data of its entry has changed, while the row still shows the same entry.</summary>
    public virtual void RefreshCellView() { }
}

/// <summary>Tells a recycling list what there is to show.</summary>
public interface IListDelegate
{
    int GetNumberOfCells(RecyclingList list);

    /// <summary>Length along the direction in which the list scrolls.</summary>
    float GetCellViewSize(RecyclingList list, int dataIndex);

    /// <summary>Takes a row with <see cref="RecyclingList.Take{T}"/> and fills it with this entry.</summary>
    ListCell GetCellView(RecyclingList list, int dataIndex);
}
