using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>The hero's values, one line each; a line tells on a click what its value is good for.</summary>
public sealed class HeroInfoTabAttributes : UnitInfoTabGroup
{
    [FromLayout] AttributeLine[] m_Lines = null!;
    [FromLayout] AttributeHintPopup? m_Hint;

    protected override void OnEnabled() => AttributeLine.OnClickEvent += ShowHint;
    protected override void OnDisabled() => AttributeLine.OnClickEvent -= ShowHint;

    public override void UpdateView(HeroModel hero)
    {
        m_Hint?.Hide();
        for (int i = 0; i < m_Lines.Length; i++)
            m_Lines[i].Show((AttributeType)i, hero.Attributes.GetValueOrDefault((AttributeType)i, "-"));
    }

    void ShowHint(AttributeLine line) => m_Hint?.Show(line.GetAttributeTitle(), line.GetAttributeDesc(), (Widget)line.Object);
}

/// <summary>What an attribute is good for.</summary>
public sealed class AttributeHintPopup : BehaviourOn<Popover>
{
    [FromLayout] Label m_Title = null!;
    [FromLayout] Label m_Description = null!;

    public void Show(string name, string description, Widget line)
    {
        m_Title.Text = name;
        m_Description.Text = description;
        Home.Open(line);
    }

    public void Hide() => Home.Close();
}
