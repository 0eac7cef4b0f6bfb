using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>One attribute of a hero or an item: its name, its value, and how much that differs from another.</summary>
public sealed class AttributeLine : Behaviour
{
    public static event Action<AttributeLine>? OnClickEvent;

    [FromLayout] Icon m_Icon = null!;
    [FromLayout] Label m_TitleText = null!;
    [FromLayout] Label m_Value = null!;

    AttributeType m_Attribute;

    public void Show(AttributeType attribute, string value)
    {
        m_Attribute = attribute;
        m_Icon.Drawing = ArtNames.Attribute(attribute);
        m_TitleText.Text = GetAttributeTitle();
        m_Value.Text = value;
    }

    public string GetAttributeTitle() => Key is { } key ? Localization.Get(m_Attribute == AttributeType.As ? key : $"{key}_short") : "";
    public string GetAttributeDesc() => Key is { } key ? Localization.Get($"{key}_hint") : "";

    string? Key => m_Attribute switch
    {
        AttributeType.Hp => "attr_hp",
        AttributeType.Atk => "attr_dmg",
        AttributeType.Def => "attr_def",
        AttributeType.Acc => "attr_acc",
        AttributeType.Fort => "attr_fort",
        AttributeType.CritChance => "attr_crit",
        AttributeType.CritMult => "attr_xcrit",
        AttributeType.As => "attr_aps",
        _ => null,
    };

    void OnClick() => OnClickEvent?.Invoke(this);
}
