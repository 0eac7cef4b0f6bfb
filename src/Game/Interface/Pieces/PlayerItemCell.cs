using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>An item of the player's own: with its enhance level, the hero who wears it and its set.</summary>
public sealed class PlayerItemCell : Behaviour
{
    [FromLayout] BaseItemCell m_ItemCell = null!;
    [FromLayout] Widget m_LevelRing = null!;
    [FromLayout] Label m_LevelText = null!;
    [FromLayout] Portrait m_HeroPortrait = null!;
    [FromLayout] Icon m_SetIcon = null!;

    public BaseItemCell ItemCell => m_ItemCell;

    public void SetupEquipmentCell(ItemLook? item, bool needShowHero)
    {
        m_ItemCell.Show(item ?? ItemLook.Empty);
        m_LevelRing.SetActive(item is { Level: > 0 });
        m_LevelText.Text = $"+{item?.Level}";
        m_HeroPortrait.SetActive(needShowHero && item?.Wearer is not null);
        m_HeroPortrait.Figure = item?.Wearer;
        m_SetIcon.SetActive(item?.SetIcon is not null);
        m_SetIcon.Drawing = item?.SetIcon;
    }
}
