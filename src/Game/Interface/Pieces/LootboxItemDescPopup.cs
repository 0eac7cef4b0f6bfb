using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>What an item is, beside the cell that was pressed.</summary>
public sealed class LootboxItemDescPopup : BehaviourOn<Popover>
{
    [FromLayout] Label m_Title = null!;
    [FromLayout] Label m_Subtitle = null!;
    [FromLayout] Label m_Description = null!;

    public void Show(ItemLook item, Widget beside)
    {
        m_Title.Text = item.Name;
        m_Subtitle.Text = item.Kind;
        m_Subtitle.SetActive(item.Kind.Length > 0);
        m_Description.Text = item.Description;
        Home.Open(beside);
    }

    public bool IsShown() => Home.IsOpen;
    public void Hide() => Home.Close();
}
