using System.Text;

namespace Tyrmoria.Game;

/// <summary>The sets whose bonus the hero has, and what they give.</summary>
public sealed partial class EquippedSetsView : BehaviourOn<Widget>
{
    [FromLayout] Icon[] m_SetIcons = null!;
    [FromLayout] Popover m_DescriptionBack = null!;
    [FromLayout] Label m_Description = null!;

    UnitInfo? m_Unit;

    public void ShowEquippedSets(UnitInfo? hero)
    {
        m_Unit = hero;
        UpdateIcons();
    }

    [Listens(typeof(UnitInfo), nameof(UnitInfo.OnEquipmentSetUpdated))]
    void UpdateIcons()
    {
        List<EquipmentSetData> sets = m_Unit?.m_EquippedSets ?? [];
        for (int i = 0; i < m_SetIcons.Length; i++)
        {
            m_SetIcons[i].SetActive(i < sets.Count);
            m_SetIcons[i].Drawing = i < sets.Count ? ResourcesHelper.GetSprite(sets[i].GetIconPath()) : null;
        }
    }

    void ShowSetsInfo()
    {
        if (m_Unit is not { m_EquippedSets.Count: > 0 }) return;
        m_Description.Text = string.Join("\n\n", m_Unit.m_EquippedSets.Select(DescriptionOf));
        m_DescriptionBack.Open(Home);
    }

    string DescriptionOf(EquipmentSetData set)
    {
        StringBuilder text = new(UIHelper.NameAndValue(Localization.Get("contains_in_set"),
            UIHelper.SetTextColor(Localization.Get(set.Name ?? ""), TextColors.Yellow, withOutline: true)));
        text.Append('\n').Append(UIHelper.NameAndValue(Localization.Get("set_parts_amount"), UIHelper.FormatLongNumber(set.RequiredItems)));
        foreach ((AttributeType type, float bonus) in set.Attributes)
            text.Append(Localization.Habits, $"\n{Localization.Get(UIHelper.GetAttributeLocaleKey(type))} +{bonus:0.##%}");
        // An ability of a set never grows, so all that it does stands in its description.
        if (set.BonusAbility is { } ability) text.Append('\n').Append(AbilityTextParser.ParseDescription(ability, m_Unit, false));
        return text.ToString();
    }
}
