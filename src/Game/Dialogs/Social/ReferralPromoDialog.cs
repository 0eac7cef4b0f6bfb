/*
 * Serves two occasions, told apart by the view mode that Show stores for the later clicks. By
 * default it advertises invitations, its button shares a link, and closing just hides it. In the
 * partner mode the main button, the close button and the Android back button all lead to
 * ClaimHuaweiReward, which requests the reward, adds it to the profile and shows it.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>Says what invitations bring; or hands over the chest of a partner who sells the game.</summary>
public sealed class ReferralPromoDialog : BaseDialog
{
    public enum ViewMode { Default, Huawei }

    const string HuaweiBonusChestId = "6c988194-5731-4f65-849d-69bed3a04cbc";

    [FromLayout] Label m_PromoLabel1 = null!;
    [FromLayout] Label m_PromoLabel2 = null!;
    [FromLayout] Button m_Button = null!;
    [FromLayout] Widget m_Later = null!;
    [FromLayout] BaseItemCell[] m_RewardsViews = null!;

    ViewMode m_ViewMode;

    /// <summary>Welcomes a player who comes from a partner, when the castle is free.</summary>
    public static void TryShowPartnerReward()
    {
        // Does nothing while another dialog is open; the claimed flag stays as it was, so a later
        // call can make the offer.
        if (ReferralHelper.IsHuaweiRewardPending() && UIManager.Instance is { } manager && !manager.IsAnyDialogShown())
            manager.GetDialog<ReferralPromoDialog>()?.Show(ViewMode.Huawei);
    }

    public void Show(ViewMode viewMode)
    {
        m_ViewMode = viewMode;
        Show();
        bool isPartner = viewMode == ViewMode.Huawei;
        (m_PromoLabel1.Text, m_PromoLabel2.Text) = isPartner ? (Localization.Get("huawei_promo1"), Localization.Get("huawei_promo2"))
            : (Localization.Get("referral_promo1"), Localization.Get("referral_promo2"));
        m_Later.SetActive(!isPartner);
        // A click on the shadow would bypass OnClickCloseButton, and with it the claim, so it is
        // turned off for the partner's reward.
        CanCloseOnShadowClick = !isPartner;
        m_Button.Text = Localization.Get(isPartner ? "btn_accept" : "btn_get_link");
        // A missing chest gives an empty list, and OfType drops loot ids that have no record, so
        // the dialog still opens with whatever could be found.
        if (isPartner) m_RewardsViews.Show([.. (LootboxesDataStorage.Instance.GetById(HuaweiBonusChestId)?.m_LootList ?? [])
            .Select(static item => LootsDataStorage.Instance.GetById(item.m_Id)).OfType<LootData>()], static (cell, loot) => cell.SetupLootContent(loot));
        else m_RewardsViews.Show(ReferralsRewardsDataStorage.Instance.GetData(),
            static (cell, reward) => cell.SetupItemContent(reward.EquipmentId, reward.MaterialId, reward.MaterialAmount));
    }

    void OnClickButton()
    {
        if (m_ViewMode == ViewMode.Huawei) ClaimHuaweiReward();
        else SocialDialog.ShareLink(Waiting);
    }

    /// <summary>Closing the dialog accepts the partner's present as well.</summary>
    void OnClickCloseButton()
    {
        if (m_ViewMode == ViewMode.Huawei) ClaimHuaweiReward();
        else Hide();
    }

    /// <summary>
    /// The back button takes the same way as the close button, so it cannot skip the claim either.
    /// </summary>
    protected internal override void RequestHideWithAndroidBackButton() => OnClickCloseButton();

    void ClaimHuaweiReward()
    {
        // The reward is on its way already.
        if (IsLocked()) return;
        Waiting.Hold();
        GameRequest.HuaweiRewardGet(reply =>
        {
            Waiting.End();
            Hide();
            PlayerProfile.Instance.IsHuaweiRewardClaimed = true;
            // A reply without a reward is parsed as an empty object; by then the dialog is hidden
            // and the reward is marked as claimed.
            PaymentResult reward = Helper.ParsePaymentResponse(reply.Get<JsonObject>("reward") ?? []);
            Helper.AddPaymentResultToProfile(reward);
            UIManager.Instance?.GetDialog<RewardDialog>()?.Show(reward, RewardSource.HuaweiPromo);
        }, error =>
        {
            // A code of zero or less returns false and leaves the flag unset, so the reward can be
            // offered again. A positive code marks it as claimed, logs the error, and passes Hide
            // along with the notice.
            if (error.m_ServerErrorCode <= 0) return false;
            // Otherwise the reward would be offered again each time the castle opens.
            PlayerProfile.Instance.IsHuaweiRewardClaimed = true;
            RequestsManager.Instance.LogError(error);
            return Waiting.End("critical_error_title", Hide);
        });
    }
}
