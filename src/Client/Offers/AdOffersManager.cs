namespace Tyrmoria.Client;

/// <summary>
/// The player's errands, stored on this machine. The server is told only when a chest is earned. Several players may share the file: each entry names its
/// player, and an entry without a name belongs to the first player who reads it.
/// </summary>
public sealed class AdOffersManager : GameManagerSingleton<AdOffersManager>, IGameManager
{
    /// <summary>Raised when nothing more can be earned with an offer; then the next one takes its place.</summary>
    public static event Action<AdOfferInfo>? OnOfferCompleted;

    const string OwnerKey = "player";

    readonly List<AdOfferInfo> m_Offers = [];

    /// <summary>The entries of other players, as they were in the file.</summary>
    readonly List<JsonObject> m_OfOthers = [];

    /// <summary>New places on the board are looked for only once in each run.</summary>
    bool m_NewSlotsAddedToSave;

    /// <summary>The file is only written after it was read. For an invented player it never is.</summary>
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

    /// <summary>Errands that can't be read begin anew, so that they don't keep the player out of the game.</summary>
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

    /// <summary>A step can be taken now. Places on the board that the player hasn't seen yet count as well.</summary>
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

    /// <summary>Takes one step. The last step brings the chest.</summary>
    /// <param name="claiming">called when the server is asked: nothing else can be done until <paramref name="claimed"/></param>
    /// <param name="claimed">called with the reward, which is booked already, or with null when the server wants the player to wait</param>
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
