namespace Tyrmoria.Game;

/// <summary>Opens offers by themselves in the castle, when no dialog is open there.</summary>
sealed partial class OfferGreetings : Behaviour
{
    /// <summary>
    /// Whether an offer has opened since the game was started. The first one may be
    /// any offer, later ones only those with <see cref="PromoOfferInfo.ForceShow"/>.
    /// </summary>
    static bool s_IsOfferShown;

    /// <summary>
    /// Whether the player has opened a dialog since coming to the castle. Then the player is busy,
    /// and only offers with <see cref="PromoOfferInfo.ForceShow"/> may interrupt.
    /// </summary>
    bool m_IsBusy;

    static PromoOffersManager Offers => PromoOffersManager.Instance;

    [Listens(typeof(BaseDialog), nameof(BaseDialog.OnDialogShow))]
    void OnDialogShown(BaseDialog dialog) => m_IsBusy = true;

    /// <summary>
    /// Loads new offers only while no dialog is open, because they close the offer
    /// that the player reads. Later they are loaded anyway, when the castle is free.
    /// </summary>
    [Listens(typeof(FrameLoop), nameof(FrameLoop.FocusChanged))]
    static void OnFocusChanged(bool isFocused)
    {
        if (isFocused && UIManager.Instance?.IsAnyDialogShown() == false) Offers.RefreshOffers(force: false);
    }

    [Listens(typeof(UIManager), nameof(UIManager.OnCastleFree))]
    void TryShowFirstOffer()
    {
        Offers.RefreshOffers(force: false);
        // While the player still looks at a newly repaired building, offers wait until the castle is free the next time.
        if (SceneObjects.Find<CastleWorld>()?.IsLookingAtBuilding == true) return;
        if (UIManager.Instance?.IsAnyDialogShown() != false || Offers.GetGreeting(any: !s_IsOfferShown && !m_IsBusy) is not { } offer) return;
        s_IsOfferShown = true;
        UIManager.Instance.GetDialog<StockFirstOfferDialog>()?.Show(offer);
    }
}
