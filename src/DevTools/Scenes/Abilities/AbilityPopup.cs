using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>Shows an ability as the game does, but stays open while the hero, the level or the language changes.</summary>
sealed class AbilityPopup : BehaviourOn<Widget>
{
    [FromLayout] BaseItemCell m_Icon = null!;
    [FromLayout] Label m_NameText = null!;
    [FromLayout] Label m_DescriptionText = null!;
    [FromLayout] Label m_CurrentLevelTitle = null!;
    [FromLayout] Label m_CurLevelText = null!;
    [FromLayout] ScrollView m_ScrollCurrLevel = null!;

    UnitInfo? m_Unit;
    bool m_ShowDiff;

    public AbilityInfo? Ability { get; private set; }

    public void Show(AbilityInfo ability, UnitInfo unit, bool showDiff)
    {
        (Ability, m_Unit, m_ShowDiff) = (ability, unit, showDiff);
        UpdateView();
    }

    public void UpdateView()
    {
        if (Ability is null) return;
        AbilityLook look = AbilityLook.Of(Ability, m_Unit, m_ShowDiff);
        m_Icon.SetupPicture(look.Icon, look.Frame);
        m_NameText.Text = look.Name;
        m_DescriptionText.Text = look.Description;
        m_CurrentLevelTitle.Text = Localization.Get("current_level");
        m_CurLevelText.Text = look.AtLevel;
        m_ScrollCurrLevel.ScrollPosition = 0;
    }
}
