namespace Tyrmoria.Game;

/// <summary>An army as a row of full figures. The enemy's heroes look to the left and start at the right.</summary>
public sealed class StandingArmy : Behaviour
{
    [FromLayout] FigureView[] m_Heroes = null!;

    public void Show(IReadOnlyList<PlayerSquadInfo> squads, bool looksLeft = false)
    {
        for (int i = 0; i < m_Heroes.Length; i++)
        {
            FigureView hero = m_Heroes[looksLeft ? m_Heroes.Length - 1 - i : i];
            hero.Shown = squads.ElementAtOrDefault(i)?.m_Hero.GetData()?.TemplateName;
            hero.SetActive(hero.Shown is not null);
            hero.Figure?.Mirrored = looksLeft;
        }
    }
}
