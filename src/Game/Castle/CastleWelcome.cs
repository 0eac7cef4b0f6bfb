namespace Tyrmoria.Game;

/// <summary>What the castle turns to when it lies free before the player. As a part of the castle it asks for nothing in any other scene.</summary>
sealed class CastleWelcome : Behaviour
{
    protected override void OnEnabled()
    {
        UIManager.OnCastleFree += EquipmentRerollResultDialog.TryShowUndecided;
        UIManager.OnCastleFree += ReferralPromoDialog.TryShowPartnerReward;
        UIManager.OnCastleFree += RateAppDialog.TryShow;
        UIManager.OnCastleFree += CountLetters;
    }

    protected override void OnDisabled()
    {
        UIManager.OnCastleFree -= EquipmentRerollResultDialog.TryShowUndecided;
        UIManager.OnCastleFree -= ReferralPromoDialog.TryShowPartnerReward;
        UIManager.OnCastleFree -= RateAppDialog.TryShow;
        UIManager.OnCastleFree -= CountLetters;
    }

    static void CountLetters() => MailManager.Instance.UpdateUnreadCounter(force: false);
}
