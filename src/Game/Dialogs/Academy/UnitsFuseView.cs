namespace Tyrmoria.Game;

/// <summary>Raises a hero's rank: the player chooses a hero at the highest level of his rank, then the heroes who are given up for the next one.</summary>
public sealed partial class UnitsFuseView : AcademyView
{
    const float WidestSlot = 92, SlotsGap = 8, SlotsRoom = 404;

    public static DialogEvent<UnitInfo> OnFeedUnitRemoved { get; } = new();

    [FromLayout] FeedUnitSlot[] m_FeedUnitSlots = null!;
    [FromLayout] Button m_FuseButton = null!;
    [FromLayout] HeroGains m_Gains = null!;
    [FromLayout] Label m_ActionHintText = null!;
    [FromLayout] Label m_WarningText = null!;
    [FromLayout] Widget m_Nobody = null!;
    [FromLayout] Label m_NearestText = null!;
    [FromLayout] Button m_HeroesButton = null!;

    List<UnitInfo> m_ScrollData = [];
    FuseUnitsRuleRequirement[] m_CurrentUnitFuseRequirements = [];
    UnitInfo? m_Nearest;

    /// <summary>Heroes who could rise at once. They are marked, because otherwise the player would have to try each hero.</summary>
    HashSet<UnitInfo> m_Ready = [];

    IEnumerable<UnitInfo> FeedUnits => m_FeedUnitSlots.Select(static slot => slot.UnitInSlot).OfType<UnitInfo>();

    public override void InitView(UnitRace chosenRace)
    {
        FirstHelp.TryForceShowGameHelperDialog(GameHelperMechanic.AcademyUnitRankUp);
        m_ChosenRace = chosenRace;
        ResetData();
        UINotificationsManager.Instance.MarkHeroCanRankUpShown();
    }

    protected override void ResetData()
    {
        m_CurrentUnitFuseRequirements = [];
        foreach (FeedUnitSlot slot in m_FeedUnitSlots) slot.ResetSlot();
        base.ResetData();
        UpdateScroll();
    }

    /// <summary>Without a chosen hero the list has all who can rise. With one it has him and all who can be given up for him.</summary>
    protected internal override void UpdateScroll()
    {
        m_ScrollData = [.. Player.PlayerHeroes.Values.Where(hero => m_ChosenUnit is null ? hero.CanRankUp() && IsOfChosenRace(hero)
            : hero == m_ChosenUnit || IsUnitFitsFuseRequirements(hero) && IsOfChosenRace(hero))];
        m_Ready = m_ChosenUnit is null ? [.. m_ScrollData.Where(HeroRanks.IsReady)] : [];
        m_ScrollData.Sort(FuseUnitsScrollComparer);
        m_HeroesScroll.ShowGrid<UnitFuseItem, UnitInfo>(m_ScrollData, ShowItem, ItemsInRow);
        m_NobodyOfRace.SetActive(m_ScrollData.Count == 0 && Player.PlayerHeroes.Values.Any(static hero => hero.CanRankUp()));
        m_Nobody.SetActive(m_ScrollData.Count == 0 && !m_NobodyOfRace.ActiveSelf);
        ShowNearest();
        UpdateFuseButtonState();
    }

    /// <summary>Names the hero who needs the fewest levels to be able to rise, so that an empty page says what to do.</summary>
    void ShowNearest()
    {
        m_Nearest = Player.PlayerHeroes.Values.Where(hero => hero.m_IsAvalable && !hero.IsMaxLevel() && IsOfChosenRace(hero)).MinBy(LevelsLeft);
        m_NearestText.Text = m_Nearest is { } nearest
            ? Localization.Format("academy_nearest", nearest.GetName(), nearest.Level, nearest.Level + LevelsLeft(nearest)) : "";
        m_HeroesButton.Text = Localization.Get(m_Nearest is null ? "tab_heroes" : "btn_level_up");

        static int LevelsLeft(UnitInfo hero) => GameData.Instance.Global.GetUnitMaxLevel(hero.Rank) - hero.Level;
    }

    bool IsUnitFitsFuseRequirements(UnitInfo hero) => Array.Exists(m_CurrentUnitFuseRequirements, place => HeroRanks.Fits(place, hero, m_ChosenUnit!));

    /// <summary>The chosen hero first, then others of his kind. Without a chosen hero, those who can rise at once come first.</summary>
    int FuseUnitsScrollComparer(UnitInfo a, UnitInfo b)
    {
        int order = m_Ready.Contains(b).CompareTo(m_Ready.Contains(a));
        if (m_ChosenUnit is { } target)
        {
            order = (b == target).CompareTo(a == target);
            if (order == 0) order = (b.GameDataId == target.GameDataId).CompareTo(a.GameDataId == target.GameDataId);
        }
        if (order == 0) order = b.Rank.CompareTo(a.Rank);
        if (order == 0) order = b.Level.CompareTo(a.Level);
        if (order == 0) order = string.CompareOrdinal(a.GameDataId, b.GameDataId);
        return order != 0 ? order : string.CompareOrdinal(a.m_DbId, b.m_DbId);
    }

