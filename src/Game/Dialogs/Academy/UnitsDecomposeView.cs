/*
 * Lets the player fill a fixed set of slots from a hero list, then releases those heroes and shows
 * the rewards. Each chosen hero is kept both in a slot and in m_UnitsToDecompose, and code that
 * changes one must change the other. Taps and auto-fill choose heroes, OnClickDecompose asks first
 * where a loss could hurt, and ProcessDecomposeUnits sends the request. WaitForRewards then plays
 * the effect, clears the choice and waits for the reply.
 */
using System.Collections;

namespace Tyrmoria.Game;

/// <summary>Releases heroes whom the player doesn't need, several at once, for the materials that they leave behind.</summary>
public sealed partial class UnitsDecomposeView : AcademyView
{
    const float DecomposeFXFlashTime = 1.05f;
    const int UnitRankToRequestConfirmDecompose = 4;

    [FromLayout] UnitDecomposeItem[] m_UnitsToDecomposeItems = null!;
    [FromLayout] Button m_DecomposeResultPreviewButton = null!;
    [FromLayout] Button m_DecomposeButton = null!;
    [FromLayout] Button m_MarketButton = null!;

    readonly List<UnitInfo> m_UnitsToDecompose = [];
    readonly ScreenHold m_Hold = new();
    List<UnitInfo> m_ScrollData = [];
    Routine? m_Releasing;

    /// <summary>Whether heroes were chosen by auto-fill. The player may not have looked at all of them, so a question comes before they go.</summary>
    bool m_IsFilledByItself;

    protected override void OnDisabled()
    {
        // A stopped routine never reaches its own m_Hold.End(), so the hold is ended here;
        // otherwise the screen would stay locked after the view closes.
        m_Releasing?.Stop();
        m_Hold.End();
    }

    public override void InitView(UnitRace chosenRace)
    {
        FirstHelp.TryForceShowGameHelperDialog(GameHelperMechanic.HeroesDecomposition);
        m_ChosenRace = chosenRace;
        m_MarketButton.SetActive(Navigator.Current.CanOpen(GameNavigator.Market));
        m_MarketButton.Icon = MarketDialog.IsSoulMarketOpen ? "i_essence" : "i_lock";
        ResetData();
        UpdateScroll();
    }

    protected override void ResetData()
    {
        base.ResetData();
        foreach (UnitDecomposeItem item in m_UnitsToDecomposeItems) item.ResetItem();
        m_UnitsToDecompose.Clear();
        // Only a full reset clears this flag. Tapping single heroes away leaves it set, so the
        // question still comes.
        m_IsFilledByItself = false;
        UpdateButtons();
    }

    void UpdateButtons()
    {
        m_DecomposeResultPreviewButton.Interactable = m_UnitsToDecompose.Count > 0;
        m_DecomposeButton.Interactable = m_UnitsToDecompose.Count > 0;
    }

    /// <summary>The weakest first.</summary>
    protected internal override void UpdateScroll()
    {
        // The id as last key settles ties, so equal heroes keep their order between updates.
        // Auto-fill walks this same list and therefore takes the weakest first.
        m_ScrollData = [.. Player.PlayerHeroes.Values.Where(IsOfChosenRace).OrderBy(static hero => hero.Rank)
            .ThenBy(static hero => hero.Level).ThenBy(static hero => hero.m_DbId, StringComparer.Ordinal)];
        // The mark is looked up each time a card is set up, so after a change of choice a reload
        // of the cards is enough and the list needn't be rebuilt.
        m_HeroesScroll.ShowGrid<UnitFuseItem, UnitInfo>(m_ScrollData, (item, hero) => item.SetupItem(hero, lockItem: false,
            m_UnitsToDecompose.Contains(hero) ? UnitFuseItem.CheckMarkState.Feed : UnitFuseItem.CheckMarkState.None, showNotification: false, "academy_chosen"),
            ItemsInRow);
        m_NobodyOfRace.SetActive(m_ScrollData.Count == 0);
    }

    protected internal override void OnFuseItemClicked(IAbilityUpgradeResource resource)
    {
        if (resource is not UnitInfo hero) return;
        // A tap on a chosen hero takes him out. Otherwise the first empty slot is used, and with
        // no empty slot the tap does nothing.
        if (Array.Find(m_UnitsToDecomposeItems, item => item.Unit == hero) is { } place) RemoveUnitFromDecompose(place);
        else if (Array.Find(m_UnitsToDecomposeItems, static item => item.Unit is null) is { } free)
            AskToLeaveArmies(hero, m_UnitsToDecompose, ConfirmActionDialog.RedirectMode.DecomposeUnit, "add_decompose_unit_error_empty_army",
                () => AddUnitToDecompose(free, hero));
    }

    void AddUnitToDecompose(UnitDecomposeItem place, UnitInfo hero)
    {
        place.SetUnit(hero);
        m_UnitsToDecompose.Add(hero);
        UpdateButtons();
        m_HeroesScroll.ReloadInPlace();
    }

