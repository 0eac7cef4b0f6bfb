using System.Collections;

namespace Tyrmoria.Game;

/// <summary>A hero learns from scrolls or from others of his kind. Chance decides which of his abilities grows.</summary>
public sealed class AbilitiesFuseView : AcademyView
{
    const float AbilityFxDuration = 1.2f;

    public static event Action? OnAbilityUpgraded;

    /// <summary>The base attack, then the abilities in the order of their types.</summary>
    [FromLayout] HeroAbilityItem[] m_HeroAbilityItems = null!;
    [FromLayout] AbilityInfoPopup m_AbilityInfoView = null!;
    [FromLayout] Widget m_UpgradeGroup = null!;
    [FromLayout] AbilityUpgradeResourceItem m_AbilityUpgradeResourceItem = null!;
    [FromLayout] PriceButton m_LevelUpButtonGroup = null!;
    [FromLayout] Label m_ResourceHint = null!;
    [FromLayout] Label m_ActionHintText = null!;
    [FromLayout] Label m_ChanceText = null!;
    [FromLayout] Widget m_Nobody = null!;
    [FromLayout] EmptyNote m_Needed = null!;
    [FromLayout] Widget m_Gains = null!;
    [FromLayout] Label m_ScrollText = null!;
    [FromLayout] Label[] m_GainTexts = null!;

    readonly ScreenHold m_Hold = new();
    List<IAbilityUpgradeResource> m_ScrollData = [];
    IAbilityUpgradeResource? m_CurrentUpgradeResource;

    /// <summary>The resource that the player has confirmed, although a cheaper scroll would do.</summary>
    IAbilityUpgradeResource? m_ConfirmedResource;

    Routine? m_Shining;

    /// <summary>
    /// Whether the chosen hero can learn: not if all his abilities have reached the cap of his rank. A hint then says so for as long as he is chosen.
    /// </summary>
    bool CanLearn => m_ChosenUnit is { } hero && hero.GetMinimalAbilityLevel() < hero.AbilityCap;

    protected override void OnDisabled()
    {
        m_Shining?.Stop();
        m_Hold.End();
    }

    public override void InitView(UnitRace chosenRace)
    {
        FirstHelp.TryForceShowGameHelperDialog(GameHelperMechanic.AcademyAbilityLevelUp);
        m_ChosenRace = chosenRace;
        ResetData();
    }

    protected override void ResetData()
    {
        SetResource(null);
        foreach (HeroAbilityItem item in m_HeroAbilityItems) item.SetupAbility(null, null);
        m_Gains.SetActive(false);
        m_AbilityInfoView.Hide();
        base.ResetData();
        UpdateScroll();
    }

    void SetResource(IAbilityUpgradeResource? resource)
    {
        m_CurrentUpgradeResource = resource;
        if (resource != m_ConfirmedResource) m_ConfirmedResource = null;
        m_AbilityUpgradeResourceItem.SetupResourceItem(resource);
        m_LevelUpButtonGroup.Object.SetActive(resource is not null);
        m_ResourceHint.SetActive(resource is null);
        ShowLoss(m_ChanceText, SparesEcho(resource) ? "academy_scroll_spares_echo" : "academy_chance", resource is UnitInfo twin ? [twin] : []);
        if (resource is not null) m_LevelUpButtonGroup.Show(Cost.Gold(AbilityTraining.PriceOf(resource)));
    }

    /// <summary>
    /// Without a chosen hero the list has all heroes of the chosen race. With one it has him and all that he can learn from, whatever its race.
    /// </summary>
    protected internal override void UpdateScroll()
    {
        List<IAbilityUpgradeResource> teachers = m_ChosenUnit is null ? [] : AbilityTraining.ResourcesFor(m_ChosenUnit);
        m_ScrollData = m_ChosenUnit is { } target ? [target, .. teachers] : [.. Player.PlayerHeroes.Values.Where(IsOfChosenRace)];
        m_ScrollData.Sort(SortAbilityUpgradeResources);
        m_HeroesScroll.ShowGrid<UnitFuseItem, IAbilityUpgradeResource>(m_ScrollData, ShowItem, ItemsInRow);
        m_Nobody.SetActive(CanLearn && teachers.Count == 0);
        // The hint names the scroll that the hero needs, because the player may have many scrolls that don't help him.
        if (m_Nobody.ActiveSelf) m_Needed.Text = Localization.Format("academy_no_resources",
            MaterialsDataStorage.Instance.GetById(AbilityTraining.FindPlainest(m_ChosenUnit!)?.m_MaterialId)?.GetFullName() ?? "");
        m_NobodyOfRace.SetActive(m_ScrollData.Count == 0);
        m_ActionHintText.Text = Localization.Get(m_ChosenUnit is null ? "academy_who_learns" : CanLearn ? "academy_learns_from" : "abilities_nothing_upgrade");
        m_ChanceText.SetActive(CanLearn);
        m_UpgradeGroup.SetActive(m_CurrentUpgradeResource is not null || CanLearn && teachers.Count > 0);
        m_LevelUpButtonGroup.Style = CanLearn ? ButtonStyle.Go : ButtonStyle.Asleep;
        if (teachers.Count > 0) m_ResourceHint.Text = Localization.Format("academy_no_teacher", PricesOf(teachers));
    }

