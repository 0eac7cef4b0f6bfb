namespace Tyrmoria.Game;

/// <summary>Several results of a fight, side by side.</summary>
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

/// <summary>A plate with one result of a fight.</summary>
sealed class ResultFactView : BehaviourOn<Slate>
{
    [FromLayout] Label m_Name = null!;
    [FromLayout] Label m_Value = null!;
    [FromLayout] ResultThingsRow m_Things = null!;
    [FromLayout] Label m_Note = null!;

    public void Show(ResultFact? fact)
    {
        Home.SetActive(fact is not null);
        if (fact is null) return;
        (m_Name.Text, m_Value.Text, m_Note.Text) = (fact.Name, fact.Value, fact.Note ?? "");
        m_Value.SetActive(fact.Things.Count == 0);
        m_Things.Show(fact.Things);
        m_Note.SetActive(m_Note.Text.Length > 0);
    }
}
