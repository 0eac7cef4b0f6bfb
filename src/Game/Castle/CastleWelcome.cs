namespace Tyrmoria.Game;

/// <summary>What the castle turns to when it lies free before the player. As a part of the castle it asks for nothing in any other scene.</summary>
sealed partial class CastleWelcome : Behaviour
{
    /// <summary>He may have been away to copy what a friend has sent him.</summary>
    [Listens(typeof(FrameLoop), nameof(FrameLoop.FocusChanged))]
    static void AskAboutInvitation(bool isFocused)
    {
        if (isFocused && UIManager.Instance?.IsAnyDialogShown() == false && !TutorialManager.Instance.IsUnderWay) OpenInvitation.AskAboutNew();
    }

    /// <summary>He may have copied it during a fight, in a lesson or on another page.</summary>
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