    /// <summary>
    /// Whether an echo would teach the same for less gold than this scroll. Then a note
    /// says what the scroll is good for: it saves the echo, which the next rank needs.
    /// </summary>
    bool SparesEcho(IAbilityUpgradeResource? resource) => resource is MaterialPlayerItem scroll && m_ChosenUnit is { } hero && !hero.IsMaxRank()
        && AbilityTraining.ResourcesFor(hero).Exists(other => other is UnitInfo && AbilityTraining.PriceOf(other) < AbilityTraining.PriceOf(scroll));

    internal override void Renew()
    {
        // There may be more scrolls of the chosen kind.
        SetResource(m_CurrentUpgradeResource);
        base.Renew();
    }

    static string PricesOf(List<IAbilityUpgradeResource> teachers)
    {
        int least = teachers.Min(AbilityTraining.PriceOf), most = teachers.Max(AbilityTraining.PriceOf);
        string price = UIHelper.FormatLongNumber(least);
        return most > least ? UIHelper.FormatRange(price, UIHelper.FormatLongNumber(most)) : price;
    }

    /// <summary>The chosen hero first, then scrolls from the best down, then heroes from the strongest down.</summary>
    int SortAbilityUpgradeResources(IAbilityUpgradeResource a, IAbilityUpgradeResource b)
    {
        int order = (b == m_ChosenUnit).CompareTo(a == m_ChosenUnit);
        if (order == 0) order = a.GetAbilityUpgradeResourceType().CompareTo(b.GetAbilityUpgradeResourceType());
        if (order != 0) return order;
        if ((a, b) is (MaterialPlayerItem x, MaterialPlayerItem y))
        {
            order = y.m_Data.Quality.CompareTo(x.m_Data.Quality);
            return order != 0 ? order : string.CompareOrdinal(x.m_Data.Id, y.m_Data.Id);
        }
        (UnitInfo one, UnitInfo other) = ((UnitInfo)a, (UnitInfo)b);
        order = other.Rank.CompareTo(one.Rank);
        if (order == 0) order = other.Level.CompareTo(one.Level);
        return order != 0 ? order : string.CompareOrdinal(one.m_DbId, other.m_DbId);
    }

    void ShowItem(UnitFuseItem item, IAbilityUpgradeResource resource) => item.SetupItem(resource, lockItem: false,
        resource == m_CurrentUpgradeResource ? UnitFuseItem.CheckMarkState.Feed
            : resource == m_ChosenUnit ? UnitFuseItem.CheckMarkState.Target : UnitFuseItem.CheckMarkState.None,
        showNotification: m_ChosenUnit is null && resource is UnitInfo hero && AbilityTraining.CanTrain(hero), CanLearn ? "academy_learns" : "academy_chosen");

    protected internal override void OnFuseItemClicked(IAbilityUpgradeResource resource)
    {
        if (m_ChosenUnit is not { } target)
        {
            if (resource is UnitInfo hero) ChooseTarget(hero);
        }
        else if (resource == target) ResetData();
        else if (resource is UnitInfo twin)
            AskToLeaveArmies(twin, [], ConfirmActionDialog.RedirectMode.FuseUnit, "add_fuse_unit_error_empty_army", () => Use(twin));
        else Use(resource);
    }

    void ChooseTarget(UnitInfo hero)
    {
        SetResource(null);
        SetChosenUnit(hero);
        ShowAbilities(hero);
        UpdateScroll();
    }

