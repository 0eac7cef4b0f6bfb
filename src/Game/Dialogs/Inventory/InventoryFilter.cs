using System.Globalization;

namespace Tyrmoria.Game;

/// <summary>A filter for one kind of items, with their number.</summary>
public sealed class InventoryFilter : BehaviourOn<Chip>
{
    [FromLayout] Label m_Count = null!;

    public void Show(int? count, bool isSelected)
    {
        Home.Selected = isSelected;
        m_Count.Style = Home.Caption.Style;
        m_Count.Text = count?.ToString(CultureInfo.InvariantCulture) ?? "";
    }
}
