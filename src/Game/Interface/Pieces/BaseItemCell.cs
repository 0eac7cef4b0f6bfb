using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>One item anywhere in the game: its picture in the frame of its quality, and how many.</summary>
public sealed class BaseItemCell : Behaviour
{
    const float LeastLetters = 16, LetterShare = 0.2f;

    [FromLayout] Cell m_ItemBorder = null!;
    [FromLayout] Icon m_ItemIcon = null!;
    [FromLayout] Icon m_SoulIcon = null!;
    [FromLayout] Label m_MaterialAmountText = null!;
    [FromLayout] Widget m_Shadow = null!;

    public Cell Border => m_ItemBorder;

    /// <param name="withShadow">collected already</param>
    public void Show(ItemLook item, bool withShadow = false)
    {
        (m_ItemBorder.Rarity, m_ItemBorder.Studded) = item.Icon is null ? (0, false) : ResourcesHelper.GetItemBorder(item.Quality);
        m_ItemIcon.Drawing = item.Icon;
        m_SoulIcon.SetActive(item.IsSoul);
        m_MaterialAmountText.Text = item.Amount;
        m_MaterialAmountText.FontSize = MathF.Max(LeastLetters, m_ItemBorder.Measure().X * LetterShare);
        m_Shadow.SetActive(withShadow);
    }
}
