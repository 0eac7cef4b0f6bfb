namespace Tyrmoria.Game;

/// <summary>What a fight has done or brought, side by side.</summary>
sealed class ResultFactsRow : BehaviourOn<Widget>
{
    [FromLayout] ResultFactView[] m_Facts = null!;

    public void Show(ResultFact[] facts)
    {
        Home.SetActive(facts.Length > 0);
        for (int i = 0; i < m_Facts.Length; i++) m_Facts[i].Show(facts.ElementAtOrDefault(i));
    }

    public void FadeIn(float seconds, float after)
    {
        Home.Alpha = 0;
        Home.FadeTo(1, seconds).After(after).InRealTime();
    }
}

/// <summary>A plate with what was fought for.</summary>
sealed class ResultFactView : BehaviourOn<Slate>
{
    [FromLayout] Label m_Name = null!;
    [FromLayout] Label m_Value = null!;
    [FromLayout] Widget m_ThingsGroup = null!;
    [FromLayout] Widget[] m_Things = null!;
    [FromLayout] Icon[] m_Icons = null!;
    [FromLayout] Label[] m_Amounts = null!;
    [FromLayout] Label m_Note = null!;

    public void Show(ResultFact? fact)
    {
        Home.SetActive(fact is not null);
        if (fact is null) return;
        (m_Name.Text, m_Value.Text, m_Note.Text) = (fact.Name, fact.Value, fact.Note ?? "");
        m_Value.SetActive(fact.Things.Count == 0);
        m_ThingsGroup.SetActive(fact.Things.Count > 0);
        m_Note.SetActive(m_Note.Text.Length > 0);
        for (int i = 0; i < m_Things.Length; i++)
        {
            m_Things[i].SetActive(i < fact.Things.Count);
            if (i >= fact.Things.Count) continue;
            (m_Icons[i].Drawing, m_Amounts[i].Text, m_Things[i].Tip) = (fact.Things[i].Icon, fact.Things[i].Amount, fact.Things[i].Tip);
            m_Amounts[i].SetActive(fact.Things[i].Amount.Length > 0);
        }
    }
}
