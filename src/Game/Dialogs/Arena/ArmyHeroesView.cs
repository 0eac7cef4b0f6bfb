namespace Tyrmoria.Game;

/// <summary>
/// An army as a row of cards, one for each hero; a press on a card shows the hero's details. The enemy's heroes look to the left and start at the right.
/// </summary>
public sealed class ArmyHeroesView : Behaviour
{
    [FromLayout] BaseUnitPortrait[] m_Portraits = null!;

    readonly List<UnitInfo> m_Units = [];
    bool m_Reverse;

    public void Initialize(IReadOnlyList<PlayerSquadInfo> squads, bool reverse)
    {
        m_Reverse = reverse;
        m_Units.Clear();
        for (int i = 0; i < m_Portraits.Length; i++)
        {
            BaseUnitPortrait portrait = m_Portraits[Place(i)];
            UnitInfo? hero = squads.ElementAtOrDefault(i)?.m_Hero;
            portrait.Object.SetActive(hero is not null);
            if (hero is null) continue;
            portrait.Setup(hero);
            portrait.FlipIcon(reverse);
            m_Units.Add(hero);
        }
    }

    int Place(int index) => m_Reverse ? m_Portraits.Length - 1 - index : index;

    void OnClickPortrait(BaseUnitPortrait portrait)
    {
        int index = Place(Array.IndexOf(m_Portraits, portrait));
        if (index >= 0 && index < m_Units.Count) UIManager.Instance?.GetDialog<PvpOpponentHeroInfoDialog>()?.Show(index, m_Units);
    }
}
