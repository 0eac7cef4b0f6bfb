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
    [FromLayout] Label m_NextLevelTitle = null!;
    [FromLayout] Label m_NextLevelText = null!;

    /// <param name="abilityInfo">null for the hero's plain attack</param>
    /// <param name="showDiff">adds how much the last level has changed</param>
    public void Show(AbilityInfo? abilityInfo, UnitInfo? unitInfo, bool showDiff, Widget? beside = null)
    {
        if (abilityInfo is not null) Show(AbilityLook.Of(abilityInfo, unitInfo, showDiff), "current_level", beside);
        else if (unitInfo is not null) Show(AbilityLook.OfAutoAttack(unitInfo, showDiff), "current_level", beside);
    }

    /// <summary>Shows the ability at its highest level.</summary>
    public void ShowLastLevelDescription(AbilityData? abilityData, UnitInfo unitInfo, Widget? beside = null)
    {
        if (abilityData is null || unitInfo.GetData() is not { } unit) return;
        GlobalData rules = GameData.Instance.Global;
        Show(AbilityLook.Of(new(abilityData, rules.GetUnitAbilityMaxLevel(rules.MaxUnitRank, unit.Rarity)), unitInfo, false), "ab_max_level", beside);
    }

    /// <summary>Shows what the ability does at its present level and at the next one: the player is about to pay for a lesson.</summary>
    public void ShowWithNextLevel(AbilityInfo? ability, UnitInfo hero, Widget? beside) =>
        Show(ability is null ? AbilityLook.OfAutoAttack(hero, showDiff: false) : AbilityLook.Of(ability, hero, showDiff: false),
            "current_level", beside, AbilityLook.AtNextLevel(ability, hero).AtLevel);

    void Show(AbilityLook ability, string title, Widget? beside, string next = "")
    {
        m_Icon.SetupPicture(ability.Icon, ability.Frame);
        m_NameText.Text = ability.Name;
        m_DescriptionText.Text = ability.Description;
        m_CurrentLevelTitle.Text = Localization.Get(title);
        m_CurLevelText.Text = ability.AtLevel;
        m_FrameCurrLevel.SetActive(ability.AtLevel.Length > 0);
        m_NextLevelText.Text = next;
        m_NextLevelTitle.SetActive(next.Length > 0);
        m_NextLevelText.SetActive(next.Length > 0);
        m_ScrollCurrLevel.ScrollPosition = 0;
        Home.Open(beside);
    }

    public void Hide() => Home.Close();
}