    void ShowItem(UnitFuseItem item, UnitInfo hero)
    {
        bool isTarget = hero == m_ChosenUnit, isGiven = FeedUnits.Contains(hero);
        bool isOfNoUse = m_ChosenUnit is not null && !isTarget && !isGiven && !Array.Exists(m_FeedUnitSlots, slot => slot.CanAddUnitToSlot(hero, m_ChosenUnit));
        item.SetupItem(hero, isOfNoUse,
            isTarget ? UnitFuseItem.CheckMarkState.Target : isGiven ? UnitFuseItem.CheckMarkState.Feed : UnitFuseItem.CheckMarkState.None,
            showNotification: m_Ready.Contains(hero), "academy_rises");
    }

    protected internal override void OnFuseItemClicked(IAbilityUpgradeResource resource)
    {
        if (resource is UnitInfo hero) OnUnitItemClicked(hero);
    }

    [Listens(typeof(FeedUnitSlot), nameof(FeedUnitSlot.OnItemClicked))]
    public void OnUnitItemClicked(UnitInfo hero)
    {
        if (m_ChosenUnit is not { } target) ChooseTarget(hero);
        else if (hero == target) ResetData();
        else if (FeedUnits.Contains(hero))
        {
            OnFeedUnitRemoved.Raise(this, hero);
            UpdateItems();
        }
        else if (Array.Find(m_FeedUnitSlots, slot => slot.CanAddUnitToSlot(hero, target)) is { } free)
            AskToLeaveArmies(hero, [.. FeedUnits], ConfirmActionDialog.RedirectMode.FuseUnit, "add_fuse_unit_error_empty_army", () =>
            {
                free.AddUnitToSlot(hero);
                UpdateItems();
            });
    }

    void ChooseTarget(UnitInfo hero)
    {
        if (!hero.IsMaxLevel())
        {
            Toast("need_max_level_unit");
            return;
        }
        FuseUnitsRuleRequirement[] places = HeroRanks.PlacesFor(hero);
        if (places.Length == 0)
        {
            Toast("hero_reached_max_rank");
            return;
        }
        m_CurrentUnitFuseRequirements = places;
        SetChosenUnit(hero);
        float width = MathF.Min(WidestSlot, (SlotsRoom - SlotsGap * (places.Length - 1)) / places.Length);
        for (int i = 0; i < places.Length; i++)
        {
            m_FeedUnitSlots[i].SetFuseRequirementInfo(places[i], hero);
            m_FeedUnitSlots[i].Width = width;
        }
        UpdateScroll();
    }

    /// <summary>Updates the marks on the heroes; the list itself stays the same.</summary>
    void UpdateItems()
    {
        m_HeroesScroll.ReloadInPlace();
        UpdateFuseButtonState();
    }

    void UpdateFuseButtonState()
    {
        bool isReady = m_ChosenUnit is not null && Array.TrueForAll(m_FeedUnitSlots, static slot => slot.IsSlotFull());
        m_FuseButton.Style = isReady ? ButtonStyle.Go : ButtonStyle.Asleep;
        m_WarningText.SetActive(m_ChosenUnit is not null);
        m_Gains.Show(m_ChosenUnit);
        ShowLoss(m_WarningText, "academy_given_heroes", FeedUnits);
        m_ActionHintText.Text = m_ChosenUnit is not { } target ? Localization.Get("academy_who_rises")
            : isReady ? Localization.Get("academy_everybody_here")
            : TellNextPlace(target);
    }

    /// <summary>
    /// Says which hero the next empty slot needs, because the list below contains the heroes
    /// for all slots. Only if the player has no such hero does it say that he is missing.
    /// </summary>
    string TellNextPlace(UnitInfo target)
    {
        FuseUnitsRuleRequirement place = m_CurrentUnitFuseRequirements[Array.FindIndex(m_FeedUnitSlots, static slot => !slot.IsSlotFull())];
        bool isThere = Player.PlayerHeroes.Values.Except(FeedUnits).Any(hero => HeroRanks.Fits(place, hero, target));
        return Localization.Format(isThere ? "academy_choose_given" : "academy_missing", NextRank.Wanted(place, target));
    }

    void OnClickFuse()
    {
        if (m_ChosenUnit is not { } target) Toast("choose_hero_to_rank_up");
        else if (Array.Find(m_FeedUnitSlots, static slot => !slot.IsSlotFull()) is { } empty) empty.TellSources();
        else if (MathF.Round(target.GetPower()) is var before && HeroRanks.TryRaise(target, [.. FeedUnits])) Celebrate(MathF.Round(target.GetPower()) - before);
    }

    /// <summary>After the celebration the list is reset, but the hero and his gains stay visible until the player goes on.</summary>
    void Celebrate(float gain)
    {
        FirstHelp.Know(GameHelperMechanic.AcademyUnitRankUp);
        foreach (FeedUnitSlot slot in m_FeedUnitSlots) slot.Spend();
        SoundController.Instance?.PlaySound("Sounds/UI/sfx_rankup");
        UnitInfo risen = m_ChosenUnit!;
        m_UnitPortrait!.AnimateRankUp(gain, () =>
        {
            ResetData();
            m_UnitPortrait.ShowRisen(risen, gain);
        });
    }

    void OnClickHeroes() => Navigator.Current.Open(m_Nearest is null ? "HeroesCollection" : "HeroInfo", m_Nearest);
}
