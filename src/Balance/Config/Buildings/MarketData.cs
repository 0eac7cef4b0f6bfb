using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>The market, and the market of souls.</summary>
public sealed class MarketData(string configName) : BuildingData(configName)
{
    public string? RequiredMission { get; private set; }
    public MarketRefreshPrice[] m_RefreshPrices { get; private set; } = [];

    /// <summary>The price of replacing the goods, by how often they were replaced before; null if it isn't offered.</summary>
    public MarketRefreshPrice? GetRefreshPrice(int step) => m_RefreshPrices.At(step);

    protected override void OnInit(JsonElement json)
    {
        base.OnInit(json);
        RequiredMission = json.TextOrNone("required_mission");
        m_RefreshPrices = json.Objects("refresh", static element => new MarketRefreshPrice(element));
        if (m_RefreshPrices.Length == 0) Log.Warning("Balance config: 'refresh' holds no price, so that it is not offered");
    }
}

public sealed class MarketRefreshPrice
{
    public readonly bool m_IsCrystals;
    public readonly int m_Amount;

    public MarketRefreshPrice(JsonElement json)
    {
        m_Amount = json.GetInt("crystals", 0);
        m_IsCrystals = m_Amount > 0;
        if (!m_IsCrystals) m_Amount = json.GetInt("gold", 0);
    }
}
