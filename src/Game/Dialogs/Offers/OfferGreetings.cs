using Tyrmoria.Client;
using Tyrmoria.Core;

namespace Tyrmoria.Game;

/// <summary>Offers that open by themselves: when the castle lies free before the player, and after a battle.</summary>
static class OfferGreetings
{
    /// <summary>In this run of the game: the first one may be any, after that only those that ask for it.</summary>
    static bool s_IsOfferShown;

    static PromoOffersManager Offers => PromoOffersManager.Instance;

    public static void Register()
    {
        UIManager.OnCastleFree += TryShowFirstOffer;
        RewardDialog.OnAllSeen += TryShowSpecialOffer;
        FrameLoop.FocusChanged += static isFocused => { if (isFocused && Scenes.ActiveName == SceneNames.Castle) Offers.RefreshOffers(force: false); };
    }

    static void TryShowFirstOffer()
    {
        Offers.RefreshOffers(force: false);
        if (UIManager.Instance?.IsAnyDialogShown() != false || (Offers.GetPrioritizedForceShowOffer() ?? (s_IsOfferShown ? null : Offers.GetPrioritizedOffer())) is not { } offer) return;
        s_IsOfferShown = true;
        UIManager.Instance.GetDialog<StockFirstOfferDialog>()?.Show(offer);
    }

    static void TryShowSpecialOffer()
    {
        if (Scenes.ActiveName == SceneNames.Battle && !TutorialManager.Instance.IsActive() && Offers.GetPrioritizedForceShowOffer() is { } offer)
            UIManager.Instance?.GetDialog<StockFirstOfferDialog>()?.Show(offer);
    }
}
