using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>What the hero does in battle: its usual attack, its abilities and its ultimate.</summary>
public sealed class HeroInfoTabSkills : UnitInfoTabGroup
{
    [FromLayout] UnitInfoAbilityView m_AutoAttackView = null!;
    [FromLayout] UnitInfoAbilityView m_Cast0AbilityView = null!;
    [FromLayout] UnitInfoAbilityView m_Cast1AbilityView = null!;
    [FromLayout] UnitInfoAbilityView m_UltimateAbilityView = null!;
    [FromLayout] AbilityInfoPopup m_AbilityView = null!;

    public override void UpdateView(HeroModel hero)
    {
        m_AbilityView.Hide();
        m_AutoAttackView.UpdateInfo(hero.AutoAttack);
        m_UltimateAbilityView.UpdateInfo(hero.Ultimate);
        m_Cast0AbilityView.UpdateInfo(hero.Cast0);
        m_Cast1AbilityView.UpdateInfo(hero.Cast1);
    }

    void ShowSkillInfo(UnitInfoAbilityView view) => m_AbilityView.Show(view.AbilityInfo!, (Widget)view.Object);
}

/// <summary>One ability as a row.</summary>
public sealed class UnitInfoAbilityView : Behaviour
{
    [FromLayout] BaseItemCell m_Icon = null!;
    [FromLayout] Label m_NameText = null!;
    [FromLayout] Label m_LevelText = null!;
    [FromLayout] Label m_DescriptionText = null!;

    public AbilityModel? AbilityInfo { get; private set; }

    /// <summary>A hero without this ability has no row for it.</summary>
    public void UpdateInfo(AbilityModel? ability)
    {
        AbilityInfo = ability;
        Object.SetActive(ability is not null);
        if (ability is null) return;
        m_Icon.Show(new ItemLook(ability.Icon, AbilityInfoPopup.Frame(ability.Rarity)));
        m_NameText.Text = ability.Name;
        m_LevelText.Text = Localization.Format("ability_lvl", ability.Level);
        m_DescriptionText.Text = ability.Description;
    }
}
