namespace Tyrmoria.Game;

/// <summary>The hero's story.</summary>
public sealed class HeroInfoTabHistory : UnitInfoTabGroup
{
    [FromLayout] PlacePainting m_Home = null!;
    [FromLayout] FigureView m_Hero = null!;
    [FromLayout] Label m_TitleText = null!;
    [FromLayout] Label m_DescriptionText = null!;
    [FromLayout] ScrollView m_ScrollRect = null!;

    public override void UpdateView(UnitInfo hero)
    {
        m_Home.Place = HomeOf(hero.GetData()?.Race);
        m_Hero.Shown = hero.GetData()?.TemplateName;
        m_TitleText.Text = Localization.Get(hero.GetData()?.Description ?? "");
        m_DescriptionText.Text = Localization.Get(hero.GetData()?.History ?? "");
        m_ScrollRect.ScrollPosition = 0;
    }

    /// <summary>The place where the hero's race lives.</summary>
    static string HomeOf(UnitRace? race) => race switch
    {
        UnitRace.Elf => "forest",
        UnitRace.Dwarf => "mine",
        UnitRace.Vortan => "desert",
        UnitRace.Order => "ruins",
        _ => "city",
    };
}
