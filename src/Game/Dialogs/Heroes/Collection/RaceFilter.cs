namespace Tyrmoria.Game;

/// <summary>One chip for each race, and with <c>all="yes"</c> a first one for all of them.</summary>
public sealed class RaceFilter : Behaviour
{
    [FromLayout] Chip[] m_Chips = null!;
    [FromLayout] bool m_All;

    /// <summary>Raised with the race of the pressed chip; Unknown means all races. The listener has to select the chip.</summary>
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
