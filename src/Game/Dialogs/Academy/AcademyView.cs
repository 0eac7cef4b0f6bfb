namespace Tyrmoria.Game;

/// <summary>A tab of the academy: a list of heroes, and the hero who is chosen to be improved.</summary>
public abstract partial class AcademyView : Behaviour
{
    protected const int ItemsInRow = 3;

    [FromLayout] protected RecyclingList m_HeroesScroll = null!;
    [FromLayout] protected AcademyUnitPortrait? m_UnitPortrait;

    /// <summary>Hint in a list that is empty only because of the race filter.</summary>
    [FromLayout] protected Widget m_NobodyOfRace = null!;

    protected UnitInfo? m_ChosenUnit;
    protected UnitRace m_ChosenRace = UnitRace.Unknown;

    protected static PlayerProfile Player => PlayerProfile.Instance;

    /// <summary>Called when the tab is opened. No hero is chosen yet.</summary>
    public abstract void InitView(UnitRace chosenRace);
    protected internal abstract void UpdateScroll();

    [Listens(typeof(UnitFuseItem), nameof(UnitFuseItem.OnFuseItemClicked))]
    protected internal abstract void OnFuseItemClicked(IAbilityUpgradeResource resource);

    /// <summary>Updates the list: heroes may have grown elsewhere, and there may be new scrolls.</summary>
    internal virtual void Renew() => m_HeroesScroll.StayFor(UpdateScroll);

    protected virtual void ResetData() => SetChosenUnit(null);

    protected void SetChosenUnit(UnitInfo? hero)
    {
        m_ChosenUnit = hero;
        m_UnitPortrait?.SetupUnitPortrait(hero);
    }

    [Listens(typeof(AcademyFuseDialog), nameof(AcademyFuseDialog.OnUnitRaceChanged))]
    void OnUnitRaceChanged(UnitRace race)
    {
        m_ChosenRace = race;
        UpdateScroll();
    }

    protected void OnClickAllRaces() => Object.GetInParents<AcademyFuseDialog>()?.ChooseRace(UnitRace.Unknown);

    protected bool IsOfChosenRace(UnitInfo hero) => m_ChosenRace == UnitRace.Unknown || hero.GetData()?.Race == m_ChosenRace;

    /// <summary>Asks the player before a hero of an army is chosen, because he leaves it when he is given away. The last hero of an army is refused.</summary>
    /// <param name="others">heroes who are chosen already, and would leave their armies with him</param>
    protected static void AskToLeaveArmies(UnitInfo hero, IReadOnlyCollection<UnitInfo> others, ConfirmActionDialog.RedirectMode question, string refusal,
        Action chosen)
    {
        if (!Player.IsHeroInAnyArmy(hero))
        {
            chosen();
            return;
        }
        ConfirmActionDialog? dialog = UIManager.Instance?.GetDialog<ConfirmActionDialog>();
        dialog?.Show(question, () =>
        {
            dialog.Hide();
            if (Player.IsLastInAnyArmy(hero, others)) Toast(refusal);
            else chosen();
        });
    }

    /// <summary>Warns with the names of those heroes whom the player has improved, before they are given away.</summary>
    protected static void ShowLoss(Label note, string usual, IEnumerable<UnitInfo> given) =>
        (note.Text, note.Tone) = Raised(given) is { } raised ? (raised, "red") : (Localization.Get(usual), "soft");

    /// <summary>The warning that names all heroes whom the player has improved; null if there are none.</summary>
    protected static string? Raised(IEnumerable<UnitInfo> heroes) =>
        UIHelper.List(heroes.Where(static hero => hero.HasGrown).Select(static hero => hero.GetName()).Distinct()) is { Length: > 0 } names
            ? Localization.Format("academy_given_grown", names) : null;

    protected static void Toast(string term) => UIManager.Instance?.ShowNotifyPopup(Localization.Get(term));
}
