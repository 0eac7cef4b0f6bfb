namespace Tyrmoria.Game;

/// <summary>One of the things that the academy does: a list of heroes, and the one who is worked on.</summary>
public abstract partial class AcademyView : Behaviour
{
    protected const int ItemsInRow = 3;

    [FromLayout] protected RecyclingList m_HeroesScroll = null!;
    [FromLayout] protected AcademyUnitPortrait? m_UnitPortrait;

    protected UnitInfo? m_ChosenUnit;
    protected UnitRace m_ChosenRace = UnitRace.Unknown;

    protected static PlayerProfile Player => PlayerProfile.Instance;

    /// <summary>Its tab was chosen: nobody is worked on yet.</summary>
    public abstract void InitView(UnitRace chosenRace);
    protected internal abstract void UpdateScroll();

    [Listens(typeof(UnitFuseItem), nameof(UnitFuseItem.OnFuseItemClicked))]
    protected internal abstract void OnFuseItemClicked(IAbilityUpgradeResource resource);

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

    protected bool IsOfChosenRace(UnitInfo hero) => m_ChosenRace == UnitRace.Unknown || hero.GetData()?.Race == m_ChosenRace;

    /// <summary>
    /// A hero who fights in an army is given only after a question, and leaves his armies at once. The last one of an army stays.
    /// </summary>
    protected static void AskToLeaveArmies(UnitInfo hero, ConfirmActionDialog.RedirectMode question, string refusal, Action given)
    {
        if (!Player.IsHeroInAnyArmy(hero))
        {
            given();
            return;
        }
        ConfirmActionDialog? dialog = UIManager.Instance?.GetDialog<ConfirmActionDialog>();
        dialog?.Show(question, () =>
        {
            dialog.Hide();
            if (Player.IsLastInAnyArmy(hero))
            {
                Toast(refusal);
                return;
            }
            Player.TakeOutOfArmies(hero);
            given();
        });
    }

    /// <summary>Whom the player has raised is named before he is gone.</summary>
    protected static void ShowLoss(Label note, string usual, IEnumerable<UnitInfo> given)
    {
        string grown = UIHelper.List(given.Where(static hero => hero.HasGrown).Select(static hero => hero.GetName()));
        (note.Text, note.Tone) = grown.Length > 0 ? (Localization.Format("academy_given_grown", grown), "red") : (Localization.Get(usual), "soft");
    }

    protected static void Toast(string term) => UIManager.Instance?.ShowNotifyPopup(Localization.Get(term));
}
