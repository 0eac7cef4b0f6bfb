namespace Tyrmoria.Client;

/// <summary>What both markets sell at present, and until when.</summary>
public sealed partial class MarketManager : GameManagerSingleton<MarketManager>, IGameManager
{
    const int ShortestPause = 5, LongestPause = 600;

    static readonly string[] s_RefreshTime = ["market_refresh_time", "soul_market_refresh_time"],
        s_RefreshStep = ["market_refresh_step", "soul_market_refresh_step"];

    public static event Action? OnAssortmentUpdated;

    readonly MarketLotItem?[]?[] m_Assortment = new MarketLotItem?[]?[(int)MarketViewMode.Count];
    readonly DateTime[] m_NextRefreshTs = new DateTime[(int)MarketViewMode.Count];
    readonly int[] m_RefreshStep = new int[(int)MarketViewMode.Count];
    readonly int[] m_Pause = new int[(int)MarketViewMode.Count];
    readonly bool[] m_IsAssortmentRefreshing = new bool[(int)MarketViewMode.Count];

    public void Reset()
    {
        foreach (Array states in (Array[])[m_Assortment, m_NextRefreshTs, m_RefreshStep, m_Pause, m_IsAssortmentRefreshing]) Array.Clear(states);
    }

    public TimeSpan GetTimeToRefresh(MarketViewMode mode) => m_NextRefreshTs[(int)mode] - ServerTime.UtcNow;

    /// <summary>By slot; null while new goods are being loaded, or are due.</summary>
    public IReadOnlyList<MarketLotItem?>? GetAssortment(MarketViewMode mode) =>
        m_IsAssortmentRefreshing[(int)mode] || GetTimeToRefresh(mode) <= TimeSpan.Zero ? null : m_Assortment[(int)mode];

    /// <summary>Null where the goods can't be renewed before their time.</summary>
    public MarketRefreshPrice? GetRefreshPrice(MarketViewMode mode) =>
        (mode == MarketViewMode.Soul ? GameData.Instance.SoulMarket : GameData.Instance.Market).GetRefreshPrice(m_RefreshStep[(int)mode]);

    public void TryUpdateAssortment(MarketViewMode mode) => Ask(mode, price: null);

    /// <summary>Requests other goods at once. The price is taken when they arrive.</summary>
    public bool TryRenew(MarketViewMode mode)
    {
        if (m_IsAssortmentRefreshing[(int)mode] || GetRefreshPrice(mode) is not { } price) return false;
        PlayerProfile player = PlayerProfile.Instance;
        if (price.m_IsCrystals ? !player.EnoughGems(price.m_Amount, redirectToShopOnFail: true)
            : !player.EnoughGold(price.m_Amount, redirectToShopOnFail: true)) return false;
        Ask(mode, price);
        return true;
    }

    void Ask(MarketViewMode mode, MarketRefreshPrice? price)
    {
        if (m_IsAssortmentRefreshing[(int)mode]) return;
        m_IsAssortmentRefreshing[(int)mode] = true;
        if (mode == MarketViewMode.Soul) GameRequest.SoulMarketGetAssortment(price is not null, Take);
        else GameRequest.MarketGetAssortment(price is not null, Take);

        void Take(JsonObject reply)
        {
            if (price is { m_IsCrystals: true }) PlayerProfile.Instance.TrySpendGems(price.m_Amount);
            else if (price is not null) PlayerProfile.Instance.TrySpendGold(price.m_Amount);
            Read((int)mode, reply);
        }
    }

    void Read(int mode, JsonObject reply)
    {
        MarketLotItem?[] lots = new MarketLotItem?[Constants.MarketLots];
        reply.ReadEach("items", json =>
        {
            MarketLotItem lot = new(json);
            if (lot.m_SlotNum is >= 0 and < Constants.MarketLots) lots[lot.m_SlotNum] = lot;
        });
        m_Assortment[mode] = lots;
        m_RefreshStep[mode] = reply.GetInt(s_RefreshStep[mode]);
        m_NextRefreshTs[mode] = reply.GetTime(s_RefreshTime[mode]);
        // Goods whose time is over already are shown all the same, and requested again after a growing pause.
        bool isOld = m_NextRefreshTs[mode] <= ServerTime.UtcNow;
        m_Pause[mode] = isOld ? Math.Clamp(m_Pause[mode] * 2, ShortestPause, LongestPause) : 0;
        if (isOld) m_NextRefreshTs[mode] = ServerTime.UtcNow.AddSeconds(m_Pause[mode]);
        m_IsAssortmentRefreshing[mode] = false;
        OnAssortmentUpdated.RaiseSafely();
    }
}
