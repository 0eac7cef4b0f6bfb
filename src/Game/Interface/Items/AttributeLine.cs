namespace Tyrmoria.Game;

/// <summary>One attribute of a hero or an item: its name, its value, and how much that differs from another.</summary>
public sealed class AttributeLine : Behaviour
{
    public static DialogEvent<AttributeLine> OnClickEvent { get; } = new();

    [FromLayout] Icon? m_Icon;
    [FromLayout] Label m_TitleText = null!;
    [FromLayout] Label m_Value = null!;

    /// <summary>The line is on a dark background.</summary>
    [FromLayout] bool m_OnDark;

    AttributeType m_Attribute;

    public void Show(AttributeType attribute, string value, float valueDiff = 0)
    {
        m_Attribute = attribute;
        m_Icon?.Drawing = ArtNames.Attribute(attribute);
        m_TitleText.Text = GetAttributeTitle();
        m_Value.Text = valueDiff == 0 ? value
            : UIHelper.SetTextColor($"{value} ({Signed(valueDiff)})", valueDiff < 0 ? TextColors.Red : TextColors.Green, m_OnDark);
    }

    /// <summary>Shows the hero's power with the item instead of an attribute, in the same form.</summary>
    /// <param name="before">the power that it is compared with</param>
    /// <param name="title">the key of a text with a place for the hero's name, or null for the usual title</param>
    public void ShowPower(UnitInfo hero, EquipmentPlayerItem item, float before, string? title = null)
    {
        double power = Math.Round(hero.GetPowerWith(item)), change = power - Math.Round(before);
        m_TitleText.Text = title is null ? $"{Localization.Get("team_power")} · {hero.GetName()}" : Localization.Format(title, hero.GetName());
        string value = UIHelper.FormatPower(power);
        m_Value.Text = change == 0 ? value : UIHelper.SetTextColor($"{value} ({change.ToString("+#,0;-#,0", Localization.Habits)})",
            change < 0 ? TextColors.Red : TextColors.Green, m_OnDark);
    }

    string Signed(float difference) =>
        (difference < 0 ? "-" : "+") + Math.Abs(difference).ToString(UIHelper.GetAttributeFormatString(m_Attribute), Localization.Habits);

    /// <summary>Marks the attribute as new, because the item that is compared doesn't have it.</summary>
    public void MarkAttributeAsNew() => m_TitleText.Text += UIHelper.SetTextColor($" ({Localization.Get("attribute_new")})", TextColors.Yellow, m_OnDark);

    public string GetAttributeTitle() => Localization.Get(Key);
    public string GetAttributeDesc() => Key.Length > 0 ? Localization.Get($"{Key.Replace("_short", "", StringComparison.Ordinal)}_hint") : "";

    string Key => UIHelper.GetAttributeLocaleKey(m_Attribute);

    void OnClick() => OnClickEvent.Raise(this, this);
}
