namespace Tyrmoria.Game;

/// <summary>In the castle: offers that open by themselves when it lies free before the player.</summary>
sealed partial class OfferGreetings : Behaviour
{
    /// <summary>In this run of the game: the first one may be any, after that only those that ask for it.</summary>
    static bool s_IsOfferShown;

    /// <summary>Since he has come home the player has opened something. Between two screens he has plans of his own, and only news may stop him.</summary>
    bool m_IsBusy;

    static PromoOffersManager Offers => PromoOffersManager.Instance;

    [Listens(typeof(BaseDialog), nameof(BaseDialog.OnDialogShow))]
    void OnDialogShown(BaseDialog dialog) => m_IsBusy = true;

    /// <summary>Never under the player's eyes: new offers close the one that he reads. Once the castle is free, they are asked for anyway.</summary>
    [Listens(typeof(FrameLoop), nameof(FrameLoop.FocusChanged))]
    static void OnFocusChanged(bool isFocused)
    {
        if (isFocused && UIManager.Instance?.IsAnyDialogShown() == false) Offers.RefreshOffers(force: false);
    }

    [Listens(typeof(UIManager), nameof(UIManager.OnCastleFree))]
    void TryShowFirstOffer()
    {
        Offers.RefreshOffers(force: false);
        // Whoever has just repaired something gets it when the castle is free the next time.
        if (SceneObjects.Find<CastleWorld>()?.IsLookingAtBuilding == true) return;
        if (UIManager.Instance?.IsAnyDialogShown() != false || Offers.GetGreeting(any: !s_IsOfferShown && !m_IsBusy) is not { } offer) return;
        s_IsOfferShown = true;
        UIManager.Instance.GetDialog<StockFirstOfferDialog>()?.Show(offer);
    }
}
