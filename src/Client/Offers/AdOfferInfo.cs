using System.Globalization;

namespace Tyrmoria.Client;

/// <summary>The player's progress at one place of the Errand Board. Every change is saved.</summary>
public sealed class AdOfferInfo
{
    public static event Action? OnRequestSave;

    DateTime m_StartTime = ServerTime.UtcNow;
    int m_Purchases;

    public AdOfferInfo(AdOfferSlotData slot, AdOfferData offer) => (SlotData, OfferData) = (slot, offer);

    public AdOfferSlotData SlotData { get; }
    public AdOfferData OfferData { get; private set; }

    /// <summary>The steps that the player has taken towards the chest.</summary>
    public int PriceProgress { get; private set; }

    /// <summary>When the next step can be taken.</summary>
    public DateTime NextStepTime { get; private set; }

    bool IsFirst => OfferData.m_Id == 1;

    public bool HasPriceProgress() => OfferData.m_Price > 1;
    public bool HasPurchaseLimit() => OfferData.m_MaxPurchases > 1;
    public int GetPurchasesLeft() => OfferData.m_MaxPurchases - m_Purchases;
    public bool IsAvailable() => GetPurchasesLeft() > 0;
    public bool CanPurchase() => IsAvailable() && (!HasPriceProgress() || PriceProgress >= OfferData.m_Price);
    public bool IsStepReady() => NextStepTime <= ServerTime.UtcNow;

    /// <summary>The time of the first offer begins with the player's first step.</summary>
    public bool HasTimeLimit() => OfferData.m_Duration > 0 && !(IsFirst && PriceProgress == 0);
    public DateTime GetEndTime() => m_StartTime.AddSeconds(OfferData.m_Duration);

    public void Refresh()
    {
        if (HasTimeLimit() && ServerTime.UtcNow >= GetEndTime()) MoveTo(SlotData.GetOffer(1));
    }

    public void IncrementPriceProgress()
    {
        if (PriceProgress == 0 && IsFirst) m_StartTime = ServerTime.UtcNow;
        PriceProgress++;
        // After the last step the chest comes without another pause.
        if (!CanPurchase()) NextStepTime = ServerTime.UtcNow + AdOffersConfig.Instance.StepTime;
        StayForTheRest();
        OnRequestSave.RaiseSafely();
    }

    /// <summary>
    /// Prolongs the offer, so that the player takes no steps towards a chest that disappears before the last step. For each step that is left, there is twice
    /// the time that it takes to come.
    /// </summary>
    void StayForTheRest()
    {
        int after = Math.Max(0, OfferData.m_Price - PriceProgress - 1);
        DateTime start = (NextStepTime + (2 * after + 1) * AdOffersConfig.Instance.StepTime).AddSeconds(-OfferData.m_Duration);
        if (start > m_StartTime) m_StartTime = start;
    }

    /// <summary>Takes over the server's time for the next step.</summary>
    public void WaitUntil(DateTime time)
    {
        NextStepTime = time;
        StayForTheRest();
        OnRequestSave.RaiseSafely();
    }

    public void Purchase()
    {
        (PriceProgress, NextStepTime) = (0, ServerTime.UtcNow + AdOffersConfig.Instance.StepTime);
        m_Purchases++;
        OnRequestSave.RaiseSafely();
    }

    /// <summary>After the last offer, the same one begins again.</summary>
    public void MoveToNextOffer() => MoveTo(SlotData.GetOffer(OfferData.m_Id + 1));

    void MoveTo(AdOfferData? offer)
    {
        (OfferData, PriceProgress, m_Purchases, m_StartTime) = (offer ?? OfferData, 0, 0, ServerTime.UtcNow);
        OnRequestSave.RaiseSafely();
    }

    public JsonObject Serialize() => new()
    {
        ["slot_id"] = SlotData.m_Id, ["offer_id"] = OfferData.m_Id, ["price_progress"] = PriceProgress, ["purchases"] = m_Purchases,
        ["start_time"] = Write(m_StartTime), ["next_step_time"] = Write(NextStepTime),
    };

    static string Write(DateTime time) => time.ToString("O", CultureInfo.InvariantCulture);

    /// <summary>Null when the board has changed since.</summary>
    public static AdOfferInfo? Deserialize(JsonObject json)
    {
        if (AdOffersConfig.Instance.GetSlot(json.Get<string>("slot_id")) is not { } slot
            || slot.GetOffer(json.GetInt("offer_id")) is not { } offer) return null;
        return new(slot, offer)
        {
            PriceProgress = json.GetInt("price_progress"), m_Purchases = json.GetInt("purchases"),
            m_StartTime = json.GetTime("start_time"), NextStepTime = json.GetTime("next_step_time", DateTime.MinValue),
        };
    }
}
