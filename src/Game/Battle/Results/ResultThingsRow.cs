namespace Tyrmoria.Game;

/// <summary>What a fight brings, as pictures with their amounts.</summary>
sealed class ResultThingsRow : BehaviourOn<Widget>
{
    [FromLayout] Widget[] m_Things = null!;
    [FromLayout] Icon[] m_Icons = null!;
    [FromLayout] Label[] m_Amounts = null!;

    public void Show(IReadOnlyList<ResultThing> things)
    {
        Home.SetActive(things.Count > 0);
        for (int i = 0; i < m_Things.Length; i++)
        {
            m_Things[i].SetActive(i < things.Count);
            if (i >= things.Count) continue;
            (m_Icons[i].Drawing, m_Amounts[i].Text, m_Things[i].Tip) = (things[i].Icon, things[i].Amount, things[i].Tip);
            m_Amounts[i].SetActive(things[i].Amount.Length > 0);
        }
    }
}
