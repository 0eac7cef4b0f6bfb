namespace Tyrmoria.Client;

/// <summary>What the player bought of the deals that come back each day, week and month.</summary>
public sealed partial class PlayerProfile
{
    /// <summary>Raised when the day's free deal was taken.</summary>
    public static event Action? OnDailyDealUpdated;

    readonly Dictionary<string, DealsInfo> m_DealsList = [];
    readonly DealsCyclesInfo?[] m_DealsCycles = new DealsCyclesInfo?[3];

    public DealsInfo? GetPlayerDealInfo(string id) => m_DealsList.GetValueOrDefault(id);

    /// <summary>If the server hasn't told a cycle, the first one runs.</summary>
    public int GetCurrentCycle(DealsCategory category) => m_DealsCycles[(int)category]?.GetCycle() ?? 0;

    /// <param name="json">the server's reply to the purchase</param>
    public void DealPurchasedUpdateInfo(string id, JsonObject json)
    {
        if (!m_DealsList.TryGetValue(id, out DealsInfo? deal)) m_DealsList[id] = deal = new DealsInfo(id);
        deal.PurchaseDeal(json);
        if (deal.IsFree() && !deal.IsPurchasable()) OnDailyDealUpdated.RaiseSafely();
    }

    /// <summary>Today's free deals that fit the player.</summary>
    public IEnumerable<DealsData> FreeDailyDeals => DealsDataStorage.Instance.Records.Where(deal =>
        DealsInfo.IsFreeDaily(deal) && deal.IsOffered(GetCurrentCycle(DealsCategory.Daily), this));

    public bool IsFreeDailyDealAvailable() => FreeDailyDeals.Any(deal => GetDealsLeft(deal) > 0);

    /// <summary>How often the deal can still be taken before it comes back.</summary>
    public int GetDealsLeft(DealsData deal) => deal.MaxPurchases - (GetPlayerDealInfo(deal.Id)?.GetPurchaseCount() ?? 0);

    void ReadDeals(JsonObject profile)
    {
        m_DealsList.Clear();
        profile.ReadEach("deals", json =>
        {
            string? id = json.Get<string>("id");
            if (DealsDataStorage.Instance.GetById(id) is null) Log.Warning($"Unknown deal id: {id}");
            else if (!m_DealsList.TryAdd(id!, new DealsInfo(json))) Log.Warning($"The deal {id} came twice");
        });
        Array.Clear(m_DealsCycles);
        if (profile.Get<JsonObject>("deal_cycles") is not { } cycles) return;
        foreach (DealsCategory category in Enum.GetValues<DealsCategory>())
            if (cycles.Get<JsonObject>(category.ToString().ToLowerInvariant()) is { } cycle)
                m_DealsCycles[(int)category] = new DealsCyclesInfo(category, cycle);
    }
}
