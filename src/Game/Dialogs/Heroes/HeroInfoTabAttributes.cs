namespace Tyrmoria.Game;

/// <summary>The hero's values, one line each; a line tells on a click what its value is good for.</summary>
public sealed partial class HeroInfoTabAttributes : UnitInfoTabGroup
{
    [FromLayout] AttributeLine[] m_Lines = null!;
    [FromLayout] AttributeHintPopup? m_Hint;

    UnitInfo? m_UnitInfo;

    protected override void OnDisabled() => m_UnitInfo = null;

    [Listens(typeof(UnitInfo), nameof(UnitInfo.OnLevelChanged))]
    void Refresh(UnitInfo hero)
    {
        if (hero == m_UnitInfo) UpdateView(hero);
    }

    /// <summary>An item can be changed at the smithy while the hero wears it.</summary>
    [Listens(typeof(EquipmentPlayerItem), nameof(EquipmentPlayerItem.OnItemStateChanged))]
    void OnItemChanged(EquipmentPlayerItem item)
    {
        if (m_UnitInfo is { } hero && hero.m_DbId == item.HeroOwner) UpdateView(hero);
    }

    public override void UpdateView(UnitInfo hero)
    {
        // The hint stays open while the same hero is shown.
        if (hero != m_UnitInfo) m_Hint?.Hide();
        m_UnitInfo = hero;
        for (int i = 0; i < m_Lines.Length; i++) m_Lines[i].Show((AttributeType)i, TextOf(hero, (AttributeType)i));
    }

    static string TextOf(UnitInfo hero, AttributeType attribute)
    {
        float value = hero.GetCalculatedAttribute(attribute);
        return attribute switch
        {
            AttributeType.Hp or AttributeType.Atk or AttributeType.Def => UIHelper.FormatLongNumber((long)MathF.Round(value)),
            // The attribute holds the seconds per attack; the player reads attacks per second.
            AttributeType.As => (1 / value).ToString("0.##", Localization.Habits),
            _ => MathF.Round(value, 2).ToString("0.##%", Localization.Habits),
        };
    }

    [Listens(typeof(AttributeLine), nameof(AttributeLine.OnClickEvent))]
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
