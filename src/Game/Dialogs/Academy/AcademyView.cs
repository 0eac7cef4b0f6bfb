namespace Tyrmoria.Game;

/// <summary>One of the things that the academy does: a list of heroes, and the one who is worked on.</summary>
public abstract partial class AcademyView : Behaviour
{
    protected const int ItemsInRow = 3;

    [FromLayout] protected RecyclingList m_HeroesScroll = null!;
    [FromLayout] protected AcademyUnitPortrait? m_UnitPortrait;

    /// <summary>Stands in an empty list that would show somebody if it showed all races.</summary>
    [FromLayout] protected Widget m_NobodyOfRace = null!;

    protected UnitInfo? m_ChosenUnit;
    protected UnitRace m_ChosenRace = UnitRace.Unknown;

    protected static PlayerProfile Player => PlayerProfile.Instance;

    /// <summary>Its tab was chosen: nobody is worked on yet.</summary>
    public abstract void InitView(UnitRace chosenRace);
    protected internal abstract void UpdateScroll();

    [Listens(typeof(UnitFuseItem), nameof(UnitFuseItem.OnFuseItemClicked))]
    protected internal abstract void OnFuseItemClicked(IAbilityUpgradeResource resource);

    /// <summary>Heroes may have grown elsewhere, and there may be more to learn from.</summary>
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

    /// <summary>
    /// A hero who fights in an army is chosen only after a question. He leaves it when he is given away, and the last one of an army stays.
    /// </summary>
    /// <param name="others">who is chosen already, and would leave with him</param>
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

    /// <summary>Whom the player has raised is named before he is gone.</summary>
    protected static void ShowLoss(Label note, string usual, IEnumerable<UnitInfo> given) =>
        (note.Text, note.Tone) = Raised(given) is { } raised ? (raised, "red") : (Localization.Get(usual), "soft");

    /// <summary>None when nobody has done anything for them.</summary>
    protected static string? Raised(IEnumerable<UnitInfo> heroes) =>
        UIHelper.List(heroes.Where(static hero => hero.HasGrown).Select(static hero => hero.GetName()).Distinct()) is { Length: > 0 } names
            ? Localization.Format("academy_given_grown", names) : null;

    protected static void Toast(string term) => UIManager.Instance?.ShowNotifyPopup(Localization.Get(term));
}