    void ShowAbilities(UnitInfo hero)
    {
        m_HeroAbilityItems[0].SetupAutoAttack(hero);
        for (int i = 1; i < m_HeroAbilityItems.Length; i++) m_HeroAbilityItems[i].SetupAbility(hero.GetAbility((AbilityType)(i - 1)), hero);
        foreach (HeroAbilityItem item in m_HeroAbilityItems) item.ShowIfItCanGrow(m_CurrentUpgradeResource);
        // What the lesson may improve is shown before the player pays for it.
        string[] gains = m_CurrentUpgradeResource is null ? [] : [.. m_HeroAbilityItems.Select(static item => item.NextLevel).OfType<string>()];
        m_Gains.SetActive(gains.Length > 0);
        // The description tells apart two scrolls that teach the same now: the dearer one still works at levels where the other no longer does.
        m_ScrollText.Text = m_CurrentUpgradeResource is MaterialPlayerItem scroll ? Localization.Get(scroll.m_Data.Description ?? "") : "";
        m_ScrollText.SetActive(m_ScrollText.Text != "");
        foreach ((int place, Label text) in m_GainTexts.Index())
        {
            text.SetActive(place < gains.Length);
            text.Text = gains.ElementAtOrDefault(place) ?? "";
        }
    }

    void Use(IAbilityUpgradeResource resource)
    {
        SetResource(resource);
        m_UpgradeGroup.SetActive(true);
        ShowAbilities(m_ChosenUnit!);
        m_HeroesScroll.ReloadInPlace();
    }

    void ShowAbility(HeroAbilityItem item) => item.Tell(m_AbilityInfoView, showDiff: false);

    void UpgradeAbility()
    {
        if ((m_ChosenUnit, m_CurrentUpgradeResource) is not ({ } target, { } resource)) return;
        if (!target.CanUpgradeAbilities())
        {
            Toast("abilities_nothing_upgrade");
            return;
        }
        if (resource is MaterialPlayerItem scroll && resource != m_ConfirmedResource && AbilityTraining.CanPay(scroll)
            && AbilityTraining.FindPlainer(target, scroll) is { } plainer)
        {
            AskForDearScroll(scroll, plainer);
            return;
        }
        // The screen is locked until the reply tells which ability has grown.
        if (AbilityTraining.TryRaise(target, resource, type => ProcessUpgradeAbility(target, type), Refuse)) m_Hold.IsLocked = m_Hold.IsWaiting = true;
    }

    /// <summary>
    /// Asks before a dear scroll is used although a cheaper one would do. When the cheap scrolls are
    /// used up, a better one takes their place in the list, and players press there without looking.
    /// </summary>
    void AskForDearScroll(MaterialPlayerItem scroll, AbilityUpgradeConditions plainer)
    {
        ConfirmActionDialog? dialog = UIManager.Instance?.GetDialog<ConfirmActionDialog>();
        dialog?.ShowDearScroll(scroll, plainer, () =>
        {
            dialog.Hide();
            m_ConfirmedResource = scroll;
            UpgradeAbility();
        });
    }

    void Refuse()
    {
        m_Hold.End();
        Toast("abilities_nothing_upgrade");
    }

    void ProcessUpgradeAbility(UnitInfo target, int type)
    {
        FirstHelp.Know(GameHelperMechanic.AcademyAbilityLevelUp);
        m_Hold.End();
        OnAbilityUpgraded.RaiseSafely();
        if (!Object.ActiveInTree || target != m_ChosenUnit) return;
        // If the stack has scrolls left, the next one is chosen at once.
        SetResource(m_CurrentUpgradeResource is MaterialPlayerItem { Amount: > 0 } scroll && AbilityTraining.ResourcesFor(target).Contains(scroll)
            ? scroll : null);
        UpdateScroll();
        ShowAbilities(target);
        int index = type == Constants.BaseAttackType ? 0 : type + 1;
        if (index < 0 || index >= m_HeroAbilityItems.Length) return;
        m_HeroAbilityItems[index].PlayLevelUpFx();
        m_UnitPortrait!.JumpForJoy();
        SoundController.Instance?.PlaySound("Sounds/UI/sfx_lvlup");
        m_Hold.IsLocked = true;
        m_Shining = StartRoutine(FinishUpgradeAbility(m_HeroAbilityItems[index]));
    }

    IEnumerator FinishUpgradeAbility(HeroAbilityItem item)
    {
        yield return Wait.Seconds(AbilityFxDuration);
        m_Hold.End();
        item.Tell(m_AbilityInfoView, showDiff: true);
    }

    void OnClickMarket() => Navigator.Current.Open(GameNavigator.Market);
}