    [Listens(typeof(UnitDecomposeItem), nameof(UnitDecomposeItem.OnItemClicked))]
    void RemoveUnitFromDecompose(UnitDecomposeItem place)
    {
        // Must come before ResetItem, which sets Unit to null. The slot is filled here: the item
        // raises its event only with a hero, and the other caller found the slot by its hero.
        m_UnitsToDecompose.Remove(place.Unit!);
        place.ResetItem();
        UpdateButtons();
        m_HeroesScroll.ReloadInPlace();
    }

    /// <summary>
    /// Chooses only spare copies of heroes that are still as the player got them: rank 1, and no level or lesson that was paid for. Heroes in an army stay.
    /// </summary>
    void OnClickAutoFill()
    {
        int before = m_UnitsToDecompose.Count;
        foreach (UnitInfo hero in m_ScrollData)
        {
            if (Array.Find(m_UnitsToDecomposeItems, static item => item.Unit is null) is not { } place) break;
            // Staying still counts this hero, so 1 means that he is the last of his kind. With
            // three untouched copies outside armies it gives 3, 2, 1: two are taken and the third
            // stays. This works only because each hero is added to the list within the loop.
            if (hero.Rank > 1 || hero.HasGrown || m_UnitsToDecompose.Contains(hero)
                || Player.IsHeroInAnyArmy(hero) || Staying(hero.GameDataId) == 1) continue;
            place.SetUnit(hero);
            m_UnitsToDecompose.Add(hero);
        }
        // If all slots were full beforehand, nothing is added and no message appears.
        if (m_UnitsToDecompose.Count > before) m_IsFilledByItself = true;
        else if (before < m_UnitsToDecomposeItems.Length) Toast(m_ScrollData.Count == 0 ? "academy_nobody_of_race" : "academy_nobody_spare");
        UpdateButtons();
        m_HeroesScroll.Reload();
    }

    /// <summary>How many of a kind the player still has when the chosen ones are gone.</summary>
    int Staying(string? kind) => Player.PlayerHeroes.Values.Count(hero => hero.GameDataId == kind && !m_UnitsToDecompose.Contains(hero));

    void OnClickDecompose()
    {
        if (m_UnitsToDecompose.Count == 0) return;
        UnitInfo[] chosen = [.. m_UnitsToDecompose.OrderByDescending(static hero => (hero.Rank, hero.Level))];
        string[] last = [.. chosen.Where(hero => Staying(hero.GameDataId) == 0).Select(static hero => hero.GetName()).Distinct()];
        // The order is by rank, then level, both descending, so the first hero has the highest
        // rank of all.
        bool hasHighRank = chosen[0].Rank >= UnitRankToRequestConfirmDecompose;
        string? raised = Raised(chosen);
        if (last.Length == 0 && raised is null && !hasHighRank && !m_IsFilledByItself)
        {
            ProcessDecomposeUnits();
            return;
        }
        if (UIManager.Instance?.GetDialog<ConfirmActionDialog>() is not { } dialog) return;
        // Losing the last hero of a kind outweighs a high rank when the question is picked; the
        // warning about raised heroes is added to either one.
        if (last.Length > 0) dialog.ShowFarewell(last, Release, chosen);
        else dialog.Show(hasHighRank ? ConfirmActionDialog.RedirectMode.DecomposeHighRankUnit : ConfirmActionDialog.RedirectMode.DecomposeUnits,
            Release, chosen);
        if (raised is not null) dialog.Warn(raised);

        void Release()
        {
            dialog.Hide();
            ProcessDecomposeUnits();
        }
    }

    void ProcessDecomposeUnits()
    {
        FirstHelp.Know(GameHelperMechanic.HeroesDecomposition);
        PaymentResult? left = null;
        m_Hold.IsLocked = true;
        // Passes a copy, because ResetData empties m_UnitsToDecompose while the reply may still be
        // on its way. The routine gets a function rather than the value, so that it sees a reply
        // that arrives after it has started.
        HeroRelease.Release([.. m_UnitsToDecompose], reply => left = reply);
        m_Releasing = StartRoutine(WaitForRewards(() => left));
    }

    IEnumerator WaitForRewards(Func<PaymentResult?> left)
    {
        foreach (UnitDecomposeItem item in m_UnitsToDecomposeItems)
            if (item.Unit is not null) item.PlayDecomposeFX();
        SoundController.Instance?.PlaySound("Sounds/UI/sfx_enhance");
        yield return Wait.RealSeconds(DecomposeFXFlashTime);
        // Waits for the effect to end, because the slots keep their heroes until this reset.
        ResetData();
        UpdateScroll();
        // A reply that came during the effect skips the loading sign.
        if (left() is null)
        {
            m_Hold.IsWaiting = true;
            yield return Wait.Until(() => left() is not null);
        }
        // Takes back the lock and, if it was shown, the loading sign before the rewards open.
        m_Hold.End();
        UIManager.Instance?.GetDialog<RewardDialog>()?.Show(left()!, RewardSource.Decompose);
    }

    void OnClickPreviewDecomposeResult() => UIManager.Instance?.GetDialog<LootsPreviewDialog>()?.ShowDecomposeResultPreview(m_UnitsToDecompose);

    void OnClickToMarket() => Navigator.Current.Open(GameNavigator.Market, MarketViewMode.Soul);
}
