namespace Tyrmoria.Game;

/// <summary>One chip for each people, and with <c>all="yes"</c> one before them for everybody.</summary>
public sealed class RaceFilter : Behaviour
{
    [FromLayout] Chip[] m_Chips = null!;
    [FromLayout] bool m_All;

    /// <summary>Unknown means everybody. Whoever hears it selects it.</summary>
    public event Action<UnitRace>? OnRaceClicked;

    protected override void OnCreated()
    {
        for (int i = 0; i < m_Chips.Length; i++)
        {
            UnitRace race = (UnitRace)(i - 1);
            m_Chips[i].Text = race == UnitRace.Unknown ? Localization.Get("all_heroes") : UIHelper.GetPeopleLoc(race);
            m_Chips[i].Icon = race == UnitRace.Unknown ? "i_flag" : ResourcesHelper.GetRaceIcon(race, light: true);
            m_Chips[i].Click.Add(() => OnRaceClicked?.Invoke(race));
        }
        m_Chips[0].SetActive(m_All);
    }

    public void Select(UnitRace race)
    {
        for (int i = 0; i < m_Chips.Length; i++) m_Chips[i].Selected = i == (int)race + 1;
    }
}
