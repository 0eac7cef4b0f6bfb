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

    public string GetAttributeTitle() => Localization.Get(Key);
    public string GetAttributeDesc() => Key.Length > 0 ? Localization.Get($"{Key.Replace("_short", "", StringComparison.Ordinal)}_hint") : "";

    string Key => UIHelper.GetAttributeLocaleKey(m_Attribute);

    void OnClick() => OnClickEvent?.Invoke(this);
}
