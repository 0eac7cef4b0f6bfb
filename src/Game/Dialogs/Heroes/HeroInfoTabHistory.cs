using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>Who the hero is.</summary>
public sealed class HeroInfoTabHistory : UnitInfoTabGroup
{
    [FromLayout] Label m_TitleText = null!;
    [FromLayout] Label m_DescriptionText = null!;
    [FromLayout] ScrollView m_ScrollRect = null!;

    public override void UpdateView(HeroModel hero)
    {
        m_TitleText.Text = hero.Title;
        m_DescriptionText.Text = hero.History;
        m_ScrollRect.ScrollPosition = 0;
    }
}
