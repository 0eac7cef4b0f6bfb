using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>The items that fit one place of the hero, three in a row.</summary>
public sealed class HeroEquipmentView : Behaviour, IListDelegate
{
    const int ItemsInRow = 3;

    [FromLayout] EmptyNote m_EmptyText = null!;
    [FromLayout] RecyclingList m_Scroller = null!;
    [FromLayout] LayoutTemplate m_ScrollItemTemplate = null!;

    readonly List<EquipmentModel> m_ScrollData = [];
    EquipmentType m_ActiveEquipmentType = EquipmentType.Unknown;

    public static string TitleOf(EquipmentType type) => $"hero_equipment_{type.ToString().ToLowerInvariant()}_title";

    public void Show(EquipmentType type, HeroModel hero)
    {
        if (type == m_ActiveEquipmentType) return;
        m_ActiveEquipmentType = type;
        Object.SetActive(true);
        UpdateView(hero);
    }

    public void UpdateView(HeroModel hero)
    {
        m_ScrollData.Clear();
        m_ScrollData.AddRange(hero.Candidates.GetValueOrDefault(m_ActiveEquipmentType, []));
        m_EmptyText.SetActive(m_ScrollData.Count == 0);
        m_Scroller.Delegate = this;
        m_Scroller.Reload();
    }

    public void HideView()
    {
        m_ActiveEquipmentType = EquipmentType.Unknown;
        Object.SetActive(false);
    }

    int IListDelegate.GetNumberOfCells(RecyclingList list) => (m_ScrollData.Count + ItemsInRow - 1) / ItemsInRow;

    float IListDelegate.GetCellViewSize(RecyclingList list, int dataIndex) => m_ScrollItemTemplate.Size.Y;

    ListCell IListDelegate.GetCellView(RecyclingList list, int dataIndex)
    {
        ScrollEquipmentRaw row = list.Take<ScrollEquipmentRaw>(m_ScrollItemTemplate);
        for (int i = 0; i < ItemsInRow; i++) row.InitRow(m_ScrollData.ElementAtOrDefault(dataIndex * ItemsInRow + i), i);
        return row;
    }
}

public sealed class ScrollEquipmentRaw : ListCell
{
    [FromLayout] ScrollEquipmentItem[] m_Items = null!;

    public void InitRow(EquipmentModel? item, int index) => m_Items[index].UpdateInfo(item);
}

/// <summary>One item that the hero could wear.</summary>
public sealed class ScrollEquipmentItem : BehaviourOn<Widget>
{
    [FromLayout] PlayerItemCell m_ItemCell = null!;
    [FromLayout] Label m_NameText = null!;
    [FromLayout] Label m_ValueText = null!;
    [FromLayout] RedPoint m_EquipNotification = null!;

    /// <summary>A place past the end of the items keeps its room and shows nothing.</summary>
    public void UpdateInfo(EquipmentModel? item)
    {
        Home.Alpha = item is null ? 0 : 1;
        if (item is null) return;
        m_ItemCell.SetupEquipmentCell(item.Item, needShowHero: true);
        m_NameText.Text = item.Name;
        m_ValueText.Text = item.MainAttribute;
        if (item.Item.IsNew) m_EquipNotification.Show();
        else m_EquipNotification.Hide();
    }
}
