using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>An ability in full, and what it does at its present level.</summary>
public sealed class AbilityInfoPopup : BehaviourOn<Popover>
{
    [FromLayout] BaseItemCell m_Icon = null!;
    [FromLayout] Label m_NameText = null!;
    [FromLayout] Label m_DescriptionText = null!;
    [FromLayout] Label m_CurrentLevelTitle = null!;
    [FromLayout] Label m_CurLevelText = null!;
    [FromLayout] ScrollView m_ScrollCurrLevel = null!;
    [FromLayout] Widget m_FrameCurrLevel = null!;

    public void Show(AbilityModel ability, Widget beside)
    {
        m_Icon.Show(new ItemLook(ability.Icon, Frame(ability.Rarity)));
        m_NameText.Text = ability.Name;
        m_DescriptionText.Text = ability.Description;
        m_CurrentLevelTitle.Text = Localization.Get("current_level");
        m_CurLevelText.Text = ability.AtLevel;
        m_FrameCurrLevel.SetActive(ability.AtLevel.Length > 0);
        m_ScrollCurrLevel.ScrollPosition = 0;
        Home.Open(beside);
    }

    public void Hide() => Home.Close();

    internal static ItemQuality Frame(Rarity rarity) => rarity switch
    {
        Rarity.Uncommon => ItemQuality.Uncommon,
        Rarity.Rare => ItemQuality.Rare,
        Rarity.Epic => ItemQuality.Epic,
        Rarity.Legendary => ItemQuality.Legendary,
        _ => ItemQuality.Common,
    };
}
