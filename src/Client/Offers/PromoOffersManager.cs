namespace Tyrmoria.Client;

/// <summary>The offers that are open to the player now, the most important first.</summary>
public sealed partial class PromoOffersManager : GameManagerSingleton<PromoOffersManager>, IGameManager
{
    const int RefreshTimeoutMinutes = 5;

    /// <summary>For so long after one offer has opened by itself, no other one does.</summary>
    const int RestMinutes = 20;
    const int RememberedOffers = 40;

    public static event Action? OnOffersUpdateStarted, OnOffersUpdateFinished;

    /// <summary>The offers from before a refresh, so that one that comes again keeps its object.</summary>
    List<PromoOfferInfo> m_Buffer = [];
    List<PromoOfferInfo> m_Offers = [];

    bool m_IsRefreshing;
    DateTime m_NextRefreshTime, m_NextGreeting;

    /// <summary>The offers that opened by themselves or were opened by the player, also in earlier runs of the game.</summary>
    static string[] ShownOffers
    {
        get => LocalPlayerPrefs.GetString(PlayerPrefKey.shown_offers, "")!.Split('\n', StringSplitOptions.RemoveEmptyEntries);
        set => LocalPlayerPrefs.SetString(PlayerPrefKey.shown_offers, string.Join('\n', value));
    }

    public PromoOffersManager()
    {
        PlayerProfile.OnMissionCompleted += static _ => Instance.RefreshOffers(force: true);
        PlayerProfile.OnAccountLevelUp += static () => Instance.RefreshOffers(force: true);
    }

    public IEnumerable<PromoOfferInfo> Available => m_Offers.Where(static offer => offer.IsAvailable());

    public void Reset()
    {
        m_Offers.Clear();
        m_Buffer.Clear();
        (m_IsRefreshing, m_NextRefreshTime, m_NextGreeting) = (false, default, default);
    }

    /// <param name="force">also when the offers were requested a moment ago</param>
    public void RefreshOffers(bool force)
    {
        if (m_IsRefreshing) return;
        if (!CanRequestOffers() || !force && !NeedRefresh())
        {
            OnOffersUpdateFinished.RaiseSafely();
            return;
        }
        (m_Buffer, m_Offers, m_IsRefreshing) = (m_Offers, [], true);
        OnOffersUpdateStarted.RaiseSafely();
        GameRequest.OfferFetch(Take, error =>
        {
            RequestsManager.Instance.LogError(error);
            Finish([]);
            return true;
        });
    }

    /// <summary>During the lessons of the first hour there are no offers.</summary>
    static bool CanRequestOffers() => TutorialManager.Instance.IsTutorialCompleted(TutorialGroupType.start_n);
    bool NeedRefresh() => ServerTime.UtcNow >= m_NextRefreshTime;

    /// <summary>All offers of this moment, as the server tells them.</summary>
    public void Take(JsonObject reply)
    {
        List<PromoOfferInfo> offers = [];
        DateTime next = Later;
        try
        {
            foreach (JsonObject json in reply.Objects("offers"))
                if (Read(json) is { } offer)
                {
                    offers.Add(offer);
                    if (offer.End < next) next = offer.End;
                }
        }
        catch (Exception reason) when (reason is JsonReadException or FormatException)
        {
            GameError error = new(GameErrorCode.PROFILE_OFFERS_ERROR);
            error.SetException(reason);
            RequestsManager.Instance.LogError(error);
            (offers, next) = ([], Later);
        }
        Finish([.. offers.OrderByDescending(static offer => offer.Priority)], next);
    }

    static DateTime Later => ServerTime.UtcNow.AddMinutes(RefreshTimeoutMinutes);

    /// <summary>Null for an offer that is over, or that has no valid price.</summary>
    PromoOfferInfo? Read(JsonObject json)
    {
        if (json.GetString("end", null) is not { Length: > 0 } told || Helper.ParseDateTime(told) is var end && end <= ServerTime.UtcNow) return null;
        (string id, string vrekName) = (json.GetString("db_id", null) ?? "", json.GetString("vrekName", null) ?? "");
        string instance = $"{id}_{vrekName}_{told}";
        PromoOfferInfo offer = m_Buffer.Find(known => known.m_InstanceId == instance) ?? new(instance, id, vrekName);
        offer.UpdateInfo(json, end);
        return offer.IsAvailable() ? offer : null;
    }

    void Finish(List<PromoOfferInfo> offers, DateTime? next = null)
    {
        m_Buffer.Clear();
        (m_Offers, m_NextRefreshTime, m_IsRefreshing) = (offers, next ?? Later, false);
        OnOffersUpdateFinished.RaiseSafely();
    }

    public PromoOfferInfo? GetPrioritizedOffer() => Available.FirstOrDefault();

    /// <summary>
    /// The offer that may open by itself now. Each one opens only once, never soon after another one, and only if the player can pay it and doesn't have its
    /// hero.
    /// </summary>
    /// <param name="any">also considers offers that aren't meant to open by themselves</param>
    public PromoOfferInfo? GetGreeting(bool any)
    {
        if (ServerTime.UtcNow < m_NextGreeting) return null;
        string[] shown = ShownOffers;
        return Available.Where(offer => (any || offer.ForceShow) && !shown.Contains(offer.m_InstanceId) && !offer.IsHeroKnown() && offer.CanPurchase())
            .MaxBy(static offer => offer.ForceShow);
    }

    public bool HasTwoAndMoreAvailableOffers() => Available.Skip(1).Any();

    /// <summary>The next available offer, in a circle; null when there is no other one, or this one is gone.</summary>
    public PromoOfferInfo? FindNextOffer(PromoOfferInfo offer) => FindFrom(offer, 1);
    public PromoOfferInfo? FindPrevOffer(PromoOfferInfo offer) => FindFrom(offer, -1);

    PromoOfferInfo? FindFrom(PromoOfferInfo offer, int step)
    {
        int at = m_Offers.IndexOf(offer), count = m_Offers.Count;
        if (at < 0) return null;
        for (int i = 1; i < count; i++)
            if (m_Offers[(at + i * step + count) % count] is var other && other.IsAvailable()) return other;
        return null;
    }

    /// <summary>For a while no offer opens by itself. This also follows a defeat, where an offer would look like "lose, then pay".</summary>
    public void Rest() => m_NextGreeting = ServerTime.UtcNow.AddMinutes(RestMinutes);

    /// <summary>The offer was shown, so it doesn't open by itself again.</summary>
    public void AddShownOffer(PromoOfferInfo offer)
    {
        Rest();
        ShownOffers = [.. ShownOffers.Except([offer.m_InstanceId]).TakeLast(RememberedOffers - 1), offer.m_InstanceId];
    }

    /// <summary>Right after the player has entered the game, only offers that are meant for that moment open by themselves.</summary>
    public void FixOffersOnLogin()
    {
        foreach (PromoOfferInfo offer in m_Offers) offer.ForceShow = offer.LoginShow;
    }
}
