using System.Globalization;

namespace Tyrmoria.Game;

/// <summary>One kind of things, and how many of them there are.</summary>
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
