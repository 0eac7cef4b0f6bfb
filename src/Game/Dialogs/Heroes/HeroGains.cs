namespace Tyrmoria.Game;

/// <summary>What the next level or the next rank adds to the hero's attributes, before the player pays for it.</summary>
public sealed class HeroGains : Behaviour
{
    /// <summary>In the order in which they are shown. Those that don't grow are left out.</summary>
    static readonly AttributeType[] s_Attributes =
        [AttributeType.Hp, AttributeType.Atk, AttributeType.Def, AttributeType.Acc, AttributeType.Fort, AttributeType.CritChance, AttributeType.CritMult];

    /// <summary>The number of attributes for which the layout has room.</summary>
    [FromLayout] int m_Most = int.MaxValue;

    [FromLayout] Widget[] m_Parts = null!;
    [FromLayout] Icon[] m_Icons = null!;
    [FromLayout] Label[] m_Numbers = null!;

    public void Show(UnitInfo? hero)
    {
        UnitInfo? next = hero?.Grown();
        (AttributeType Attribute, string Gain)[] gains = next is null ? []
            : [.. s_Attributes.Select(attribute => (attribute, TextOf(attribute, hero!, next))).Where(static gain => gain.Item2.Length > 0).Take(m_Most)];
        foreach ((int place, Widget part) in m_Parts.Index())
        {
            part.SetActive(place < gains.Length);
            if (place >= gains.Length) continue;
            part.Tip = Localization.Get(UIHelper.GetAttributeLocaleKey(gains[place].Attribute));
            m_Icons[place].Drawing = ArtNames.Attribute(gains[place].Attribute);
            m_Numbers[place].Text = gains[place].Gain;
        }
    }

    /// <summary>The difference between the rounded numbers that the player reads before and after; empty if there is none.</summary>
    static string TextOf(AttributeType attribute, UnitInfo hero, UnitInfo next)
    {
        bool isNumber = attribute is AttributeType.Hp or AttributeType.Atk or AttributeType.Def;
        int digits = isNumber ? 0 : 2;
        float gain = MathF.Round(next.GetCalculatedAttribute(attribute), digits) - MathF.Round(hero.GetCalculatedAttribute(attribute), digits);
        return gain < (isNumber ? 1 : 0.005f) ? "" : isNumber ? $"+{UIHelper.FormatLongNumber((long)gain)}" : gain.ToString("+0.##%", Localization.Habits);
    }
}
