using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Who an enemy is, and what it can do.</summary>
public sealed class MissionEnemyInfoDialog : BaseDialog
{
    [FromLayout] Portrait m_EnemyIcon = null!;
    [FromLayout] Label m_NameText = null!;
    [FromLayout] Label m_Description = null!;
    [FromLayout] Widget m_Race = null!;
    [FromLayout] Icon m_RaceIcon = null!;
    [FromLayout] Label m_RaceName = null!;
    [FromLayout] Label m_WeakAgainst = null!;
    [FromLayout] Widget[] m_AbilityItems = null!;
    [FromLayout] Icon[] m_AbilityIcons = null!;
    [FromLayout] Label[] m_AbilityNames = null!;
    [FromLayout] Label[] m_AbilityTexts = null!;

    /// <summary>Shows an enemy before the fight.</summary>
    public void Show(SquadData? squad)
    {
        if (squad is not null) Show(UnitsDataStorage.Instance.GetById(squad.HeroId), new EnemyAhead(squad).Describe);
    }

    /// <param name="describe">returns what an ability does, with this enemy's own values; without it, abilities have only a name</param>
    public void Show(UnitData? unit, Func<AbilityData, string?>? describe = null)
    {
        if (unit is null) return;
        m_NameText.Text = Localization.Get(unit.Name ?? "");
        m_Description.Text = Localization.Get(unit.Description ?? "");
        (m_EnemyIcon.Figure, m_EnemyIcon.Rarity) = (unit.TemplateName, ResourcesHelper.GetUnitFrame(unit.Rarity));
        ShowRace(unit.Race);
        AbilityData[] abilities = [.. unit.Abilities.Select(AbilitiesDataStorage.Instance.GetById).OfType<AbilityData>()];
        for (int i = 0; i < m_AbilityItems.Length; i++)
        {
            m_AbilityItems[i].SetActive(i < abilities.Length);
            if (i >= abilities.Length) continue;
            m_AbilityIcons[i].Drawing = ResourcesHelper.GetSprite(abilities[i].Icon);
            m_AbilityNames[i].Text = Localization.Get(abilities[i].Name ?? "");
            m_AbilityTexts[i].Text = describe?.Invoke(abilities[i]) ?? "";
            m_AbilityTexts[i].SetActive(m_AbilityTexts[i].Text.Length > 0);
        }
        Show();
    }

    /// <summary>The race as which the enemy fights, even if it is made of wood: it decides who is strong against it. Some enemies have none.</summary>
    void ShowRace(UnitRace race)
    {
        string people = UIHelper.GetPeopleLoc(race);
        m_Race.SetActive(people.Length > 0);
        m_RaceName.Text = Localization.Format("enemy_counts_as", people);
        m_RaceIcon.Drawing = ResourcesHelper.GetRaceIcon(race, light: false);
        m_WeakAgainst.Text = Localization.Format("enemy_weak_against", UIHelper.GetPeopleLoc(RaceDamageLogic.StrongestAgainst(race)));
    }
}
