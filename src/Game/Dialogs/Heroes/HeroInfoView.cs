using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>The hero itself: name, rank, items, and the next level with its price.</summary>
public sealed class HeroInfoView : Behaviour
{
    [FromLayout] Label m_NameText = null!;
    [FromLayout] Label m_LevelText = null!;
    [FromLayout] Label m_PowerText = null!;
    [FromLayout] Icon m_BattleRoleIcon = null!;
    [FromLayout] Icon m_RaceRoleIcon = null!;
    [FromLayout] EvolveStarFx[] m_Stars = null!;
    [FromLayout] HeroDialogAnimation m_HeroDialogAnimation = null!;
    [FromLayout] Showcase m_AnimationParent = null!;
    [FromLayout] EquippedSetsView m_SetsView = null!;
    [FromLayout] EquipmentItemCell[] m_EquipmentSlots = null!;
    [FromLayout] Widget m_LevelUpGroup = null!;
    [FromLayout] Widget m_PriceGroup = null!;
    [FromLayout] Counter m_DustAmountText = null!;
    [FromLayout] Price m_GoldNeedAmountText = null!;
    [FromLayout] Price m_DustNeedAmountText = null!;
    [FromLayout] Label m_MaxLevelText = null!;
    [FromLayout] HeroLevelUpButton m_LevelUpButton = null!;
    [FromLayout] EffectView m_LevelUpFx = null!;
    [FromLayout] Label m_UnavailableHeroText = null!;

    HeroModel? m_UnitInfo;

    public IReadOnlyList<EquipmentItemCell> EquipmentSlots => m_EquipmentSlots;
    public HeroModel? UnitInfo => m_UnitInfo;
    public HeroLevelUpButton LevelUpButton => m_LevelUpButton;

    protected override void OnDisabled()
    {
        // The next hero is shown anew, even if it is the same.
        m_UnitInfo = null;
        HideCellFocus();
    }

    public void UpdateInfo(HeroModel hero)
    {
        if (hero == m_UnitInfo) return;
        m_UnitInfo = hero;
        UpdateUnitParams();
        foreach (EquipmentItemCell slot in m_EquipmentSlots)
        {
            slot.SetInteractable(hero.IsAvailable);
            slot.UpdateInfo(hero);
        }
        m_LevelUpGroup.SetActive(hero.IsAvailable);
        m_UnavailableHeroText.SetActive(!hero.IsAvailable);
        UpdateUnitStars(hero.Rank);
        m_NameText.Text = hero.Name;
        m_BattleRoleIcon.Drawing = ResourcesHelper.GetRoleIcon(hero.Role, light: true);
        m_RaceRoleIcon.Drawing = ResourcesHelper.GetRaceIcon(hero.Race, light: true);
        m_AnimationParent.Race = ArtNames.People(hero.Race);
        m_HeroDialogAnimation.Show(hero.Figure);
        m_SetsView.ShowEquippedSets(hero);
        m_LevelUpFx.Stop();
    }

    /// <summary>The same hero, a level higher.</summary>
    public void ShowLevelUp(HeroModel hero)
    {
        m_UnitInfo = hero;
        UpdateUnitParams();
        m_LevelUpFx.Play();
    }

    public void UpdateUnitParams()
    {
        HeroModel hero = m_UnitInfo!;
        m_LevelText.Text = Localization.Format("unit_info_lv", hero.Level);
        m_PowerText.Text = Localization.Format("unit_info_power", UIHelper.FormatLongNumber(hero.Power));
        LevelUpModel next = hero.LevelUp;
        m_PriceGroup.SetActive(next.Limit == LevelUpLimit.None);
        m_DustAmountText.Text = UIHelper.FormatLongNumber(next.OwnedDust);
        ShowPrice(m_GoldNeedAmountText, next.Gold, next.LacksGold);
        ShowPrice(m_DustNeedAmountText, next.Dust, next.LacksDust);
        m_LevelUpButton.Object.SetActive(next.Limit != LevelUpLimit.Highest);
        m_MaxLevelText.SetActive(next.Limit == LevelUpLimit.Highest);
        m_LevelUpButton.SetText(Localization.Get(next.Limit == LevelUpLimit.None ? "btn_level_up" : "need_up_hero_rank"));
    }

    static void ShowPrice(Price price, long amount, bool isLacking)
    {
        price.Text = UIHelper.FormatLongNumber(amount);
        price.TooDear = isLacking;
    }

    /// <summary>Up to rank 5 stars are golden; from rank 6 on they turn red one by one.</summary>
    void UpdateUnitStars(int rank)
    {
        for (int i = 0; i < m_Stars.Length; i++)
        {
            m_Stars[i].SetStar(rank > Constants.GoldToRedStarChangeRank
                ? i < rank - Constants.GoldToRedStarChangeRank ? EvolveStarFx.StarType.Red : EvolveStarFx.StarType.Gold
                : i < rank ? EvolveStarFx.StarType.Gold : EvolveStarFx.StarType.NotActive);
        }
    }

    public void HideCellFocus()
    {
        foreach (EquipmentItemCell slot in m_EquipmentSlots) slot.Deselect();
    }
}
