namespace Tyrmoria.Game;

/// <summary>The heads of an army in a row, to be taken in at a glance.</summary>
public sealed class SmallArmy : Behaviour
{
    [FromLayout] Portrait[] m_Faces = null!;

    public void Show(IReadOnlyList<PlayerSquadInfo> squads)
    {
        for (int i = 0; i < m_Faces.Length; i++)
        {
            Balance.UnitData? hero = squads.ElementAtOrDefault(i)?.m_Hero.GetData();
            m_Faces[i].SetActive(hero is not null);
            if (hero is not null) (m_Faces[i].Figure, m_Faces[i].Rarity) = (hero.TemplateName, ResourcesHelper.GetUnitFrame(hero.Rarity));
        }
    }
}
