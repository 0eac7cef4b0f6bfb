namespace Tyrmoria.Game;

/// <summary>What the castle does by itself when no dialog covers it. As a part of the castle it does nothing in any other scene.</summary>
sealed partial class CastleWelcome : Behaviour
{
    /// <summary>The player may have left the window to copy an invitation from a friend.</summary>
    [Listens(typeof(FrameLoop), nameof(FrameLoop.FocusChanged))]
    static void AskAboutInvitation(bool isFocused)
    {
        if (isFocused && UIManager.Instance?.IsAnyDialogShown() == false && !TutorialManager.Instance.IsUnderWay) OpenInvitation.AskAboutNew();
    }

    /// <summary>The player may have copied an invitation during a fight, in a lesson or in another dialog.</summary>
    [Listens(typeof(UIManager), nameof(UIManager.OnCastleFree))]
    static void AskAboutInvitation() => AskAboutInvitation(isFocused: true);

    [Listens(typeof(UIManager), nameof(UIManager.OnCastleFree))]
    static void AskAboutReroll() => EquipmentRerollResultDialog.TryShowUndecided();

    [Listens(typeof(UIManager), nameof(UIManager.OnCastleFree))]
    static void ShowPartnerReward() => ReferralPromoDialog.TryShowPartnerReward();

    [Listens(typeof(UIManager), nameof(UIManager.OnCastleFree))]
    static void AskGuestForName() => PlayerNameInputDialog.TryAskGuest(isGuest: Whereabouts.Joined is not null);

    [Listens(typeof(UIManager), nameof(UIManager.OnCastleFree))]
    static void AskForRating() => RateAppDialog.TryShow();

    [Listens(typeof(UIManager), nameof(UIManager.OnCastleFree))]
    static void CountLetters() => MailManager.Instance.UpdateUnreadCounter(force: false);
}
