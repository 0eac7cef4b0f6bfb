namespace Tyrmoria.Game;

/// <summary>What the hero does in battle: its usual attack, its abilities and its ultimate.</summary>
public sealed partial class HeroInfoTabSkills : UnitInfoTabGroup
{
    [FromLayout] UnitInfoAbilityView m_AutoAttackView = null!;
    [FromLayout] UnitInfoAbilityView m_Cast0AbilityView = null!;
    [FromLayout] UnitInfoAbilityView m_Cast1AbilityView = null!;
    [FromLayout] UnitInfoAbilityView m_UltimateAbilityView = null!;
    [FromLayout] AbilityInfoPopup m_AbilityView = null!;

    UnitInfo? m_UnitInfo;

    protected override void OnDisabled() => m_UnitInfo = null;

    [Listens(typeof(EquipmentPlayerItem), nameof(EquipmentPlayerItem.OnItemStateChanged))]
    void OnItemChanged(EquipmentPlayerItem item)
    {
        if (m_UnitInfo is { m_DbId: not null } hero && item.HeroOwner == hero.m_DbId) ShowAbilities(hero);
    }

    /// <summary>Damage grows with the hero.</summary>
    [Listens(typeof(UnitInfo), nameof(UnitInfo.OnLevelChanged))]
    void OnLevelChanged(UnitInfo hero)
    {
        if (hero == m_UnitInfo) ShowAbilities(hero);
    }

    public override void UpdateView(UnitInfo hero)
    {
        // The description stays open while the same hero is shown.
        if (hero != m_UnitInfo) m_AbilityView.Hide();
        m_UnitInfo = hero;
        ShowAbilities(hero);
    }

    void ShowAbilities(UnitInfo hero)
    {
        m_AutoAttackView.SetupAutoAttack(hero);
        m_Cast0AbilityView.UpdateInfo(hero.GetAbility(AbilityType.Cast0), hero);
        m_Cast1AbilityView.UpdateInfo(hero.GetAbility(AbilityType.Cast1), hero);
        m_UltimateAbilityView.UpdateInfo(hero.GetAbility(AbilityType.Ultimate), hero);
    }

    void ShowSkillInfo(UnitInfoAbilityView view) => m_AbilityView.Show(view.AbilityInfo, m_UnitInfo, false, (Widget)view.Object);
}

/// <summary>One ability as a row.</summary>
public sealed class UnitInfoAbilityView : Behaviour
{
    [FromLayout] BaseItemCell m_Icon = null!;
    [FromLayout] Label m_NameText = null!;
    [FromLayout] Label m_LevelText = null!;
    [FromLayout] Label m_DescriptionText = null!;

    /// <summary>null for the plain attack.</summary>
    public AbilityInfo? AbilityInfo { get; private set; }

    /// <summary>A hero without this ability has no row for it.</summary>
    public void UpdateInfo(AbilityInfo? ability, UnitInfo hero)
    {
        AbilityInfo = ability;
        Object.SetActive(ability is not null);
        if (ability is not null) Show(AbilityLook.Of(ability, hero, false), ability.m_Level);
    }

    public void SetupAutoAttack(UnitInfo hero)
    {
        AbilityInfo = null;
        Show(AbilityLook.OfAutoAttack(hero, false), hero.AttackLevel);
    }

    void Show(AbilityLook ability, int level)
    {
        m_Icon.SetupPicture(ability.Icon, ability.Frame);
        m_NameText.Text = ability.Name;
        m_LevelText.Text = Localization.Format("ability_lvl", level);
        m_DescriptionText.Text = ability.Description;
    }
}
