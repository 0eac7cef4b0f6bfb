namespace Tyrmoria.Client;

/// <summary>
/// The player's errands, kept on this machine. The server hears of them only when a chest is earned. Several castles may be played here: each entry
/// of the file names its player, and one that names nobody belongs to whoever comes first.
/// </summary>
public sealed class AdOffersManager : GameManagerSingleton<AdOffersManager>, IGameManager
{
    /// <summary>Nothing more can be earned with it; the next one takes its place now.</summary>
    public static event Action<AdOfferInfo>? OnOfferCompleted;

    const string OwnerKey = "player";

    readonly List<AdOfferInfo> m_Offers = [];

    /// <summary>As they stood in the file.</summary>
    readonly List<JsonObject> m_OfOthers = [];

    /// <summary>In this run: what is new on the board is looked for once.</summary>
    bool m_NewSlotsAddedToSave;

    /// <summary>Nobody writes over a file that he hasn't read: an invented player has none.</summary>
    bool m_IsFileRead;

    public AdOffersManager() => AdOfferInfo.OnRequestSave += Save;

    public static string SavePath => DataFolder.File("ad_offers.save");

    public IReadOnlyList<AdOfferInfo> Offers => m_Offers;

    public void Reset()
    {
        m_Offers.Clear();
        m_OfOthers.Clear();
        m_NewSlotsAddedToSave = m_IsFileRead = false;
    }

    /// <summary>What can't be read begins anew; it keeps nobody out of the game.</summary>
    public void Load()
    {
        Reset();
        m_IsFileRead = true;
        if (!File.Exists(SavePath)) return;
        try { Read(JsonNode.Parse(File.ReadAllText(SavePath)) as JsonArray ?? []); }
        catch (Exception reason) when (reason is System.Text.Json.JsonException or JsonReadException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The errands can't be read: {reason.Message}");
        }
    }

    public void Read(JsonArray saved)
    {
        foreach (JsonObject told in saved.Objects())
            if (told.Get<string>(OwnerKey) is { } owner && owner != PlayerProfile.Instance.ProfileId) m_OfOthers.Add(told);
            else if (AdOfferInfo.Deserialize(told) is { } offer && !HasSlot(offer.SlotData)) m_Offers.Add(offer);
    }

    /// <summary>Someone can be sent now. What the player hasn't seen on the board yet waits for him as well.</summary>
    public bool IsStepWaiting => AdOffersConfig.Instance.m_Slots.Any(slot => m_Offers.Find(offer => offer.SlotData == slot) is { } known
        ? known.OfferData.m_Currency != AdOfferCurrency.Survey && known.IsAvailable() && known.IsStepReady()
        : slot.GetOffer(1) is { m_Currency: not AdOfferCurrency.Survey });

    public void Refresh()
    {
        TryAddNewOffers();
        foreach (AdOfferInfo offer in m_Offers) offer.Refresh();
    }

    bool HasSlot(AdOfferSlotData slot) => m_Offers.Exists(offer => offer.SlotData == slot);

    void TryAddNewOffers()
    {
        if (m_NewSlotsAddedToSave && m_Offers.Count > 0) return;
        m_NewSlotsAddedToSave = true;
        int known = m_Offers.Count;
        foreach (AdOfferSlotData slot in AdOffersConfig.Instance.m_Slots)
            if (!HasSlot(slot) && slot.GetOffer(1) is { } first) m_Offers.Add(new(slot, first));
        if (m_Offers.Count > known) Save();
    }

    void Save()
    {
        if (!m_IsFileRead || m_Offers.Count == 0) return;
        IEnumerable<JsonObject> own = m_Offers.Select(static offer =>
        {
            JsonObject told = offer.Serialize();
            told[OwnerKey] = PlayerProfile.Instance.ProfileId;
            return told;
        });
        try { SafeFile.Write(SavePath, new JsonArray([.. own, .. m_OfOthers.Select(static told => told.DeepClone())]).ToJsonString()); }
        catch (Exception reason) when (reason is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The errands could not be kept: {reason.Message}");
        }
    }

    /// <summary>One step. With the last one comes the chest.</summary>
    /// <param name="claiming">the server is being asked: nothing else can be done until <paramref name="claimed"/></param>
    /// <param name="claimed">gets what is booked already, or nothing when the server wants the player to wait</param>
    /// <returns>false when there is no step to take yet</returns>
    public bool TryTakeStep(AdOfferInfo offer, Action claiming, Action<PaymentResult?> claimed)
    {
        if (!offer.IsAvailable() || !offer.IsStepReady()) return false;
        if (!offer.CanPurchase()) offer.IncrementPriceProgress();
        if (!offer.CanPurchase()) return true;
        claiming();
        GameRequest.AdUnconditionalReward(offer.OfferData.m_LootboxId!, reply =>
        {
            PaymentResult given = Helper.ParsePaymentResponse(reply.Needed("reward"));
            Helper.AddPaymentResultToProfile(given);
            offer.Purchase();
            if (!offer.IsAvailable())
            {
                OnOfferCompleted.RaiseSafely(offer);
                offer.MoveToNextOffer();
            }
            claimed(given);
        }, error =>
        {
            if (error.m_ServerErrorCode != ErrorCode.ChestWaits) return false;
            offer.WaitUntil(error.m_RequestResponse?.Get<JsonObject>("lootbox")?.GetTime("view_time") ?? ServerTime.UtcNow + AdOffersConfig.Instance.StepTime);
            claimed(null);
            return true;
        });
        return true;
    }
}
