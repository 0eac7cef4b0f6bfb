namespace Tyrmoria.Game;

/// <summary>One errand: its chest, the steps towards it, and the button for the next step.</summary>
public sealed class ExpeditionScrollCell : ListCell
{
    [FromLayout] Label m_Name = null!;
    [FromLayout] Icon m_LootboxIcon = null!;
    [FromLayout] Widget m_TimerGroup = null!;
    [FromLayout] Countdown m_TimerText = null!;
    [FromLayout] CustomProgress m_Progress = null!;
    [FromLayout] Label m_AmountText = null!;
    [FromLayout] Button m_Button = null!;
    [FromLayout] Countdown m_ButtonText = null!;

    DialogWait Waiting => Object.GetInParents<ExpeditionDialog>()!.Waiting;

    LootboxData? m_LootboxData;
    AdOfferInfo m_OfferInfo = null!;

    public void SetInfo(AdOfferInfo info)
    {
        m_OfferInfo = info;
        m_LootboxData = LootboxesDataStorage.Instance.GetById(info.OfferData.m_LootboxId);
        m_Name.Text = Localization.Get(m_LootboxData?.Name ?? "");
        m_LootboxIcon.Drawing = ResourcesHelper.GetSprite(m_LootboxData?.GetIconPath());
        m_Progress.Object.SetActive(info.OfferData.m_Price > 1);
        m_Progress.SetProgress(info.PriceProgress, info.OfferData.m_Price, showText: true);
        m_AmountText.SetActive(info.HasPurchaseLimit());
        m_AmountText.Text = Localization.Format("available_count", info.GetPurchasesLeft());
        m_TimerGroup.SetActive(info.HasTimeLimit());
        if (info.HasTimeLimit())
            m_TimerText.Show(info.GetEndTime(), over: Renew, static left => Localization.Format("errand_chest_leaves", UIHelper.TimeLeft(left)));
        m_Button.Style = info.IsStepReady() ? ButtonStyle.Go : ButtonStyle.Asleep;
        if (info.IsStepReady()) m_ButtonText.Stop(Localization.Get(info.OfferData.m_Currency == AdOfferCurrency.Survey ? "btn_survey" : "watch_ad"));
        else m_ButtonText.Show(info.NextStepTime, over: Renew, static left => Localization.Format("errand_next_step", UIHelper.TimeLeft(left)));
    }

    /// <summary>Called when the next step can be taken, or when the time for this chest is over.</summary>
    void Renew()
    {
        m_OfferInfo.Refresh();
        SetInfo(m_OfferInfo);
    }

    void OnClickPurchase()
    {
        if (m_OfferInfo.OfferData.m_Currency == AdOfferCurrency.Survey) Navigator.Tell("no_survey_available");
        else if (AdOffersManager.Instance.TryTakeStep(m_OfferInfo, () => Waiting.Hold(), Finish))
        {
            SetInfo(m_OfferInfo);
            // The last step opens the chest. After any other step a notice says how many are left: otherwise it would seem to have done nothing.
            int left = m_OfferInfo.OfferData.m_Price - m_OfferInfo.PriceProgress;
            if (m_OfferInfo.HasPriceProgress() && left > 0) Navigator.Current.Toast(Localization.Format("errand_done", left));
        }
        else Navigator.Tell("errand_wait");
    }

    void Finish(PaymentResult? given)
    {
        Waiting.End();
        if (given is not null) UIManager.Instance?.GetDialog<LootboxOpenDialog>()?.Show(m_LootboxData?.Id, given);
        SetInfo(m_OfferInfo);
    }

    void OnClickLootbox()
    {
        if (m_LootboxData is { } chest) UIManager.Instance?.GetDialog<LootboxContentDialog>()?.ShowLootboxContent(chest);
    }
}
