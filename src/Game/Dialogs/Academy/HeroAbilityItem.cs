using System.Globalization;
using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>An ability of the hero who learns, or his base attack, with its level.</summary>
public sealed class HeroAbilityItem : BehaviourOn<Widget>
{
    const float GrowSeconds = 0.25f, Largest = 1.3f;

    [FromLayout] BaseItemCell m_AbilityIcon = null!;
    [FromLayout] Label m_AbilityLevel = null!;
    [FromLayout] Icon m_GrowIcon = null!;
    [FromLayout] EffectView m_LevelupFx = null!;
    [FromLayout] Shine m_Shine = null!;

    UnitInfo? m_AbilityOwner;

    /// <summary>null for the base attack.</summary>
    public AbilityInfo? Ability { get; private set; }

    protected override void OnDisabled() => Rest();

    /// <param name="ability">null if the hero has no such ability; then the item is hidden</param>
    public void SetupAbility(AbilityInfo? ability, UnitInfo? abilityOwner)
    {
        (Ability, m_AbilityOwner) = (ability, ability is null ? null : abilityOwner);
        if (ability is null) Show(null, 0);
        else Show(AbilityLook.Of(ability, abilityOwner, false), ability.m_Level);
    }

    public void SetupAutoAttack(UnitInfo abilityOwner)
    {
        (Ability, m_AbilityOwner) = (null, abilityOwner);
        Show(AbilityLook.OfAutoAttack(abilityOwner, false), abilityOwner.AttackLevel);
    }

    void Show(AbilityLook? ability, int level)
    {
        Home.SetActive(ability is not null);
        Rest();
        if (ability is not { } look) return;
        m_AbilityIcon.SetupPicture(look.Icon, look.Frame);
        m_AbilityLevel.Text = level.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Shows a mark if the next lesson may raise this ability.</summary>
    public void ShowIfItCanGrow(IAbilityUpgradeResource? resource) =>
        m_GrowIcon.SetActive(m_AbilityOwner is { } hero && AbilityTraining.CanGrow(hero, Ability?.m_Level ?? hero.AttackLevel, resource));

    /// <summary>Name and values of the ability after the next lesson; null if it can't grow.</summary>
    public string? NextLevel => !m_GrowIcon.ActiveSelf || m_AbilityOwner is not { } hero ? null
        : AbilityLook.AtNextLevel(Ability, hero) is var look ? Localization.Format("name_and_value", look.Name, look.AtLevel) : null;

    /// <summary>The item jumps, then shines until its description is opened.</summary>
    public void PlayLevelUpFx()
    {
        m_LevelupFx.Play();
        m_Shine.SetActive(true);
        new Sequence().Append(Home.ScaleTo(Largest, GrowSeconds).WithEase(Ease.OutBack)).Append(Home.ScaleTo(1, GrowSeconds)).InRealTime().OwnedBy(Home);
    }

    void Rest()
    {
        m_LevelupFx.Stop();
        m_Shine.SetActive(false);
        Home.Scale = Vector2.One;
    }

    /// <param name="showDiff">adds what the last level has changed</param>
    public void Tell(AbilityInfoPopup popup, bool showDiff)
    {
        m_Shine.SetActive(false);
        if (m_AbilityOwner is not { } hero) return;
        if (!showDiff && m_GrowIcon.ActiveSelf) popup.ShowWithNextLevel(Ability, hero, Home);
        else popup.Show(Ability, hero, showDiff, Home);
    }
}
